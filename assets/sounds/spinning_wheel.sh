# The wheel whirrs evenly until it is stopped; its pegs are spin_click.
breath 0 0.3 0.3 6 300-1400
breath 0 0.12 0.3 6 1800-3200
mix -18
