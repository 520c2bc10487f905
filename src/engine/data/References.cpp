/*
 * Turns the texts in content into the targets of Ref fields, and assets back into their keys.
 * ReadReference takes a text as an asset key when an asset is wanted, else as a path in the object
 * tree and then as a template's key; SetReference stores what was found. FindCallTarget follows
 * the same path rules to find who offers an operation. Messages go to reading.Found and are
 * dropped when it is null.
 */
#include "engine/data/References.h"

#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/data/Problems.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// Every Ref<T> lies in memory like this one.
class RawRef : public RefBase {
 public:
  // The base part is replaced by one made for target; as is the same thing seen as the wanted
  // type, whose address can differ from target's.
  void Set(Referable* target, void* as) {
    static_cast<RefBase&>(*this) = RawRef(target);
    _target = as;
  }
  Referable* Living() const { return Thing(); }

 private:
  explicit RawRef(const Referable* target) : RefBase(target) {}
  void* _target = nullptr;
};
// Fields are reached by casting their address to RawRef, so both need one layout; this checks the
// size.
static_assert(sizeof(RawRef) == sizeof(Ref<Referable>));

void Complain(const Reading& reading, const Value& value, std::string_view text) {
  if (reading.Found) reading.Found->Add(value.Line, text);
}

// A leading slash starts at Root, or in the scenes when there is no Root; "/" alone is Root
// itself. Other paths try Base first and then Root, so "Deck/Hinge" below Base hides one below
// Root.
Object* ObjectAt(std::string_view path, const Reading& reading) {
  if (path.starts_with('/')) {
    path.remove_prefix(1);
    return reading.Root ? (path.empty() ? reading.Root : reading.Root->Find(path))
                        : Scenes::FindObject("/" + std::string(path));
  }
  if (path.empty() || path == ".") return reading.Base;
  if (reading.Base)
    if (Object* found = reading.Base->Find(path)) return found;
  return reading.Root ? reading.Root->Find(path) : nullptr;
}

// Says that a path leads nowhere, and which one nearly like it would lead somewhere.
void ComplainOfPath(const Reading& reading, const Value& value, std::string_view text, std::vector<std::string> known) {
  if (!reading.Found) return;
  const std::string path = value.Text().substr(0, value.Text().rfind(':'));
  auto add = [&](const Object* from, const std::string& start) {
    if (from)
      for (const std::string& below : PathsBelow(*from)) known.push_back(start + below);
  };
  // Climbs one parent for each leading "../", so that suggestions carry the same start: for
  // "../../Lmp" up grows to "../../" and the candidates are the paths below Base's grandparent.
  const Object* from = reading.Base;
  std::string up;
  for (; from && path.starts_with(up + "../"); from = from->Parent()) up += "../";
  add(from, up);
  add(reading.Root, "");
  add(reading.Root, "/");
  if (!reading.Root)
    for (const Object* root : Scenes::Active()->Roots()) {
      known.push_back("/" + root->Name);
      add(root, known.back() + "/");
    }
  reading.Found->AddUnknown(value.Line, text, path, known);
}

void ComplainOfComponent(const Reading& reading, const Value& value, const Object& object) {
  if (!reading.Found) return;
  const size_t colon = value.Text().rfind(':');
  const std::string name = value.Text().substr(colon + 1);
  std::vector<std::string_view> known;
  for (const Component* component : object.Components()) known.push_back(component->Info()->Name);
  reading.Found->AddUnknown(value.Line, format("\"{}\" has no component {}", value.Text().substr(0, colon), name), name,
                            known);
}

}  // namespace

std::vector<std::string> PathsBelow(const Object& object) {
  std::vector<std::string> paths;
  for (const Object* child : object.Children()) {
    paths.push_back(child->Name);
    for (const std::string& below : PathsBelow(*child)) paths.push_back(child->Name + "/" + below);
  }
  return paths;
}

Referable* TargetOf(const void* ref) { return static_cast<const RawRef*>(ref)->Living(); }

// An object also serves for its first component of the wanted kind, and a component for its
// object, but not for a sibling component. When nothing fits, the field is cleared and doesn't
// keep its former target.
bool SetReference(const Kind& kind, void* ref, Referable* target) {
  RawRef& raw = *static_cast<RawRef*>(ref);
  if (!target) {
    raw.Set(nullptr, nullptr);
    return true;
  }
  void* as = kind.Wanted == IdOf<Referable>() ? target
             : target->Info()                 ? target->Info()->As(target, kind.Wanted)
                                              : nullptr;
  if (!as && target->Info()) {  // an object for one of its components, and the other way round
    if (Object* object = static_cast<Object*>(target->Info()->As(target, IdOf<Object>()))) {
      for (Component* component : object->Components())
        if ((as = component->Info()->As(component, kind.Wanted))) {
          // The Ref must follow the component it points to, not the object that was given.
          target = component;
          break;
        }
    } else if (auto* component = static_cast<Component*>(target->Info()->As(target, IdOf<Component>()));
               component && kind.Wanted == IdOf<Object>()) {
      as = target = component->Self();
    }
  }
  raw.Set(as ? target : nullptr, as);
  return as;
}

