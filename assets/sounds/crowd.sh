# A busy saloon: the murmur of voices, and glasses now and then.
for at in 0 3 6 9; do breath $at 1 2 6 180-900; done
voice() { part "$1" 0.35 synth "$2" sawtooth "$3" tremolo "$4" 80 sinc 250-1300 fade h 0.2 "$2" 0.3; }
voice 0.4 1.6 112 4.1
voice 1.9 1.3 148 5.2
voice 3.1 1.9 98 3.7
voice 4.6 1.2 205 4.9
voice 5.5 1.7 124 4.4
voice 7.0 1.5 176 5.6
voice 8.2 1.8 105 3.9
voice 9.8 1.4 190 4.7
voice 10.6 1.5 118 5.0
for at in 2.6 7.9 8.05; do bell $at 0.05 0.4 2100; done
loop 12 -20 lowpass 1800 pad 0 0.4 reverb 50
