#!/usr/bin/env bash
# build.sh [PRESET [TARGET...]]: installs the Debian packages that are missing, then builds build/PRESET.
# ./play and ./test call it. The presets stand in CMakePresets.json.
set -euo pipefail
cd "$(dirname "$0")"

packages=(
  g++ cmake ninja-build pkg-config lld clang-format
  libsdl2-dev libepoxy-dev libegl1 libgl1-mesa-dri libgles2
  libbullet-dev librecast-dev
  libopenal-dev libsndfile1-dev libvpx-dev
  libfreetype-dev libassimp-dev libstb-dev nlohmann-json3-dev libfmt-dev libssl-dev libcurl4-openssl-dev libglm-dev libimgui-dev
  libgtest-dev
  fonts-roboto-unhinted fonts-dejavu-core
)

fail() {
  echo "$*" >&2
  exit 1
}

install_missing() {
  local have missing=() name root=()
  command -v dpkg-query apt-get >/dev/null || fail "This needs Debian 12: there is no apt-get here."
  have=" $(dpkg-query -W -f '${db:Status-Status}:${Package} ' "${packages[@]}" 2>/dev/null || true)"
  for name in "${packages[@]}"; do
    [[ $have == *" installed:$name "* ]] || missing+=("$name")
  done
  ((${#missing[@]})) || return 0

  echo "Installing ${missing[*]}" >&2
  if ((EUID)); then
    command -v sudo >/dev/null || fail "Run this once as root: apt-get install ${missing[*]}"
    root=(sudo)
  fi
  root+=(env DEBIAN_FRONTEND=noninteractive apt-get -qq -o Dpkg::Use-Pty=0 -o DPkg::Lock::Timeout=300)
  local install=(install -y --no-install-recommends "${missing[@]}")
  "${root[@]}" "${install[@]}" &>/dev/null ||  # the list of packages may be missing or old
    { "${root[@]}" update && "${root[@]}" "${install[@]}"; } >&2 ||
    fail "These packages could not be installed: ${missing[*]}"
}

install_missing
(($#)) || exit 0
preset=$1
shift

fresh=build/$preset/fresh  # since when files count as edited
[[ -f $fresh ]] || { cmake --preset "$preset" >&2 && touch "$fresh"; }

# The folders in which somebody works. A change there then compiles one file, at the price of all of them once.
if [[ $preset == debug ]]; then
  edited=$(find src tests -name '*.cpp' -newer "$fresh" -printf '%h\n' | sort -u | paste -sd';')
  grep -qxF "EDITED_FOLDERS:STRING=$edited" build/debug/CMakeCache.txt || cmake --preset debug -DEDITED_FOLDERS="$edited" >&2
fi

cd "build/$preset"
ninja ${CMAKE_BUILD_PARALLEL_LEVEL:+-j "$CMAKE_BUILD_PARALLEL_LEVEL"} "$@" >&2
