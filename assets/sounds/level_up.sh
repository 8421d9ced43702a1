strum 0 0.8 1.1 0.11 G4 C5 E5 G5 C6
strum 0.6 0.5 1.4 0.02 C4 G4 E5
bell 0.6 0.2 1.2 1568
mix -11 pad 0 0.4 reverb 35