// Null and "" clear the field. A value that is no text, or a key or path that leads nowhere,
// leaves it as it was, while a target that is found but doesn't fit clears it through
// SetReference.
void ReadReference(const Kind& kind, void* to, const Value& from, const Reading& reading) {
  if (from.IsNull() || (from.IsText() && from.Text().empty())) {
    SetReference(kind, to, nullptr);
    return;
  }
  std::string_view wanted = TypeNameIn(kind.WantedName);
  if (!from.IsText()) {
    if (reading.Content)
      Complain(reading, from, format("the path or key of {} is wanted, not {}", wanted, from.KindName()));
    return;
  }
  const std::string& text = from.Text();
  const TypeInfo* type = Types::Find(kind.Wanted);
  if (type && type->Is(IdOf<Asset>())) {
    if (!Assets::Exists(kind.Wanted, text)) {
      if (reading.Found)
        reading.Found->AddUnknown(from.Line, format("there is no {} \"{}\"", wanted, text), text,
                                  Assets::Keys(kind.Wanted));
    } else if (Referable* asset = Assets::Load(kind.Wanted, text)) {
      SetReference(kind, to, asset);
    }
    return;
  }
  // Outside content only asset keys are read, which matches WriteReference: it writes null for a
  // target in the scene.
  if (!reading.Content) return;
  // A path in the tree, "Deck/Hinge" or "Deck:Drawbridge"; else the key of a template.
  size_t colon = text.rfind(':');
  // Without a colon this is the whole text, as substr takes npos for "to the end". ":Light" gives
  // an empty path and so means a component of Base itself.
  std::string_view path = std::string_view(text).substr(0, colon);
  if (Object* object = ObjectAt(path, reading)) {
    if (colon == std::string::npos) {
      if (SetReference(kind, to, object)) return;
      return Complain(reading, from, format("\"{}\" has no {}", text, wanted));
    }
    std::string_view name = std::string_view(text).substr(colon + 1);
    for (Component* component : object->Components())
      if (component->Info()->Name == name) {
        if (SetReference(kind, to, component)) return;
        return Complain(reading, from, format("\"{}\" is no {}", text, wanted));
      }
    return ComplainOfComponent(reading, from, *object);
  }
  // Reached only when no object has that path, so the tree wins over a template of the same key.
  if (Assets::Exists(IdOf<Object>(), text)) {
    Object* original = Assets::Load<Object>(text);
    if (original && !SetReference(kind, to, original))
      Complain(reading, from, format("the template \"{}\" has no {}", text, wanted));
    return;
  }
  ComplainOfPath(reading, from, format("there is no object and no template \"{}\"", text),
                 Assets::Keys(IdOf<Object>()));
}

Value WriteReference(const void* from) {
  Referable* target = TargetOf(from);
  if (!target || !target->Info()) return Value();
  auto* asset = static_cast<Asset*>(target->Info()->As(target, IdOf<Asset>()));
  return asset ? Value(asset->Key) : Value();
}

Referable* FindCallTarget(const Value& value, std::string_view operation, const Reading& reading) {
  const std::string& text = value.Text();
  size_t colon = text.rfind(':');
  Object* object = ObjectAt(std::string_view(text).substr(0, colon), reading);
  if (!object) {
    ComplainOfPath(reading, value, format("there is no object \"{}\"", text), {});
    return nullptr;
  }
  std::vector<std::string_view> known;
  Referable* found = nullptr;
  auto look = [&](Referable* thing) {
    if (!thing->Info()) return;
    for (const Operation& offered : thing->Info()->Operations) known.push_back(offered.Name);
    if (!thing->Info()->FindOperation(operation)) return;
    if (found)
      Complain(reading, value,
               format("two components of \"{}\" can {}: write \"{}:{}\" or \"{}:{}\"", text, operation, text,
                      found->Info()->Name, text, thing->Info()->Name));
    else found = thing;
  };
  // The object's own operation wins: once found is the object, the loop passes over its
  // components. Otherwise it goes on after a hit to notice a second one, which is reported while
  // the first stays the target.
  if (colon == std::string::npos) look(object);
  // Tells a missing component from one that lacks the operation; their messages differ.
  bool named = false;
  for (Component* component : object->Components())
    if (colon == std::string::npos ? !found || found != object
                                   : component->Info()->Name == std::string_view(text).substr(colon + 1)) {
      named = true;
      look(component);
    }
  if (!found && colon != std::string::npos && !named) ComplainOfComponent(reading, value, *object);
  else if (!found && reading.Found)
    reading.Found->AddUnknown(value.Line, format("\"{}\" has no operation \"{}\"", text, operation), operation, known);
  return found;
}

}  // namespace engine
