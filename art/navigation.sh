#!/bin/sh
# Stores the navigation mesh of every level that names one ("Baked" in its NavSurface), so that loading needn't bake it:
# `art/navigation.sh [GAME]`, after `./play` has built the game. A level whose scenery has changed plays without this, but
# loads half a second later. For a new level run its line below by hand once, and name the mesh afterwards.
set -e
cd "$(dirname "$0")/.."
script=$(mktemp)
trap 'rm "$script"' EXIT
grep -l '"Baked"' content/scenes/*.json | while read -r file; do
  scene=$(basename "$file" .json)
  printf 'until scene "%s"\n/Scenery:NavSurface.Store "%s"\n' "$scene" "$scene" >"$script"
  "${1:-build/release/game}" --scene "$scene" --script "$script" --offscreen 108x240 --no-drawing --step 0.05 | grep Wrote
done
