#!/bin/bash
# Renders a recipe of assets/sounds: render_sound.sh RECIPE WAV
# A recipe creates parts with the functions below, and finally mixes them to a level: -6 dB is loud,
# -12 is soft, below -18 is background.
set -e
export LC_ALL=C
recipe=$1
out=$2
parts=$(mktemp -d)
trap 'rm -r "$parts"' EXIT
count=0

calc() { awk "BEGIN { print $* }"; }

# Adds a part that begins AT seconds after the start of the sound: part AT VOLUME sox-effects...
part() {
  count=$((count + 1))
  sox -R -r 44100 -c 1 -n -b 32 "$parts/$count.wav" "${@:3}" vol "$2" pad "$1"
}

# Something that is struck: a tone and an overtone that ring for SECONDS.
#   strike AT VOLUME SECONDS TONE OVERTONE sox-effects...
strike() {
  part "$1" "$2" synth "$3" sine "$4" synth "$3" sine mix "$5" fade l 0.002 "$3" "$3" "${@:6}"
}
bell() { strike "$1" "$2" "$3" "$4" "$(calc "$4 * 2.76")" lowpass "$4"; }

# Something hard that falls or is knocked on: a click, and TONE with two uneven overtones.
#   clack AT VOLUME SECONDS TONE
clack() {
  part "$1" "$2" synth "$3" sine $(($4 * 11 / 5)) synth "$3" sine mix $(($4 * 8 / 5)) \
    synth "$3" sine mix "$4" synth "$3" pinknoise mix \
    fade l 0.001 "$3" "$3" highpass $(($4 / 5)) lowpass $(($4 * 4))
}
chip() { clack "$1" "$2" 0.06 "${3:-2400}"; }

# Air: noise between two frequencies, which swells for SWELLS seconds and then fades. AT also picks
# a part of the noise, so that breaths at different times differ.
#   breath AT VOLUME SWELLS SECONDS LOWEST-HIGHEST
breath() {
  part "$1" "$2" synth pinknoise trim "$1" "$4" sinc "$5" fade h "$3" "$4" "$(calc "$4 - $3")"
}

# Strings that are plucked one after the other and ring on: strum AT VOLUME SECONDS STEP NOTES...
strum() {
  local notes=("${@:5}")
  part "$1" "$2" channels ${#notes[@]} synth "$3" ${notes[@]/#/pluck } fade l 0.002 "$3" "$3" \
    delay $(awk "BEGIN { for (; i < ${#notes[@]}; ++i) print i * $4 }") vol 0.3 remix -m - \
    lowpass 3200
}

# Mixes all parts and applies effects: mix LEVEL sox-effects...
mix() {
  local files=()
  for file in "$parts"/*.wav; do files+=(-v 1 "$file"); done
  [ ${#files[@]} -gt 3 ] && files=(-m "${files[@]}")
  sox -R "${files[@]}" -t wav "$parts/mixed" gain -n -12 "${@:2}"
  sox -R -t wav "$parts/mixed" -b 16 "$out" fade t 0 -0 0.01 gain -n "$1"
}

# Also saves the mixed sound at other speeds, so that it isn't the same each time: takes SPEED...
# assets/managers/SoundEngine.xml lists these files, NAME_2 and so on.
takes() {
  local take=1
  for speed; do
    take=$((take + 1))
    sox -R "$out" "${out%.wav}_$take.wav" speed "$speed"
  done
}

# Makes a loop of SECONDS. What rings on after its end is mixed into its beginning, so that no seam
# can be heard: loop SECONDS LEVEL sox-effects...
loop() {
  local seconds=$1 whole=$parts/whole.wav
  out=$whole mix -12 "${@:3}"
  sox -R "$whole" "$parts/body.wav" trim 0 "$seconds"
  sox -R "$whole" "$parts/tail.wav" trim "$seconds"
  sox -R -m -v 1 "$parts/body.wav" -v 1 "$parts/tail.wav" -b 16 "$out" trim 0 "$seconds" gain -n "$2"
}

source "$recipe"
