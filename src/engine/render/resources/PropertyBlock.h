#pragma once

#include <vector>

#include "engine/render/resources/Texture.h"

namespace engine {

// The name of a shader's property or keyword as a number. Keep it where it is needed often:
//   static const PropertyId Strength = "_Strength";
class PropertyId {
 public:
  PropertyId(std::string_view name);
  PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
  PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}
  std::string_view Name() const;
  int Number;
  bool operator==(const PropertyId&) const = default;
};

// Values for a shader's properties, by name. Colours are sRGB; components above 1 are brighter than white.
class PropertyBlock {
 public:
  bool Empty() const { return _entries.empty(); }
  void Clear() { _entries.clear(); }
  bool Has(PropertyId id) const { return Find(id) != nullptr; }
  void Remove(PropertyId id);

  // The fallback when it isn't set.
  float GetFloat(PropertyId id, float fallback = 0) const;
  Vec4 GetVector(PropertyId id, Vec4 fallback = {}) const;
  Color GetColor(PropertyId id, Color fallback = Color::White) const;
  Texture* GetTexture(PropertyId id) const;

  void Set(PropertyId id, float value) { Put(id, Kind::Float, {{value}}); }
  void Set(PropertyId id, int value) { Put(id, Kind::Float, {{float(value)}}); }
  void Set(PropertyId id, Vec4 value) { Put(id, Kind::Vector, {{value.x, value.y, value.z, value.w}}); }
  void Set(PropertyId id, Color value) { Put(id, Kind::Color, {{value.r, value.g, value.b, value.a}}); }
  void Set(PropertyId id, const Mat4& value) { Put(id, Kind::Matrix, value); }
  void Set(PropertyId id, Texture* value) { Put(id, Kind::Texture, {}, value); }

  // Equal values under equal names, whatever their order of setting.
  bool operator==(const PropertyBlock& other) const { return _entries == other._entries; }

  enum class Kind : uint8_t { Float, Vector, Color, Matrix, Texture };
  struct Entry {
    PropertyId Id;
    PropertyBlock::Kind Kind;
    Mat4 Value;  // its first components
    Ref<Texture> Picture;
    bool operator==(const Entry&) const = default;
  };
  const std::vector<Entry>& Entries() const { return _entries; }  // in the order of their numbers
  const Entry* Find(PropertyId id) const;

 private:
  void Put(PropertyId id, Kind kind, const Mat4& value, Texture* picture = nullptr);
  std::vector<Entry> _entries;
};

// In content: { "_BaseColor": "#C08040", "_Roughness": 0.8, "_BaseMap_ST": [1, 1, 0, 0], "_BaseMap": "props/sign" }
template <>
struct SpecialKind<PropertyBlock> {
  static const Kind* Get();
};

}  // namespace engine
