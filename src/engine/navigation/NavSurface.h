#pragma once

#include <memory>

#include "engine/base/Routine.h"
#include "engine/base/Ticket.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"

namespace engine {

namespace detail {
class WalkMesh;
}

// The ground for one type of agent: a mesh made from the colliders at and below its object. Crates and barrels count
// where they lie at that moment; triggers and kinematic bodies, which are on the move, don't. A scene has one for each
// agent type.
//
// Without a stored data set, or with one that was baked from other colliders than its own, the mesh is baked when it is
// needed first (60 x 60 m take a quarter of a second).
class NavSurface : public Component {
 public:
  int AgentType = 0;
  float Radius = 0.3f;  // of the agents, metres
  float Height = 1.8f;
  float Climb = 0.35f;  // the highest step that they take
  float Slope = 45;     // the steepest ground, degrees
  LayerMask Layers;     // what counts: everything but people, and layer 2

  NavSurface();

  // The stored data set, or what was baked instead. Another may take its place at any time; null leaves the agents
  // without ground.
  NavMesh* Mesh() const { return _baked ? _baked.Get() : _own.get(); }
  void SetBaked(NavMesh* mesh);
  bool IsStale() const;  // the stored data set was baked from other colliders than those there now

  // Bakes the mesh anew, after parts of a level were placed or removed: in the background, while the old one serves on.
  // The new one is there when the operation is done.
  std::shared_ptr<AsyncOperation> Bake();
  void BakeNow();
  // For authors: bakes it and writes it as content/data/navigation/KEY.nav.
  void Store(std::string_view key);

  static NavSurface* Of(int agentType);  // the active one, or null
  static const std::vector<NavSurface*>& All();

  // For this room: the mesh with the links as they stand now, or null when there is no ground. The version counts up
  // with every new one.
  const detail::WalkMesh* Walk();
  uint32_t Version() const { return _version; }

  static void Describe(Type<NavSurface>& type);

 protected:
  void OnValidate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 private:
  void Install(NavMesh::Data data);

  Ref<NavMesh> _baked;            // authored as "Baked"
  std::shared_ptr<NavMesh> _own;  // baked here
  bool _removed = false;          // SetBaked took the ground away
  TicketRoll _requests;           // for another mesh: the last one wins
  std::shared_ptr<const detail::WalkMesh> _walk;
  std::vector<detail::NavBridge> _bridges;  // that _walk was made with, as their links stood
  uint32_t _source = 0;                     // the id of the mesh that _walk was made from
  uint32_t _version = 0;
};

// Lets things that stand elsewhere in the scene count for every NavSurface, as if they stood below it.
class NavPart : public Component {
 public:
  std::vector<Ref<Object>> Objects;

  static void Describe(Type<NavPart>& type) { type.Field("Objects", &NavPart::Objects); }
};

// A way from one ground to another: a jump, a ladder, the gap between two parts of a level. Its ends may stand up to 1
// m beside the ground. It may be moved at any time: that takes a millisecond or two and no baking.
class NavLink : public Component {
 public:
  Vec3 Start, End{0, 0, 2};  // in the object's space
  bool TwoWay = true;
  int Area = 0;
  int AgentType = -1;  // -1: every type

  static void Describe(Type<NavLink>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

// Gives the ground within a box an area, for agents that avoid or need it; -1 keeps everybody out. Counts when the mesh
// is baked. The box stands upright, whatever the object's tilt.
class NavArea : public Component {
 public:
  Vec3 Center, Size = Vec3::One;  // in the object's space
  int Area = 1;                   // 0 to 15; ground is 0 otherwise

  static void Describe(Type<NavArea>& type);
};

}  // namespace engine
