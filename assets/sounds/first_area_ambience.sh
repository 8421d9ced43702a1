# Dusk over dry land: wind, and crickets that take turns.
for at in 0 4 8; do breath $at 0.9 3 7 120-520; done
for at in 0 0.9 1.8 5.1 6 6.9 9.4 10.3; do
  part $at 0.05 synth 0.5 sine 4300 synth 0.5 sine amod 28 fade h 0.1 0.5 0.2
done
for at in 3.2 4 8 8.7; do
  part $at 0.03 synth 0.45 sine 3900 synth 0.45 sine amod 24 fade h 0.1 0.45 0.2
done
loop 12 -26
