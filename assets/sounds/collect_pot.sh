# A heap of chips that is pushed over the table.
at=0
for tone in 2900 3150 2700 3000 3300 2850 3100 2750; do
  chip $at 0.7 $tone $((tone * 8 / 5))
  at=$(calc "$at + 0.045")
done
breath 0 0.3 0.12 0.45 500-2500
mix -9
