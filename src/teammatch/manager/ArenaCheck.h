#pragma once

namespace engine {
class BuiltScene;
}

// The content check's rules for the scenes of team matches: room for full teams, and no cover in which nobody fights.
void CheckArena(const engine::BuiltScene& scene);
