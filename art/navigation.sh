#!/bin/sh
# Stores the navigation mesh of every level and arena whose "Scenery" is a NavSurface, or only of those that are named, and
# names it there, so that loading needn't bake it: `art/navigation.sh [GAME [SCENE ...]]`, after `./play` has built the game.
# A level whose scenery has changed since plays all the same, but loads half a second later; `./play --check` names it.
set -e
cd "$(dirname "$0")/.."
script=$(mktemp)
trap 'rm "$script"' EXIT
surface='"name": "Scenery", "components": \[ { "type": "NavSurface"'
game=${1:-build/release/game}
[ $# -eq 0 ] || shift
if [ $# -gt 0 ]; then
  printf '%s\n' "$@"
else
  sed -n 's/.*"SceneName": "\([^"]*\)".*/\1/p' content/data/campaign/levels/*.json
  basename -s .json content/scenes/PVP_*.json
fi |
while read -r scene; do
  file=content/scenes/$scene.json
  grep -qs "$surface" "$file" || continue
  printf 'until scene "%s"\n/Scenery:NavSurface.Store "%s"\n' "$scene" "$scene" >"$script"
  # In so short frames that nothing has begun to fall.
  "$game" --scene "$scene" --script "$script" --offscreen 108x240 --no-drawing --step 0.001 2>&1 | grep Wrote
  sed -i "/\"Baked\"/!s/$surface/&, \"Baked\": \"$scene\"/" "$file"
done
