#pragma once

#include <memory>

#include "engine/navigation/Navigation.h"
#include "engine/scene/Component.h"

namespace engine {

namespace detail {
class WalkMesh;
struct AgentState;
}  // namespace detail

// Runs its object along the ground to a destination. It moves the object's position, never its rotation.
//
// While it has nowhere to go, or is stopped, the object may be moved by anybody, off the ground too: the agent goes on
// from there and never pulls it back. While it runs, somebody else's push carries it along.
class NavAgent : public Component {
 public:
  int AgentType = 0;
  uint32_t Areas = 0xffffffff;  // the ground that it may use, one bit for each area
  float Speed = 3.5f;           // metres a second
  float Acceleration = 10;      // for starting and braking
  float StoppingDistance = 0;   // from the destination
  bool MovesObject = true;      // false: code moves the object, and tells the agent (SetNextPosition)
  bool CrossesLinks = true;     // false: it waits at a link until code has taken it across and calls CompleteLink
  bool Avoids = true;           // steps aside for other agents
  bool IsAvoided = true;        // and they for it

  NavAgent();
  ~NavAgent() override;

  // Finds the way at once. A destination off the ground becomes the nearest place on it; one within a body's width of
  // the ground, as cover points at walls are, stays as it is. False when there is no ground near.
  bool SetDestination(Vec3 point);
  Vec3 Destination() const;
  void ResetPath();  // stands still at once and forgets where it was going
  bool HasPath() const;
  bool PathPending() const;  // it waits for the end of a link to find its way from there
  engine::PathStatus PathStatus() const;
  float RemainingDistance() const;  // along the path, around every corner; 0 without one

  bool Stopped() const;
  void SetStopped(bool stopped);  // brakes and waits, or goes on
  Vec3 Velocity() const;          // of the last frame

  // Puts it onto the ground near a point, in the same way, whatever the point's height is within 3 m. Forgets the path.
  // When there is no ground within 1 m to the side, nothing happens and the answer is false.
  bool Warp(Vec3 point);
  bool OnMesh() const;                  // there is ground within reach of a step
  void SetNextPosition(Vec3 position);  // tells it where code has put it

  bool OnLink() const;  // it stands at the start of a link, or crosses it
  Vec3 LinkStart() const;
  Vec3 LinkEnd() const;
  void CompleteLink();  // code has taken it across: it goes on from the link's end

  static void MoveAll();  // for the frame loop

  static void Describe(Type<NavAgent>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  const detail::WalkMesh* Ground() const;
  void FindWay();
  void Move(float step);
  Vec2 AroundOthers(Vec3 direction, Vec2 wanted) const;

  std::unique_ptr<detail::AgentState> _state;
};

}  // namespace engine
