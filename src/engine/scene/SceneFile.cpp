/*
 * Turns the JSON of scenes and templates into trees of objects, in two passes. Make creates the
 * objects or copies templates and attaches components, but only notes the component fields and the
 * "set" changes. Fill then carries out the changes, reads the fields, validates the components and
 * ends what was replaced. Faults in a record go to Problems and the building goes on, so one run
 * tells of many. The notes point into the parsed file, which must outlive the Builder.
 */
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/data/Files.h"
#include "engine/data/References.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// A new member has to be added here as well as in Apply, or it is reported as unknown. "template"
// and "set" are listed though Apply does nothing with a proper one: Make and Change see to them.
constexpr std::string_view ObjectMembers[] = {"name",  "tag",      "layer", "active",     "at",     "turn",
                                              "scale", "template", "set",   "components", "objects"};

// Serves one file: Make for each record at the top, then Fill once.
class Builder {
 public:
  Builder(Problems& problems, Object* root) : _problems(problems), _root(root) {}

  std::unordered_map<const Object*, int> Lines;  // where a scene makes its objects, while somebody wants to know

  Object* Make(const Value& record, Scene* scene, Object* parent, std::string_view name) {
    if (!record.IsObject()) {
      _problems.Add(record.Line, format("an object is wanted, not {}", record.KindName()));
      return nullptr;
    }
    Object* object = nullptr;
    const Value* key = record.Find("template");
    if (key) {
      if (!Assets::Exists(IdOf<Object>(), key->Text())) {
        _problems.AddUnknown(key->Line, format("there is no template \"{}\"", key->Text()), key->Text(),
                             Assets::Keys(IdOf<Object>()));
      } else if (const Object* original = Assets::Load<Object>(key->Text())) {
        object = Lifecycle::Copy(original, scene, parent);
      }
    }
    const bool lacksTemplate = key && !object;
    // Without a usable template a bare object stands in, so the rest of the record is still read
    // and its faults are told as well.
    if (!object) object = Lifecycle::Make(name, scene, parent);
    // Only a template's outermost object has neither scene nor parent. For a scene _root stays
    // null.
    if (!_root && !scene && !parent) _root = object;
    if (scene && !SceneFile::Built.Empty()) Lines[object] = record.Line;
    // Makes the children too, so the "set" entries of their records are queued before those of
    // this one.
    Apply(record, object, scene);
    if (!lacksTemplate)  // else none of the paths would lead anywhere
      for (const auto& [path, changes] : record["set"].Fields()) _changes.push_back({object, path, &changes});
    return object;
  }

  // Everything is there by now: fields may name whatever they like.
  void Fill() {
    // Counted by index, with the size asked anew each round: Change may add to the list, which
    // would break an iterator.
    for (size_t i = 0; i < _changes.size(); ++i) Change(_changes[i]);
    // In the order of noting, so a later value wins: a component's own record may say 3 for a
    // field and a "set" 5, and the field ends at 5.
    for (const Filled& filled : _filled) {
      const TypeInfo& type = *filled.Component->Info();
      Reading reading{.Content = true, .Base = filled.Component->Self(), .Root = _root, .Found = &_problems};
      // The fields are reached from a pointer to the component's real type, which As provides; a
      // plain Component pointer need not have the same address.
      void* record = type.As(filled.Component, type.Id);
      for (const auto& [name, value] : filled.Values->Fields()) {
        // These two were dealt with when the component was attached or changed.
        if (name == "type" || name == "enabled") continue;
        if (const Field* field = type.FindField(name)) {
          ReadValue(*field->Kind, field->In(record), value, reading);
          continue;
        }
        std::vector<std::string_view> names;
        for (const Field& known : type.Fields) names.push_back(known.Name);
        _problems.AddUnknown(value.Line, format("{} has no field \"{}\"", type.Name, name), name, names);
      }
    }
    // A loop of its own, so each component is validated when the fields of all the others are
    // filled too.
    for (const Filled& filled : _filled) Lifecycle::Validate(filled.Component);
    // The test passes over an object that is gone by now, such as one below another replaced
    // object.
    for (const Ref<Object>& replaced : _replaced)
      if (replaced) Lifecycle::End(replaced.Get());
  }

 private:
  struct Filled {
    engine::Component* Component;
    const Value* Values;
  };
  struct Changed {
    Object* Root;
    std::string Path;
    const Value* Values;
  };

