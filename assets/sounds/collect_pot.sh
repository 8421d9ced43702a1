# A heap of chips that is pushed over the table.
at=0  # samples
for tone in 2400 2600 2250 2500 2750 2350 2600 2300; do
  chip ${at}s 0.7 $tone
  at=$((at + 2000))
done
breath 0 0.3 0.12 0.45 500-2500
mix -11
takes 0.94 1.05
