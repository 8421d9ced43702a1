#!/bin/bash
# Builds the client and opens it with its local server. All arguments are passed to the client:
#   ./run.sh --window 1280x720
# To simulate a slow network, set the seconds that an answer takes:
#   LATENCY="0.3 2" ./run.sh
set -e
cd "$(dirname "$0")"
. cmake/prepare.sh
prepare build/run
ninja -C build/run dustvale dustvale-server assets

# The server prints its address in the first line, and ends when its input is closed.
coproc server { exec build/run/dustvale-server ${LATENCY:+--latency $LATENCY}; }
read -r address <&"${server[0]}"
build/run/dustvale --server "$address" "$@"
