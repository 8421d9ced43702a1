# The wheel whirrs past its pegs and comes to rest.
breath 0 0.25 0.4 4.2 300-1400
at=0.1 step=0.06
while [ "$(calc "$at < 4")" = 1 ]; do
  strike $at 0.4 0.04 1250 2600
  at=$(calc "$at + $step") step=$(calc "$step * 1.055")
done
mix -13
