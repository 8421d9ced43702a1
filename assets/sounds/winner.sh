strum 0 0.8 0.7 0.13 C4 E4 G4
strum 0.42 0.9 1.5 0.025 C4 G4 C5 E5 G5
bell 0.42 0.2 1.2 1568
bell 0.6 0.12 1.1 2093
mix -8 pad 0 0.4 reverb 35
