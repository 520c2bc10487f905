#pragma once

#include "engine/render/resources/PropertyBlock.h"

namespace engine {

// A program for the graphics card, from content/shaders/KEY.glsl. The file is GLSL ES 3.00 in sections:
//
//   #name Hidden/Mobile/Fog                  by which code may look it up, besides its key
//   #keywords _HEAVY _GREEN                  each material switches them on or off; `#ifdef _HEAVY` in the code
//   #property color _BaseColor = 1 1 1 1     color, vector, float, matrix or texture, with its default (a texture's is
//                                            white, black or clear); the code reads it by that name
//   #property texture _BaseMap repeat when _MAP   the keyword is on by itself while the value isn't the default
//   #pass lit blend=alpha depth=test cull=off
//   #vertex
//   #fragment
//
// What stands before the first #pass belongs to all passes, what stands before #vertex to both halves. Passes are
// numbered from 0. Their state: blend = off, alpha (colours are multiplied by alpha already), add, multiply; depth =
// write, test, off; cull = back, front, off; color = on, off; joins = off, on. The first is the default. With joins=on
// small shapes that look alike may reach the pass as one, whose corners already stand in the world: it can't ask then
// where each one has its middle. `#include "frame"` takes in frame.glslh.
class Shader : public Asset {
 public:
  enum class Blend : uint8_t { Off, Alpha, Add, Multiply };
  enum class Depth : uint8_t { Write, Test, Off };
  enum class Cull : uint8_t { Back, Front, Off };
  struct Pass {
    std::string Name;  // for messages
    Shader::Blend Blend = Blend::Off;
    Shader::Depth Depth = Depth::Write;
    Shader::Cull Cull = Cull::Back;
    bool Color = true;
    bool Joins = false;
    std::string Vertex, Fragment;
  };
  struct Property {
    PropertyBlock::Entry Value;  // its name and default
    std::string Picture = {};    // a texture's default
    bool Repeat = false;         // a texture beyond its edges; else its edge goes on
    int Keyword = -1;            // its number in Keywords(): on while the value isn't the default
    int Row = 0;                 // where it stands among the shader's values
  };

  // By its #name or its key. Null, with a message, when there is none.
  static Shader* Find(std::string_view name);

  const std::vector<Pass>& Passes() const { return _passes; }
  const std::vector<Property>& Properties() const { return _properties; }
  const std::vector<std::string>& Keywords() const { return _keywords; }
  const Property* FindProperty(PropertyId id) const;
  // All values but textures reach the card as one array of vectors, by one call.
  int Rows() const { return _rows; }

  // From a text in the form above; throws a text that says what is wrong and in which line.
  void Parse(std::string_view text, const std::filesystem::path& folder);

  ~Shader() override;
  static void Describe(Type<Shader>& type) { type.Base<Asset>(); }

 private:
  friend class Gpu;
  std::string _name;
  std::vector<Pass> _passes;
  std::vector<Property> _properties;
  std::vector<std::string> _keywords;
  int _rows = 0;
  std::vector<std::string> _files;                    // included ones, for messages
  mutable std::vector<struct GpuProgram*> _programs;  // made when first needed
};

}  // namespace engine
