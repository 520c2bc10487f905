/*
 * Turns loosely typed Values into C++ objects in raw memory and back, guided by the Kind of a
 * field type and the TypeInfo row of a class. ReadValue switches on the kind's Shape and goes down
 * through records, lists and optional values; ReadRecord finds fields by name and calls ReadValue
 * again, and WriteValue and WriteRecord mirror this path. Types with a form of their own, such as
 * colours and curves, bring their own Read and Write functions. Problems go to Reading::Found
 * instead of being thrown. The rows of classes sit in one process-wide registry, which has to be
 * filled before a class is looked up.
 */
#include "engine/data/Type.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "engine/base/Text.h"
#include "engine/data/Problems.h"
#include "engine/data/References.h"
#include "engine/data/SceneEvent.h"
#include "engine/physics/Layers.h"

namespace engine {

// --- kinds ---
namespace {

// Drops the message when the reading has nowhere to put it, so callers needn't check Found first.
void Complain(const Reading& reading, const Value& value, std::string_view text) {
  if (reading.Found) reading.Found->Add(value.Line, text);
}

// T must begin with count floats in a row, since ReadValue and WriteValue treat its address as a
// float array of kind.Count entries.
template <class T>
Kind FloatsKind(const char* name, uint32_t count) {
  Kind kind = detail::BasicKind<T>(Shape::Floats, name);
  kind.Count = count;
  return kind;
}

// The shape is Special, so ReadValue and WriteValue hand the whole value to these two functions.
// They get untyped pointers and cast them back themselves, so their casts have to agree with T.
template <class T>
Kind WithForm(const char* name, void (*read)(void*, const Value&, const Reading&), Value (*write)(const void*)) {
  Kind kind = detail::BasicKind<T>(Shape::Special, name);
  kind.Read = read;
  kind.Write = write;
  return kind;
}

constexpr std::string_view PartNames[] = {"x", "y", "z", "w"};

// [1, 2, 3] or {"x": 1, "y": 2, "z": 3}; false when it is neither.
bool ReadFloats(float* to, size_t count, const Value& from, const std::string_view* names = PartNames) {
  // The length must match exactly, which lets callers tell forms apart by trying one count after
  // another.
  if (from.IsList() && from.Size() == count) {
    // All entries are checked before the first is stored: [1, "a", 3] fails with the target
    // untouched.
    for (size_t i = 0; i < count; ++i)
      if (!from.Items()[i].IsNumber()) return false;
    for (size_t i = 0; i < count; ++i) to[i] = from.Items()[i].Float();
    return true;
  }
  if (!from.IsObject()) return false;
  // A part the object leaves out keeps what the target holds: {"y": 5} over (1, 2, 3) gives (1, 5,
  // 3).
  for (size_t i = 0; i < count; ++i) to[i] = from[names[i]].Float(to[i]);
  return true;
}

// Gives an object with named parts, which ReadFloats takes back when it gets the same names.
Value WriteFloats(const float* from, size_t count, const std::string_view* names = PartNames) {
  Value value;
  for (size_t i = 0; i < count; ++i) value.MakeObject().emplace_back(names[i], from[i]);
  return value;
}

constexpr std::string_view ColorNames[] = {"r", "g", "b", "a"};

// The colour is built in a local and stored at the end, so a bad digit halfway leaves the target
// as it was. Objects are taken by the four-part try under r, g, b and a; the three-part try is
// there for lists without alpha.
void ReadColor(void* to, const Value& from, const Reading& reading) {
  Color color;
  const std::string& text = from.Text();
  if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {  // #RRGGBB or #RRGGBBAA
    auto digit = [](char c) {
      return c >= '0' && c <= '9'   ? c - '0'
             : c >= 'a' && c <= 'f' ? c - 'a' + 10
             : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                    : -1;
    };
    // Steps through r, g, b and a as an array, so Color has to keep them next to each other in
    // that order. In "#FFB02E", FF is 255 and gives 1, B0 is 11 * 16 + 0 = 176 and gives about
    // 0.69, 2E is 2 * 16 + 14 = 46 and gives about 0.18. With six digits the alpha stays at
    // Color's default.
    float* parts = &color.r;
    for (size_t i = 1; i < text.size(); i += 2) {
      int high = digit(text[i]), low = digit(text[i + 1]);
      if (high < 0 || low < 0) return Complain(reading, from, format("\"{}\" is no colour", text));
      *parts++ = float(high * 16 + low) / 255;
    }
  } else if (!ReadFloats(&color.r, 4, from, ColorNames) && !ReadFloats(&color.r, 3, from)) {
    return Complain(reading, from, "a colour is wanted, like \"#FFB02E\" or [1, 0.7, 0.2]");
  }
  *static_cast<Color*>(to) = color;
}

void ReadQuat(void* to, const Value& from, const Reading& reading) {
  Vec3 angles;
  Quat& rotation = *static_cast<Quat*>(to);
  // A copy of the present rotation: an object that names some parts takes the others from it, and
  // the length can be checked before anything is stored.
  Quat q = rotation;
  // Three entries are angles, four are a quaternion. Its squared length may be off from 1 by less
  // than 0.05, which lets rounded numbers through: [0, 0, 0.7, 0.7] gives 0.98 and is stored
  // unscaled, [0, 0, 1, 1] gives 2 and is refused.
  if (from.IsList() && from.Size() == 3 && ReadFloats(&angles.x, 3, from)) rotation = Quat::Euler(angles);
  else if (ReadFloats(&q.x, 4, from) && std::abs(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w - 1) < 0.05f)
    rotation = q;
  else Complain(reading, from, "a rotation is wanted: [pitch, yaw, roll] in degrees, or [x, y, z, w] of length 1");
}

void ReadInt2(void* to, const Value& from, const Reading& reading) {
  // Starts at zero, so a part that an object leaves out becomes 0 instead of keeping the old one.
  // The casts below cut fractions off towards zero.
  float parts[2] = {};
  if (!ReadFloats(parts, 2, from)) return Complain(reading, from, "two whole numbers are wanted");
  *static_cast<Int2*>(to) = {int(parts[0]), int(parts[1])};
}

void ReadRect(void* to, const Value& from, const Reading& reading) {
  static constexpr std::string_view Names[] = {"x", "y", "width", "height"};
  // Reads straight into the target, since ReadFloats stores nothing when it fails. An object that
  // names only "width" leaves the other three alone.
  if (!ReadFloats(&static_cast<Rect*>(to)->x, 4, from, Names))
    Complain(reading, from, "[x, y, width, height] is wanted");
}

void ReadBounds(void* to, const Value& from, const Reading& reading) {
  Bounds bounds;
  // Both parts go to a local first, so a bad Extents doesn't leave a new Center beside the old
  // Extents.
  if (!ReadFloats(&bounds.Center.x, 3, from["Center"]) || !ReadFloats(&bounds.Extents.x, 3, from["Extents"]))
    return Complain(reading, from, "{\"Center\": [x, y, z], \"Extents\": [x, y, z]} is wanted");
  *static_cast<Bounds*>(to) = bounds;
}

// Named layers are joined bit by bit: layers 3 and 5 give 8 | 32 = 40. An unknown name is reported
// with the known ones as candidates, and the rest of the list still counts.
void ReadLayerMask(void* to, const Value& from, const Reading& reading) {
  LayerMask mask;
  auto add = [&](const Value& name) {
    // The shift below needs a layer from 0 to 31; a negative one stands for an unknown name.
    int layer = Layers::Find(name.Text());
    if (name.Text() == "All") mask = LayerMask::All;
    else if (layer >= 0) mask.Bits |= 1u << layer;
    else if (reading.Found)
      reading.Found->AddUnknown(name.Line, format("there is no layer \"{}\"", name.Text()), name.Text(),
                                Layers::Names());
  };
  // A number is the form LayerMaskKind writes. It goes through Int64 because a full mask,
  // 0xffffffff, doesn't fit an int. What is neither a number nor a list is taken as a single name.
  if (from.IsNumber()) mask.Bits = uint32_t(from.Int64());
  else if (from.IsList())
    for (const Value& name : from.Items()) add(name);
  else add(from);
  *static_cast<LayerMask*>(to) = mask;
}

// [[0, 0], [1, 1]]: time and value, then the slopes towards and from the key; without them it is level there.
void ReadCurve(void* to, const Value& from, const Reading& reading) {
  Curve curve;
  if (from.Text() == "linear") curve = Curve::Linear();
  else if (from.Text() == "ease") curve = Curve::EaseInOut();
  else if (!from.IsList() && !from.IsObject())
    return Complain(reading, from, "a curve is a list of [time, value] keys, \"linear\" or \"ease\"");
  // An object holds its keys under "Keys". After "linear" or "ease" the loop must add nothing to
  // the preset, so it counts on Items() being empty for a text.
  for (const Value& key : from.IsObject() ? from["Keys"].Items() : from.Items()) {
    float parts[4] = {};
    // A list of four fails the first try on its length and goes to the second; after the first,
    // both slopes are still 0. One bad key gives up the whole curve, and the target keeps its old
    // one.
    if (!ReadFloats(parts, 2, key) && !ReadFloats(parts, 4, key))
      return Complain(reading, key, "a key is [time, value] or [time, value, slope in, slope out]");
    curve.Keys.push_back({parts[0], parts[1], parts[2], parts[3]});
  }
  // Keys may be written in any order and end up sorted by time. The sort is stable, so keys with
  // equal times stay in the order they were written.
  std::stable_sort(curve.Keys.begin(), curve.Keys.end(), [](auto& a, auto& b) { return a.Time < b.Time; });
  *static_cast<Curve*>(to) = std::move(curve);
}

// Slopes are written for each key, so ReadCurve takes them back through its form with four
// numbers; a preset comes out as plain keys as well.
Value WriteCurve(const void* from) {
  Value list{Value::List()};
  for (const Curve::Key& key : static_cast<const Curve*>(from)->Keys)
    list.Add(Value::List{key.Time, key.Value, key.In, key.Out});
  return list;
}

// [[0, "#FFFFFF"], [1, "#FF000000"]]
void ReadGradient(void* to, const Value& from, const Reading& reading) {
  if (!from.IsList()) return Complain(reading, from, "a gradient is a list of [time, colour] keys");
  Gradient gradient;
  for (const Value& key : from.Items()) {
    // A key of the wrong length gives up the whole gradient, and the target keeps its old keys.
    if (key.Items().size() != 2) return Complain(reading, key, "a key is [time, colour]");
    Color color;
    // ReadColor reports a bad colour itself and leaves the local alone, so the key is then added
    // with Color's default.
    ReadColor(&color, key.Items()[1], reading);
    gradient.Keys.push_back({key.Items()[0].Float(), color});
  }
  *static_cast<Gradient*>(to) = std::move(gradient);
}

// Colours go out as objects with r, g, b and a, not as "#" texts, so their parts aren't rounded to
// steps of 1/255. ReadColor takes either form.
Value WriteGradient(const void* from) {
  Value list{Value::List()};
  for (const Gradient::Key& key : static_cast<const Gradient*>(from)->Keys)
    list.Add(Value::List{key.Time, WriteFloats(&key.Color.r, 4, ColorNames)});
  return list;
}

}  // namespace

namespace detail {

// The header declares these extern; without that, const at namespace scope would keep them private
// to this file. KindOf hands out their addresses.
const Kind BoolKind = BasicKind<bool>(Shape::Bool, "true or false");
const Kind IntKind = BasicKind<int>(Shape::Int, "a whole number");
const Kind UIntKind = BasicKind<uint32_t>(Shape::UInt, "a whole number");
const Kind Int64Kind = BasicKind<int64_t>(Shape::Int64, "a whole number");
const Kind FloatKind = BasicKind<float>(Shape::Float, "a number");
const Kind DoubleKind = BasicKind<double>(Shape::Double, "a number");
const Kind TextKind = BasicKind<std::string>(Shape::Text, "a text");
const Kind Vec2Kind = FloatsKind<Vec2>("[x, y]", 2);
const Kind Vec3Kind = FloatsKind<Vec3>("[x, y, z]", 3);
const Kind Vec4Kind = FloatsKind<Vec4>("[x, y, z, w]", 4);
// Written as x, y, z and w, not as angles; ReadQuat takes the object back through its four-part
// branch.
const Kind QuatKind = WithForm<Quat>("a rotation", &ReadQuat,
                                     [](const void* from) { return WriteFloats(static_cast<const float*>(from), 4); });
const Kind ColorKind = WithForm<Color>("a colour", &ReadColor, [](const void* from) {
  return WriteFloats(static_cast<const float*>(from), 4, ColorNames);
});
const Kind Int2Kind = WithForm<Int2>("two whole numbers", &ReadInt2, [](const void* from) {
  auto [x, y] = *static_cast<const Int2*>(from);
  return Value(Value::Members{{"x", x}, {"y", y}});
});
const Kind RectKind = WithForm<Rect>("a rectangle", &ReadRect, [](const void* from) {
  // These names have to match the ones in ReadRect, or saved rectangles wouldn't read back.
  static constexpr std::string_view Names[] = {"x", "y", "width", "height"};
  return WriteFloats(static_cast<const float*>(from), 4, Names);
});
const Kind BoundsKind = WithForm<Bounds>("a box", &ReadBounds, [](const void* from) {
  const auto& bounds = *static_cast<const Bounds*>(from);
  return Value(
      Value::Members{{"Center", WriteFloats(&bounds.Center.x, 3)}, {"Extents", WriteFloats(&bounds.Extents.x, 3)}});
});
const Kind LayerMaskKind = WithForm<LayerMask>(
    "layers", &ReadLayerMask, [](const void* from) { return Value(static_cast<const LayerMask*>(from)->Bits); });
const Kind CurveKind = WithForm<Curve>("a curve", &ReadCurve, &WriteCurve);
const Kind GradientKind = WithForm<Gradient>("a gradient", &ReadGradient, &WriteGradient);
// std::vector<bool> packs its entries into bits, so there is no address of an element to step
// through as the List shape does. It therefore gets functions of its own that copy entry by entry.
const Kind BoolListKind = WithForm<std::vector<bool>>(
    "a list of true and false",
    [](void* to, const Value& from, const Reading& reading) {
      std::vector<bool> list;
      for (const Value& item : from.Items()) list.push_back(item.Bool());
      if (from.IsList()) *static_cast<std::vector<bool>*>(to) = std::move(list);
      else Complain(reading, from, "a list of true and false is wanted");
    },
    [](const void* from) {
      Value list{Value::List()};
      for (bool item : *static_cast<const std::vector<bool>*>(from)) list.Add(item);
      return list;
    });

// Uses Ref<Referable> as the stored type whatever the field refers to, so a Ref<T> must have the
// same size and layout for any T. What may be put in is told by Wanted alone.
Kind RefKind(TypeId wanted, const char* spelling) {
  Kind kind = BasicKind<Ref<Referable>>(Shape::Reference, "a reference");
  kind.Wanted = wanted;
  kind.WantedName = spelling;
  kind.HasReferences = true;
  return kind;
}

// Copies the base's row as it is at this moment, so the base has to be fully described first.
// Offsets are taken over unchanged, which needs the base part to lie at the start of the derived
// object.
void InheritInto(TypeInfo& info, const TypeInfo& base) {
  info.Base = &base;
  // Goes in at the front: a base with A and B and a class with C give A, B, C, which is also the
  // order WriteRecord writes.
  info.Fields.insert(info.Fields.begin(), base.Fields.begin(), base.Fields.end());
  // An operation the class already has under this name hides the base's.
  for (const Operation& operation : base.Operations)
    if (!info.FindOperation(operation.Name)) info.Operations.push_back(operation);
  // A cast starts from a Referable, so the base's function works for the derived class as it
  // stands.
  for (const TypeInfo::Cast& cast : base.Casts)
    if (!info.Is(cast.Id)) info.Casts.push_back(cast);
  // 0 counts as not set; a place the class has already given wins over the base's.
  if (!info.FrameOrder) info.FrameOrder = base.FrameOrder;
  if (!info.LateOrder) info.LateOrder = base.LateOrder;
}

// The newest operation of a name replaces the earlier one, including one copied from a base
// before, and goes to the front.
void AddOperation(TypeInfo& info, Operation operation) {
  std::erase_if(info.Operations, [&](const Operation& old) { return old.Name == operation.Name; });
  info.Operations.insert(info.Operations.begin(), operation);
}

}  // namespace detail

// --- reading ---
namespace {

void ReadEnum(const Kind& kind, void* to, const Value& from, const Reading& reading) {
  int& target = *static_cast<int*>(to);
  // A number is stored without a look at the names; WriteValue gives enumerations in this form.
  if (from.IsInteger()) {
    target = from.Int();
    return;
  }
  // Names is null for an enumeration without EnumNames, which can then be read from numbers only.
  std::span<const EnumName> names = kind.Names ? kind.Names() : std::span<const EnumName>();
  if (!from.IsText() || names.empty())
    return Complain(reading, from, format("{} is wanted, not {}", kind.Name, from.KindName()));
  int sum = 0;
  std::string_view rest = from.Text();
  // Splits at the bars and joins the values: if Head were 1 and Torso 4, the sum would be 5. The
  // target is set after the last name, so one unknown name leaves it alone. A bar at the end
  // leaves an empty name, which is looked up like the others.
  for (bool more = true; more;) {  // "Head|Torso" for flags
    size_t bar = rest.find('|');
    std::string_view name = rest.substr(0, bar);
    more = bar != std::string_view::npos;
    rest = more ? rest.substr(bar + 1) : "";
    auto found = std::find_if(names.begin(), names.end(), [&](const EnumName& entry) { return entry.Name == name; });
    if (found == names.end()) {
      std::vector<std::string_view> candidates;
      for (const EnumName& entry : names) candidates.push_back(entry.Name);
      if (reading.Found)
        reading.Found->AddUnknown(from.Line, format("there is no \"{}\" here", name), name, candidates);
      return;
    }
    sum |= found->Value;
  }
  target = sum;
}

}  // namespace

// The target must already be a constructed value of the kind's type, because it is assigned to and
// often read first.
void ReadValue(const Kind& kind, void* to, const Value& from, const Reading& reading) {
  auto wrong = [&] { Complain(reading, from, format("{} is wanted, not {}", kind.Name, from.KindName())); };
  // For an optional value null means empty, and ReadReference decides about null by itself, so
  // these two go on.
  if (from.IsNull() && kind.Shape != Shape::Optional && kind.Shape != Shape::Reference)
    return;  // as if it weren't there
  switch (kind.Shape) {
    case Shape::Bool:
      // Saved records may give a number for a bool; authored content must say true or false.
      if (from.IsBool() || (!reading.Content && from.IsNumber())) *static_cast<bool*>(to) = from.Bool();
      else wrong();
      return;
    case Shape::Int:
      // Authored content needs a whole number; for a saved record other numbers pass too and are
      // converted by Int().
      if (from.IsInteger() || (!reading.Content && from.IsNumber())) *static_cast<int*>(to) = from.Int();
      else wrong();
      return;
    case Shape::UInt:
      // Goes through Int64, since numbers above 2147483647 don't fit an int.
      if (from.IsInteger()) *static_cast<uint32_t*>(to) = uint32_t(from.Int64());
      else wrong();
      return;
    case Shape::Int64:
      if (from.IsNumber()) *static_cast<int64_t*>(to) = from.Int64();
      else wrong();
      return;
    case Shape::Float:
      if (from.IsNumber()) *static_cast<float*>(to) = from.Float();
      else wrong();
      return;
    case Shape::Double:
      if (from.IsNumber()) *static_cast<double*>(to) = from.Double();
      else wrong();
      return;
    case Shape::Text:
      if (from.IsText()) *static_cast<std::string*>(to) = from.Text();
      else wrong();
      return;
    case Shape::Enum: return ReadEnum(kind, to, from, reading);
    case Shape::Floats:
      if (!ReadFloats(static_cast<float*>(to), kind.Count, from)) wrong();
      return;
    case Shape::Reference: return ReadReference(kind, to, from, reading);
    case Shape::Record:
      if (from.IsObject()) ReadRecord(*kind.Record(), to, from, reading);
      else wrong();
      return;
    case Shape::List: {
      if (!from.IsList()) return wrong();
      const Kind& element = *kind.Element();
      // Count is set for arrays of fixed length, which take a list of just that length or none of
      // it.
      if (kind.Count && from.Size() != kind.Count)
        return Complain(reading, from, format("{} entries are wanted, not {}", kind.Count, from.Size()));
      // Emptying first makes the elements new, so a null or partial entry meets a fresh value and
      // not the one that stood there before. Arrays of fixed length can't be emptied, and there
      // such an entry keeps what it had.
      if (!kind.Count) kind.Resize(to, 0);
      // Walks the elements as bytes, element.Size at a time, so the list mustn't be resized before
      // the loop ends.
      char* at = static_cast<char*>(kind.Resize(to, from.Size()));
      for (const Value& item : from.Items()) {
        ReadValue(element, at, item, reading);
        at += element.Size;
      }
      return;
    }
    case Shape::Optional:
      // Resize to 1 makes a value only when there is none, so an object read into a filled
      // optional changes just the fields it names.
      if (from.IsNull()) kind.Resize(to, 0);
      else ReadValue(*kind.Element(), kind.Resize(to, 1), from, reading);
      return;
    case Shape::Event: return ReadCalls(*static_cast<SceneCalls*>(to), from, reading);
    case Shape::Color:
    case Shape::Special: return kind.Read(to, from, reading);
  }
}

Value WriteValue(const Kind& kind, const void* from) {
  switch (kind.Shape) {
    case Shape::Bool: return *static_cast<const bool*>(from);
    case Shape::Int:
    case Shape::Enum: return *static_cast<const int*>(from);
    case Shape::UInt: return *static_cast<const uint32_t*>(from);
    case Shape::Int64: return *static_cast<const int64_t*>(from);
    case Shape::Float: return *static_cast<const float*>(from);
    case Shape::Double: return *static_cast<const double*>(from);
    case Shape::Text: return *static_cast<const std::string*>(from);
    case Shape::Floats: return WriteFloats(static_cast<const float*>(from), kind.Count);
    case Shape::Reference: return WriteReference(from);
    case Shape::Record: return WriteRecord(*kind.Record(), from);
    case Shape::List:
    case Shape::Optional: {
      size_t size = kind.SizeOf(from);
      const Kind& element = *kind.Element();
      // Resize serves here to get the address of the first element. Asking for the size it already
      // has changes nothing, which is why the const may be cast away.
      const char* at = size ? static_cast<const char*>(kind.Resize(const_cast<void*>(from), size)) : nullptr;
      if (kind.Shape == Shape::Optional) return at ? WriteValue(element, at) : Value();
      Value list{Value::List()};
      for (size_t i = 0; i < size; ++i) list.Add(WriteValue(element, at + i * element.Size));
      return list;
    }
    // Calls aren't written. The null comes back to ReadValue as if it weren't there, so the event
    // keeps the calls it has.
    case Shape::Event: return Value();
    case Shape::Color:
    case Shape::Special: return kind.Write(from);
  }
  return Value();
}

void MoveReferences(const Kind& kind, void* value, Referable* (*map)(void*, Referable*), void* context) {
  // Ends early for kinds that can't hold a reference, such as a long list of numbers, without
  // visiting the elements.
  if (!kind.HasReferences) return;
  switch (kind.Shape) {
    case Shape::Reference: {
      // An empty reference isn't passed to map, and an unchanged one isn't set again. When map
      // gives null, the reference is cleared.
      Referable* old = TargetOf(value);
      Referable* moved = old ? map(context, old) : nullptr;
      if (moved != old) SetReference(kind, value, moved);
      return;
    }
    case Shape::Record:
      for (const Field& field : kind.Record()->Fields) MoveReferences(*field.Kind, field.In(value), map, context);
      return;
    case Shape::List:
    case Shape::Optional: {
      size_t size = kind.SizeOf(value);
      if (!size) return;
      char* at = static_cast<char*>(kind.Resize(value, size));
      for (size_t i = 0; i < size; ++i) MoveReferences(*kind.Element(), at + i * kind.Element()->Size, map, context);
      return;
    }
    case Shape::Event: return MoveCalls(*static_cast<SceneCalls*>(value), map, context);
    default: return;
  }
}

void ReadRecord(const TypeInfo& type, void* record, const Value& from, const Reading& reading) {
  // Goes by what the value names, not by the type's fields, so a field that isn't mentioned keeps
  // what the record already holds.
  for (const auto& [name, value] : from.Fields()) {
    if (const Field* field = type.FindField(name)) {
      ReadValue(*field->Kind, field->In(record), value, reading);
    } else if (reading.Content && name != "type" && reading.Found) {
      // Unknown names are reported for authored content only; a saved record with a field the type
      // no longer has still reads. The known names go along as candidates.
      std::vector<std::string_view> names;
      for (const Field& known : type.Fields) names.push_back(known.Name);
      reading.Found->AddUnknown(value.Line, format("{} has no field \"{}\"", TypeNameIn(type.Name), name), name, names);
    }
  }
}

Value WriteRecord(const TypeInfo& type, const void* record) {
  Value value{Value::Members()};
  for (const Field& field : type.Fields)
    value.MakeObject().emplace_back(field.Name, WriteValue(*field.Kind, field.In(record)));
  return value;
}

// --- types ---
const Field* TypeInfo::FindField(std::string_view name) const {
  for (const Field& field : Fields)
    if (field.Name == name) return &field;
  return nullptr;
}

const Operation* TypeInfo::FindOperation(std::string_view name) const {
  for (const Operation& operation : Operations)
    if (operation.Name == name) return &operation;
  return nullptr;
}

// The type is set after the constructor has run, so a constructor can't ask for it yet. Abstract
// classes and records have no Create and throw here.
Referable* TypeInfo::Make() const {
  if (!Create) throw std::runtime_error(format("{} can't be made by itself", Name));
  Referable* made = Create();
  made->_type = this;
  return made;
}

namespace {

struct Registry {
  // The keys are views, so the characters of a type's name must live as long as the registry.
  std::unordered_map<std::string_view, const TypeInfo*> ByName;
  std::unordered_map<TypeId, const TypeInfo*> ById;
  std::vector<const TypeInfo*> All;
};

// Made at the first call, so registering doesn't depend on the order of static initialisation, and
// never destroyed, so look-ups still work while the program shuts down.
Registry& TheRegistry() {
  static auto* registry = new Registry;
  return *registry;
}

}  // namespace

std::string_view Types::TypeNameOf(const char* spelling) { return TypeNameIn(spelling); }

// Call it after Describe: the root's row is merged into what the class has said about itself.
void Types::Register(TypeInfo* type, const TypeInfo* root) {
  if (root && root != type) detail::InheritInto(*type, *root);
  Registry& registry = TheRegistry();
  // Names carry no namespace, so two classes of the same name in different namespaces clash here.
  // The throw comes before ById and All are touched.
  if (!registry.ByName.emplace(type->Name, type).second)
    throw std::logic_error(format("Two classes are called {}: content couldn't tell them apart", type->Name));
  registry.ById[type->Id] = type;
  registry.All.push_back(type);
}

const TypeInfo* Types::Find(std::string_view name) {
  const auto& all = TheRegistry().ByName;
  auto found = all.find(name);
  return found == all.end() ? nullptr : found->second;
}

const TypeInfo* Types::Find(TypeId id) {
  const auto& all = TheRegistry().ById;
  auto found = all.find(id);
  return found == all.end() ? nullptr : found->second;
}

// Gives a copy in order of registration, which callers may sort or keep.
std::vector<const TypeInfo*> Types::All() { return TheRegistry().All; }

// Of() keeps the result in a static, so the look-up happens once for a class; after a throw that
// static stays unset and the next call tries again.
const TypeInfo& Types::Registered(TypeId id, const char* spelling) {
  if (const TypeInfo* type = Find(id)) return *type;
  throw std::logic_error(format("{} isn't registered: name it in its folder's Register.cpp", TypeNameIn(spelling)));
}

}  // namespace engine
