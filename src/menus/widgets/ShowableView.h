#pragma once

#include "Common.h"

// Opens and closes a panel by its height, on game time. The size that it has at first is the open one.
class ShowableView : public Component {
 public:
  float AnimSpeed = 4;  // full heights a second

  void TryInit();
  void Show(bool immediate);
  void Hide(bool immediate);

  static void Describe(Type<ShowableView>& type);

 protected:
  void OnCreate() override { TryInit(); }

  virtual void OnInit();
  virtual void OnAnimatedShow() { Animate(true); }
  virtual void OnAnimatedHide() { Animate(false); }
  virtual void OnShowed() { Open(1); }
  virtual void OnHided() { Open(0); }

 private:
  void Open(float part);
  void Animate(bool show);
  Routine AnimateIE(bool show);

  Vec2 _fullSize;
  bool _isInited = false;
};
