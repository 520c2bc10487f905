/*
 * Readies the active scene's pictures, meshes and shader programs around a single frame. OnStart
 * notes the number of the current picture. ReadPictures, when called within that same picture,
 * walks the scene into a Needs and uploads the textures it found; Rehearse later takes that Needs,
 * prepares the meshes and draws each look into a tiny target. The steps share askedIn and needs,
 * and each empties what it takes, so one request leads to at most one rehearsal.
 */
#include "engine/render/pipeline/Preloader.h"

#include <algorithm>
#include <set>
#include <unordered_set>

#include "engine/base/Pictures.h"
#include "engine/render/Graphics.h"
#include "engine/render/pipeline/DrawList.h"
#include "engine/render/pipeline/Pipeline.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// One way in which something is drawn.
struct Look {
  const Material* Surface;
  const Mesh* Shape;  // null: corners that are made anew each frame
  PropertyBlock Values;

  bool Skinned() const { return Shape && !Shape->Bones().empty(); }
  // Looks that agree in these three count as drawn alike, whatever their material. Surface and its
  // shader must be there, which Needs::Add makes sure of.
  auto Way() const { return std::tuple(Surface->Shader.Get(), Shape != nullptr, Skinned()); }
};

// A particle effect is judged by its first mesh alone. Other renderers, such as lines, give null
// and are rehearsed with stream corners.
const Mesh* ShapeOf(const Renderer& renderer) {
  if (auto* still = dynamic_cast<const MeshRenderer*>(&renderer)) return still->Mesh.Get();
  if (auto* skinned = dynamic_cast<const SkinnedMeshRenderer*>(&renderer)) return skinned->Mesh.Get();
  auto* effect = dynamic_cast<const ParticleEffect*>(&renderer);
  return effect && !effect->Meshes.empty() ? effect->Meshes[0].Get() : nullptr;
}

// Everything drawable that the active scene leads to.
class Needs {
 public:
  std::vector<const Texture*> Pictures;
  std::vector<const Mesh*> Shapes;
  std::vector<Look> Looks;

  // The walk keeps its own stack instead of recursing, so a deep scene can't exhaust the call
  // stack. Spare looks come last because they are matched against the looks found by then.
  Needs() {
    for (Object* root : Scenes::Active()->Roots()) Add(root);
    while (!_open.empty()) {
      Referable* next = _open.back();
      _open.pop_back();
      Visit(next);
    }
    AddSpareLooks();
  }

 private:
  void Add(Referable* thing) {
    // Each id enters once, which also ends the walk where things lead back to each other, as a
    // component and its object do.
    if (thing && thing->Info() && _seen.insert(thing->Id()).second) _open.push_back(thing);
  }
  void Add(const PropertyBlock& values) {
    for (const PropertyBlock::Entry& entry : values.Entries()) Add(entry.Picture.Get());
  }
  void Add(const Renderer& renderer, const PropertyBlock& values) {
    Add(values);
    for (const Ref<Material>& material : renderer.Materials) Add({material.Get(), ShapeOf(renderer), values});
  }
  void Add(Look look) {
    if (!look.Surface || !look.Surface->Shader) return;
    // The key holds the number of values, not the values: a hundred crates with one material and
    // one tint each give a single look, and a crate without a tint gives a second.
    if (_known.emplace(look.Surface, look.Shape != nullptr, look.Skinned(), look.Values.Entries().size()).second)
      Looks.push_back(std::move(look));
  }

  void Visit(Referable* thing) {
    if (auto* object = dynamic_cast<Object*>(thing)) {
      for (Component* component : object->Components()) Add(component);
      for (Object* child : object->Children()) Add(child);
      return;
    }
    if (auto* picture = dynamic_cast<Texture*>(thing)) return Pictures.push_back(picture);
    if (auto* shape = dynamic_cast<Mesh*>(thing)) return Shapes.push_back(shape);
    if (auto* material = dynamic_cast<Material*>(thing)) return Add(material->Values);
    // A reference to a component leads to its object, so naming one part of a template brings in
    // the object's other components and its children.
    if (auto* component = dynamic_cast<Component*>(thing)) Add(component->Self());
    if (auto* changer = static_cast<IChangesLooks*>(thing->Info()->As(thing, IdOf<IChangesLooks>())))
      changer->NameLooks([this](const Renderer& renderer, const PropertyBlock& values) { Add(renderer, values); });
    auto* renderer = dynamic_cast<Renderer*>(thing);
    if (renderer) Add(*renderer, renderer->Block());
    // Found is called back from MoveReferences below and has only this flag to tell a renderer's
    // references from those of other things, so it must be set before the fields are read.
    _inRenderer = renderer;
    void* record = thing->Info()->As(thing, thing->Info()->Id);
    for (const Field& field : thing->Info()->Fields) {
      // An AssetReference is followed by loading what its key names; fields of other kinds pass
      // their references to Found.
      if (field.Kind != KindOf<AssetReference>()) MoveReferences(*field.Kind, field.In(record), &Found, this);
      else if (auto* named = static_cast<AssetReference*>(field.In(record)); named->Valid())
        Add(Assets::Load<Object>(named->Key));
    }
  }

  static Referable* Found(void* self, Referable* thing) {
    auto& needs = *static_cast<Needs*>(self);
    needs.Add(thing);
    if (auto* material = dynamic_cast<Material*>(thing); material && !needs._inRenderer) needs._spare.insert(material);
    return thing;  // stays where it is
  }

