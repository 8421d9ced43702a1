# Two knocks on the table.
strike 0 1 0.09 170 330
strike 0.14 0.8 0.1 160 310
breath 0 0.15 0.002 0.02 400-1800
breath 0.14 0.12 0.002 0.02 400-1800
mix -7
