#!/bin/sh
# Stores the navigation mesh of every level and arena whose "Scenery" is a NavSurface, and names it there, so that loading needn't
# bake it: `art/navigation.sh [GAME]`, after `./play` has built the game. A level whose scenery has changed since plays
# all the same, but loads half a second later.
set -e
cd "$(dirname "$0")/.."
script=$(mktemp)
trap 'rm "$script"' EXIT
surface='"name": "Scenery", "components": \[ { "type": "NavSurface"'
{ sed -n 's/.*"SceneName": "\([^"]*\)".*/\1/p' content/data/campaign/levels/*.json; basename -s .json content/scenes/PVP_*.json; } |
while read -r scene; do
  file=content/scenes/$scene.json
  grep -qs "$surface" "$file" || continue
  printf 'until scene "%s"\n/Scenery:NavSurface.Store "%s"\n' "$scene" "$scene" >"$script"
  "${1:-build/release/game}" --scene "$scene" --script "$script" --offscreen 108x240 --no-drawing --step 0.05 2>&1 | grep Wrote
  sed -i "/\"Baked\"/!s/$surface/&, \"Baked\": \"$scene\"/" "$file"
done
