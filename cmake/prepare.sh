# For run.sh and test.sh: prepare FOLDER [CMAKE OPTION...] installs missing packages and configures
# the build in that folder.

install_missing() {
  local missing sudo=
  missing=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' 2>/dev/null | sed -n 's/^ii *//p' |
    sort -u | comm -13 - <(sort packages.txt) | tr '\n' ' ')
  [ -n "$missing" ] || return 0
  if [ "$(id -u)" != 0 ]; then
    sudo=sudo
    if ! command -v sudo >/dev/null; then
      echo "Some packages are missing. Please run this as root, then start again:" >&2
      echo "  apt-get update && apt-get install $missing" >&2
      return 1
    fi
  fi
  echo "Installing: $missing"
  $sudo apt-get -q update &&
    $sudo env DEBIAN_FRONTEND=noninteractive apt-get -qy install --no-install-recommends $missing
}

prepare() {
  install_missing || return
  [ -f "$1/build.ninja" ] ||
    # All clones of the project share the results of ccache, also when ninja is called directly.
    cmake -S . -B "$1" -G Ninja -DCMAKE_CXX_COMPILER=clang++-19 \
      "-DCMAKE_CXX_COMPILER_LAUNCHER=env;CCACHE_BASEDIR=$PWD;CCACHE_NOHASHDIR=1;ccache" "${@:2}"
}
