#!/bin/bash
# Builds the client and opens it with its local server. All arguments are passed to the client:
#   ./run.sh --window 1280x720
set -e
cd "$(dirname "$0")"
. cmake/prepare.sh
prepare build/run
ninja -C build/run dustvale dustvale-server assets

# The server prints its address in the first line, and ends when its input is closed.
coproc server { exec build/run/dustvale-server; }
read -r address <&"${server[0]}"
build/run/dustvale --server "$address" "$@"
