#pragma once

#include "engine/render/pipeline/CanvasPainter.h"
#include "engine/ui/UiPart.h"

namespace engine {

class Graphic;
class Texture;

enum class CanvasMode {
  Overlay,  // on the screen, above everything
  Camera,   // on the screen, below the overlays
  World,    // stands in the world like a sign; its object's place and scale say where
};
constexpr auto EnumNames(CanvasMode) { return std::to_array<EnumName>({{"Overlay", 0}, {"Camera", 1}, {"World", 2}}); }

enum class CanvasScaling {
  WithScreen,         // ReferenceSize fits into the screen
  ConstantPixelSize,  // PixelsPerUnit says it
};
constexpr auto EnumNames(CanvasScaling) {
  return std::to_array<EnumName>({{"WithScreen", 0}, {"ConstantPixelSize", 1}});
}

// Draws the elements below it: parents first, then their children in order, so that a later sibling is on top. Where a
// canvas stands below another, only Enabled matters: switched off, nothing from there down is drawn or takes touches,
// while the objects stay active.
class Canvas : public UiPart {
 public:
  CanvasMode Mode = CanvasMode::Overlay;
  CanvasScaling Scaling = CanvasScaling::WithScreen;
  Vec2 ReferenceSize{1080, 1920};
  float PixelsPerUnit = 1;   // in the world: how finely texts are drawn
  int SortOrder = 0;         // higher ones are drawn later, on top
  bool BehindWalls = false;  // in the world: seen through walls

  float ScaleFactor() const;  // pixels a unit; 1 in the world
  bool IsRoot() const { return Self()->Parent() == nullptr || !Self()->Parent()->GetInParents<Canvas>(true); }

  // Between the screen and the canvas's plane in the world, which is the screen itself on overlays.
  Vec3 FromScreen(Vec2 pixel) const;
  Vec2 ToScreen(Vec3 world) const;

  static void Describe(Type<Canvas>& type);
  Canvas() : UiPart(Part::Canvas) {}

  // What each element put on the canvas, in drawing order. For tests and tools.
  struct Drawn {
    Ref<Graphic> Source;
    Ref<engine::Texture> Texture;  // none: plain colour
    std::optional<Rect> Clip;      // as the vertices: pixels, or units of a canvas in the world
    std::vector<CanvasVertex> Vertices;
    Rect Bounds() const;
  };
  std::vector<Drawn> Drawing();

  // For the frame loop: all canvases.
  static void LayOutAll();
  static void BuildAll();    // their triangles and letters, drawn or not: how fine letters are depends on frames before
  static void DrawWorld();   // those that stand in the world, before it is drawn
  static void DrawScreen();  // the others, on top of it
  // The enabled canvases, those drawn last at the end.
  static const std::vector<Canvas*>& All();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class RectTransform;
  struct Node {  // an object as it was seen last
    uint32_t Id = 0, Parts = 0;
    RectTransform* Place = nullptr;
    Pose Local;
    Rect Area;
    float DrawScale = 1;
    Color DrawTint;
    bool operator==(const Node&) const = default;
  };
  struct Piece {  // what one call draws
    Ref<engine::Texture> Texture;
    Ref<engine::Material> Material;
    std::optional<Rect> Clip;
    uint32_t FirstVertex, FirstIndex, Vertices, Indices;
  };
  struct Trace {  // what one element added
    Ref<Graphic> Source;
    std::optional<Rect> Clip;
    uint32_t FirstVertex, Vertices;
    bool Plain;
  };
  struct Brush {  // what the elements above have to say
    Pose Place;   // on the canvas
    float Alpha = 1, Scale = 1;
    Color Tint;
    Vec2 Shift;
    std::optional<Rect> Clip;
  };

  Vec2 FillScreen();
  float OwnScale() const;  // of a root
  void Look();             // finds out what changed
  void Visit(Object* object, size_t& index);
  void LayOut();
  void Build();
  void Paint(Object* object, const Brush& above);
  void Put(Graphic& graphic, const Brush& brush);
  void Draw();

  std::vector<Node> _nodes;
  std::vector<CanvasVertex> _vertices;
  std::vector<uint16_t> _indices;
  std::vector<Piece> _pieces;
  std::vector<Trace> _traces;
  bool _wasRoot = false;  // at the last layout: drawing needn't climb again
  bool _layoutDirty = true, _pictureDirty = true;
  bool _unsettled = false;  // something grows or shrinks: look again in the next frame
  float _scale = 1;
  int _generation = 0;  // of the letters that it was built with
  detail::Watch<CanvasMode, float, Int2> _seen;
};

// Fades everything from its object down, and says whether it can be used. Groups below others combine.
class CanvasGroup : public UiPart {
 public:
  float Alpha = 1;
  bool Interactable = true;    // off: buttons and other controls below don't answer, but still stop touches
  bool BlocksTouches = true;   // off: touches pass through to what lies behind
  bool IgnoreParents = false;  // groups further up don't count

  void SetAlpha(float alpha) { Alpha = alpha; }
  void SetInteractable(bool interactable) { Interactable = interactable; }
  void SetBlocksTouches(bool blocks) { BlocksTouches = blocks; }

  bool TakeChanges() override { return _seen.Differs(Alpha, IgnoreParents); }
  static void Describe(Type<CanvasGroup>& type);
  CanvasGroup() : UiPart(Part::Group) {}

 private:
  detail::Watch<float, bool> _seen;
};

// Cuts off what its children draw outside its rectangle, and touches there too. Masks below others intersect.
class RectMask : public UiPart {
 public:
  static void Describe(Type<RectMask>& type) { type.Base<UiPart>(); }
  RectMask() : UiPart(Part::Mask) {}
};

}  // namespace engine
