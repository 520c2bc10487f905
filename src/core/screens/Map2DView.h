#pragma once

#include "Common.h"
#include "engine/input/Gestures.h"

namespace engine {
class RectTransform;
}

// A flat picture with markers on it, panned by a finger and zoomed by two. The viewport has a RectMask, a Map2DControl,
// a Map2DContentRoot and a Map2DView; below it lies the picture, a RawImage, and below that the markers:
//
//   Viewport > Picture > Marker, Marker, ...
namespace Vask::Map2DView {

class Map2DView;

// Moves and zooms the picture within the viewport, its own rectangle. It stops at the picture's edges.
class Map2DContentRoot : public Component {
 public:
  Ref<engine::RectTransform> MapView;  // the picture
  float StartScale = 1;
  float MinScale = 1, MaxScale = 2;  // times the picture's own size
  bool ClampFilled = true;           // the picture always covers the viewport; else at least the longer side fits
  float ScaleValue = 1;              // the zoom now

  void Init();  // takes the picture's size and the markers' places as they are
  void SetMapImage(Texture* image);
  void Scale(Vec2 pointOnScreen, float delta);  // to (1 + delta) times the zoom now; that pixel's point stays there
  void Move(Vec2 delta);                        // by that many pixels
  void MoveTo(Vec2 position);                   // of the picture's centre from the viewport's, canvas units
  void SetPointPosition(Object* pointTransform, Vec2 anchoredPosition);  // at zoom 1, from the picture's centre

  static void Describe(Type<Map2DContentRoot>& type);

 private:
  struct Child {
    Ref<Object> Thing;
    Vec3 Position;  // at zoom 1
  };

  void ApplyScale(float newScale);
  void ApplyPosition(Vec2 position);

  Vec2 _originalSize;
  std::vector<Child> _childPositions;
};

// Fingers on the viewport.
class Map2DControl : public Component {
 public:
  Ref<Map2DContentRoot> Scroll;
  SceneEvent<Vec2> MoveOffsetEvent;          // pixels
  SceneEvent<Vec2, float> ScaleOffsetEvent;  // about a pixel, by a share of the zoom now
  SceneEvent<float> RotateEvent;             // degrees, positive to the left; the map itself doesn't turn
  SceneEvent<> ClickEvent;                   // a tap that moved nothing
  engine::FingerFilter Touches;              // those that began on the map

  static void Describe(Type<Map2DControl>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
  void OnPointerDown(const engine::PointerEvent&) override { _cancelClick = false; }
  void OnPointerClick(const engine::PointerEvent&) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent&) override { _dragged = false; }

 private:
  bool _dragged = false, _cancelClick = false;
};

// A marker that code puts on a map.
class Map2DPoint : public Component {
 public:
  Ref<Map2DView> Map;  // none while it is on no map

  void SetMap(Map2DView* map);
  void RemoveFromMap();
  void SetPosition(Vec2 anchoredPosition);  // at zoom 1
  Vec2 GetPosition() const;                 // as it is zoomed now

  static void Describe(Type<Map2DPoint>&) {}

 protected:
  virtual void OnSetMap() {}
  virtual void OnRemoveFromMap() {}
};

class Map2DView : public Component {
 public:
  Ref<Map2DContentRoot> ContentRoot;

  void Init() { ContentRoot->Init(); }
  void SetMapImage(Texture* image) { ContentRoot->SetMapImage(image); }
  Map2DPoint* AddPoint(Map2DPoint* point, Vec2 anchoredPosition);
  void RemovePoint(Map2DPoint* point);

  static void Describe(Type<Map2DView>& type);

 protected:
  void OnStart() override { Init(); }

 private:
  std::vector<Ref<Map2DPoint>> _points;
};

}  // namespace Vask::Map2DView
