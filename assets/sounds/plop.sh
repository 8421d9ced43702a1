part 0 1 synth 0.09 sine 260:620 fade h 0.008 0.09 0.05
mix -15
