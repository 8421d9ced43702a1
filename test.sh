#!/bin/bash
# Builds with the sanitizers and runs all tests and journeys.
#   ./test.sh [--build FOLDER] [NAME...]     only the tests whose names match, in another folder
set -e
folder=$PWD
cd "$(dirname "$0")"
build=build/test
if [ "$1" = --build ]; then
  build=$(cd "$folder" && realpath -m "${2:?--build needs a folder}")
  shift 2
fi
. cmake/prepare.sh
prepare "$build" -DCHECKED=ON
ninja -C "$build"
names=$(IFS='|'; echo "${*:-.}")
exec ctest --test-dir "$build" --parallel "$(nproc)" --output-on-failure --no-tests=error -R "$names"