  void Apply(const Value& record, Object* object, Scene* scene) {
    Reading reading{.Content = true, .Found = &_problems};
    // Starts from the present pose, so what the record doesn't name stays as the template has it.
    Pose pose = object->Local();
    for (const auto& [name, value] : record.Fields()) {
      if (name == "name") ReadValue(*KindOf<std::string>(), &object->Name, value, reading);
      else if (name == "tag") ReadValue(*KindOf<std::string>(), &object->Tag, value, reading);
      else if (name == "layer") {
        if (int layer = Layers::Find(value.Text()); layer >= 0) object->Layer = layer;
        else
          _problems.AddUnknown(value.Line, format("there is no layer \"{}\"", value.Text()), value.Text(),
                               Layers::Names());
      } else if (name == "active") {
        bool active = true;
        ReadValue(*KindOf<bool>(), &active, value, reading);
        // SetActive would call Settle at this point, before Fill has read the component fields.
        Lifecycle::SetFlag(object, active);
      } else if (name == "at") ReadValue(*KindOf<Vec3>(), &pose.Position, value, reading);
      else if (name == "turn") ReadValue(*KindOf<Quat>(), &pose.Rotation, value, reading);
      else if (name == "scale") {
        // A single number scales all axes alike: 2 gives 2, 2, 2.
        if (value.IsNumber()) pose.Scale = Vec3::One * value.Float();
        else ReadValue(*KindOf<Vec3>(), &pose.Scale, value, reading);
      } else if ((name == "components" || name == "objects") && !value.IsList()) {
        _problems.Add(value.Line, format("\"{}\" is a list, not {}", name, value.KindName()));
      } else if (name == "set" && !value.IsObject()) {
        _problems.Add(value.Line, format("\"set\" is an object, not {}", value.KindName()));
      } else if (name == "components") {
        for (const Value& component : value.Items()) Add(component, object);
      } else if (name == "objects") {
        for (const Value& child : value.Items()) Make(child, scene, object, "Object");
      } else if (std::find(std::begin(ObjectMembers), std::end(ObjectMembers), name) == std::end(ObjectMembers)) {
        _problems.AddUnknown(value.Line, format("an object has no \"{}\"", name), name, ObjectMembers);
      }
    }
    object->SetLocal(pose);
  }

  void Add(const Value& values, Object* object) {
    const std::string& name = values["type"].Text();
    const TypeInfo* type = Types::Find(name);
    // A type without Create can't be made from a file, so it is refused here and left out of the
    // suggestions below.
    if (!type || !type->Is(IdOf<Component>()) || !type->Create) {
      std::vector<std::string_view> known;
      for (const TypeInfo* each : Types::All())
        if (each->Is(IdOf<Component>()) && each->Create) known.push_back(each->Name);
      _problems.AddUnknown(values.Line,
                           name.empty() ? "a component needs a \"type\"" : format("there is no component \"{}\"", name),
                           name, known);
      return;
    }
    Component* component = Lifecycle::Attach(object, *type);
    if (!values["enabled"].Bool(true)) component->SetEnabled(false);
    // Only noted: the fields may name objects that aren't made yet.
    _filled.push_back({component, &values});
  }

  // What became of an object that is replaced, and of its components.
  struct Successor {
    Object* Old;
    Object* New;

    // Names what a reference should point to from now on. The old object becomes the new one, and
    // a component becomes the first of exactly the same type on the new object. Anything else is
    // given back unchanged, also a component that has no such heir and the objects below the old
    // one.
    static Referable* Of(void* self, Referable* thing) {
      auto [old, made] = *static_cast<Successor*>(self);
      if (thing == old) return made;
      for (Component* component : old->Components()) {
        if (component != thing) continue;
        for (Component* heir : made->Components())
          if (heir->Info() == component->Info()) return heir;
      }
      return thing;
    }
    void Inherit(Object* from) {  // from everything that names the old one, there and below
      for (Component* component : from->Components()) {
        const TypeInfo& type = *component->Info();
        for (const Field& field : type.Fields)
          MoveReferences(*field.Kind, field.In(type.As(component, type.Id)), &Of, this);
      }
      for (Object* child : from->Children()) Inherit(child);
    }
  };

  // The new one has the name and the place of the old one, unless the record gives it others. What named the old one in
  // the template names the new one.
  void Replace(Object* old, const Value& record, Object* root) {
    // Not null: Change has checked that the record is an object. The scale isn't taken over from
    // the old one, unlike name, position, rotation and place among the siblings.
    Object* made = Make(record, old->Scene(), old->Parent(), old->Name);
    // A copy of a template doesn't use the name passed to Make, so the old name is set here.
    if (!record.Find("name")) made->Name = old->Name;
    if (!record.Find("at")) made->SetLocalPosition(old->LocalPosition());
    if (!record.Find("turn")) made->SetLocalRotation(old->LocalRotation());
    // With A, old, B and the new one at the end, index 1 gives A, new, old, B. Find takes the
    // first of a name and so passes by the old one, which stays until the end of Fill.
    made->SetSiblingIndex(old->SiblingIndex());  // before it, so that paths find the new one
    Successor{old, made}.Inherit(root);
    _replaced.push_back(old);
  }

