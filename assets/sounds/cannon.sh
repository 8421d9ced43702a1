# A small cannon: a thump and the rush of air that follows it.
strike 0 1 0.35 82 131
breath 0 0.5 0.02 0.5 200-1800
breath 0.1 0.15 0.1 0.9 1500-6000
mix -12
