#pragma once

#include "Common.h"

class CanvasGroupFader;

// What a VisibilityController hides and shows.
class IVisibilityTarget {
 public:
  virtual ~IVisibilityTarget() = default;
  virtual void Show() = 0;
  virtual void Hide() = 0;
};

// Lets a VisibilityController work a fader.
class VisibilityTargetCanvasFader : public Component, public IVisibilityTarget {
 public:
  Ref<CanvasGroupFader> Fader;

  void Show() override;
  void Hide() override;

  static void Describe(Type<VisibilityTargetCanvasFader>& type);
};

// One caller's wish that a view stay hidden. Keep it as a member, and release it before it ends.
struct VisibilityRequest : engine::Referable {};

// Keeps a view hidden as long as anybody asks for that. Before the first request the view is left as it is.
class VisibilityController : public Component {
 public:
  void Push(VisibilityRequest* request);     // hides the view
  void Release(VisibilityRequest* request);  // the last one shows it again
  bool HasRequest(VisibilityRequest* request) const;

  static void Describe(Type<VisibilityController>& type);

 protected:
  void OnCreate() override;

 private:
  Ref<IVisibilityTarget> _targetView;
  std::vector<Ref<VisibilityRequest>> _requests;
};
