#pragma once

#include <string>
#include <vector>

namespace engine {
class BuiltScene;
}

// The content check's rules for levels: what reads well but can't be played. Outside the scene of a
// SingleLevelManager it looks at the player's grenades and at stored navigation meshes alone.
void CheckLevel(const engine::BuiltScene& scene);

// Levels of the campaign without a scene, or without their place among what the expected player does.
std::vector<std::string> CheckCampaign();
