strum 0 0.8 0.5 0.055 C5 E5 G5 C6 E6
bell 0.28 0.25 0.6 2093
mix -11 pad 0 0.4 reverb 25
