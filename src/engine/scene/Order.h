#pragma once

// The places of classes within the frame's two ordered steps. Lower ones come first; classes that say nothing stand at
// 0.
namespace engine::Order {

// OnFrame
constexpr int Input = -200;  // what turns fingers and bots' decisions into wishes
constexpr int Combat = -100;
constexpr int Weapons = -80;
constexpr int Motion = -60;
constexpr int BodyAnimation = -40;

// OnLateFrame
constexpr int AimSolver = -200;
constexpr int Hands = -180;  // fingers, and hands on their grips
constexpr int Followers = -100;
constexpr int AfterIk = 200;  // colliders are moved to their bones, then shots are fired
constexpr int CameraTargets = 300;
constexpr int CameraSwitcher = 400;

}  // namespace engine::Order