  void Change(const Changed changed) {  // a copy: the list may grow in here
    // "Deck/Hinge:Door" means the component Door on Deck/Hinge, and ":Door" one on the root
    // itself. Without a colon the whole text is the path of an object.
    size_t colon = changed.Path.rfind(':');
    std::string path = changed.Path.substr(0, colon);
    Object* object = path.empty() ? changed.Root : changed.Root->Find(path);
    if (!object) {
      _problems.AddUnknown(changed.Values->Line, format("the template has no object \"{}\"", path), path,
                           PathsBelow(*changed.Root));
      return;
    }
    if (!changed.Values->IsObject()) {
      _problems.Add(changed.Values->Line, format("an object is wanted, not {}", changed.Values->KindName()));
      return;
    }
    // A "template" swaps an object below the root for a new one. Other changes alter the object
    // that is there.
    if (colon == std::string::npos && object != changed.Root && changed.Values->Find("template"))
      return Replace(object, *changed.Values, changed.Root);
    if (colon == std::string::npos) {
      Apply(*changed.Values, object, object->Scene());
      // Inner paths start at the object just found: "Hinge" inside the change for "Deck" leads to
      // Deck/Hinge. They go to the end of the list, and the loop in Fill comes to them.
      for (const auto& [below, values] : (*changed.Values)["set"].Fields())
        _changes.push_back({object, below, &values});
      return;
    }
    std::string name = changed.Path.substr(colon + 1);
    std::vector<std::string_view> known;
    for (Component* component : object->Components()) {
      if (component->Info()->Name == name) {
        // Without "enabled" in the change the component keeps its state.
        if (const Value* enabled = changed.Values->Find("enabled")) component->SetEnabled(enabled->Bool(true));
        _filled.push_back({component, changed.Values});
        return;
      }
      known.push_back(component->Info()->Name);
    }
    _problems.AddUnknown(changed.Values->Line,
                         format("\"{}\" has no component {}", path.empty() ? object->Name : path, name), name, known);
  }

  Problems& _problems;
  Object* _root;
  std::vector<Filled> _filled;
  std::vector<Changed> _changes;
  std::vector<Ref<Object>> _replaced;  // they end when all is filled
};

}  // namespace

void BuiltScene::Refuse(const Object* object, std::string_view fault) const {
  // Objects that came out of a template have no line of their own, so the nearest parent made by a
  // scene record lends its line. If there is none, the line is 0.
  const Object* made = object;
  while (made && !_lines.contains(made)) made = made->Parent();
  _problems.Add(made ? _lines.at(made) : 0, format("{} {}", object->Path(), fault));
}

Value SceneFile::Read(const std::filesystem::path& file) {
  Value data = ReadJson(ReadFile(file));
  // Thrown, not added to Problems: Scenes::Load catches it while reading, and the old scene stays
  // open.
  if (!data["objects"].IsList()) throw std::runtime_error("a scene is { \"objects\": [ ... ] }");
  return data;
}

void SceneFile::Build(const Value& file, Scene* scene, Problems& problems) {
  Builder builder(problems, nullptr);
  for (const auto& [name, value] : file.Fields())
    if (name != "objects") problems.Add(value.Line, format("a scene has no \"{}\": it holds \"objects\"", name));
  for (const Value& record : file["objects"].Items()) builder.Make(record, scene, nullptr, "Object");
  builder.Fill();
  // Raised when all fields are filled but before Scenes::Replace settles the scene, so listeners
  // see it before that step.
  Built.Raise({problems, builder.Lines});
}

Object* SceneFile::BuildTemplate(const Value& file, std::string_view name, Problems& problems) {
  Builder builder(problems, nullptr);
  // Without scene and parent the object joins no list of roots, and IsTemplate() is true for it.
  // Null comes back when the file doesn't hold an object.
  Object* root = builder.Make(file, nullptr, nullptr, name);
  // A template that copies another would otherwise go by that one's name.
  if (root && file["name"].IsNull()) root->Name = name;
  builder.Fill();
  return root;
}

}  // namespace engine
