# The even whirr of the wheel while it spins; spin_click is the sound of its pegs.
breath 0 0.3 0.3 6 300-1400
breath 0 0.12 0.3 6 1800-3200
mix -22