  // What others than renderers hold will be put on something: on whatever wears its shader today.
  void AddSpareLooks() {
    // One shape is enough for each way. If a still and a skinned mesh wear a shader, a spare
    // material with that shader gets two looks; if nothing wears it, one look without a shape. The
    // ways are gathered beforehand because Add appends to Looks, which would invalidate a loop
    // over it.
    std::map<decltype(Looks[0].Way()), const Mesh*> ways;
    for (const Look& look : Looks) ways.emplace(look.Way(), look.Shape);
    for (const Material* material : _spare) {
      bool worn = false;
      for (const auto& [way, shape] : ways)
        if (material->Shader == std::get<0>(way)) Add({material, shape, {}}), worn = true;
      if (!worn) Add({material, nullptr, {}});
    }
  }

  std::unordered_set<uint32_t> _seen;
  std::vector<Referable*> _open;
  std::set<const Material*> _spare;
  std::set<std::tuple<const Material*, bool, bool, size_t>> _known;
  bool _inRenderer = false;
};

int64_t askedIn = -1;  // picture
std::optional<Needs> needs;

// Drivers finish a program only when it first draws into a target of its kind: so each draws once, into one pixel.
void DrawOnce(const std::vector<Look>& looks) {
  const auto color = RenderTexture::Create({1, 1}, Pipeline::WorldFormat);
  const auto depth = RenderTexture::Create({1, 1}, TextureFormat::Depth);
  const Instance nowhere[1] = {{.Rows = {}}};
  // Three equal corners make a triangle without area: the draw call is what counts, not what it
  // paints.
  const StreamVertex corners[3] = {};
  const uint32_t triangle[] = {0, 1, 2};
  Gpu::SetTarget(color.get(), depth.get(), Load::Clear);
  Gpu::SetInstances(nowhere);
  Gpu::SetStream(corners, triangle);
  for (const Look& look : looks) {
    if (!Gpu::Use(*look.Surface->Shader, 0, look.Skinned() ? Gpu::Skinned : Gpu::Plain, look.Surface, &look.Values))
      continue;
    if (look.Shape) Gpu::DrawMesh(*look.Shape, 0, 1, 0, 1);
    else Gpu::DrawStream(0, 3);
    // A dyed surface is drawn a second time, with a block of dyes in place of the look's own
    // values.
    if (look.Shape && DrawList::IsDye(*look.Surface) &&
        Gpu::Use(*look.Surface->Shader, 0, look.Skinned() ? Gpu::Skinned : Gpu::Plain, look.Surface,
                 &DrawList::SomeDyes()))
      Gpu::DrawMesh(*look.Shape, 0, 1, 0, 1);
  }
  // A level may begin with nothing in view that casts a shadow: no soldier, or only open water.
  const auto soldier = std::ranges::find_if(looks, &Look::Skinned);
  const Shader* shadow = Shader::Find("shadow");
  // Shadows are drawn into depth alone, a different kind of target, so they need draws of their
  // own. The stream triangle set above serves again for the plain variant.
  Gpu::SetTarget(nullptr, depth.get(), Load::Clear);
  if (soldier != looks.end() && shadow && Gpu::Use(*shadow, 0, Gpu::Skinned, nullptr))
    Gpu::DrawMesh(*soldier->Shape, 0, 1, 0, 1);
  if (shadow && Gpu::Use(*shadow, 0, Gpu::Plain, nullptr)) Gpu::DrawStream(0, 3);
}

// Code finds some by name: those of canvases and of post effects. They are few and small, and write no depth. What does
// is scenery: when no material here has led to it, it belongs to another place.
void DrawOtherShaders() {
  const auto color = RenderTexture::Create({1, 1}, TextureFormat::Color);
  Gpu::SetTarget(color.get(), nullptr, Load::Clear);
  for (const std::string& key : Assets::Keys(IdOf<Shader>())) {
    const Shader* shader = Assets::Load<Shader>(key);
    // This runs after DrawOnce so that shaders already known from the looks are skipped here.
    if (!shader || !shader->Keywords().empty() || Gpu::Knows(*shader)) continue;
    if (shader->Passes()[0].Depth == Shader::Depth::Write) continue;
    if (Gpu::Use(*shader, 0, Gpu::Plain, nullptr)) Gpu::DrawFullScreen();
  }
}

}  // namespace

void Preloader::OnStart() { askedIn = Pictures::Number(); }

void Preloader::ReadPictures() {
  // The exchange drops the request whatever the outcome: one made in picture 7 is lost if this
  // next runs in picture 8, or while Gpu isn't ready.
  if (std::exchange(askedIn, -1) != Pictures::Number() || !Gpu::Ready()) return;
  needs.emplace();
  Gpu::Upload(needs->Pictures);
}

void Preloader::Rehearse() {
  if (!needs) return;
  // Emptying needs here makes further calls return at once until ReadPictures fills it again.
  const Needs all = *std::exchange(needs, std::nullopt);
  const Gpu::Counts shown = Gpu::Count();
  for (const Mesh* shape : all.Shapes) Gpu::MeshOf(*shape);
  DrawOnce(all.Looks);
  DrawOtherShaders();
  Gpu::SetTarget(nullptr);
  // The rehearsal mustn't show in the frame's counts, except for the programs it really compiled.
  // If Compiled was 3 and the rehearsal adds 12, it stays 15 while the rest goes back to what it
  // was.
  const int compiled = Gpu::Count().Compiled;
  Gpu::Count() = shown;
  Gpu::Count().Compiled = compiled;
}

}  // namespace engine
