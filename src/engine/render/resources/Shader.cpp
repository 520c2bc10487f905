/*
 * Reads shader files into passes, properties and keywords, and finds shaders by key or name. Parse
 * goes through the text line by line; lines with a directive change its state, and plain lines are
 * added to whichever section is open. Each property becomes a line of GLSL that ties its name to a
 * place in uValues or to a sampler. When a pass ends, the shared sections are put in front of its
 * two halves, so each half is complete by itself.
 */
#include "engine/render/resources/Shader.h"

#include <algorithm>
#include <set>

#include "engine/base/Text.h"
#include "engine/data/Files.h"
#include "engine/data/Problems.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/render/resources/Loaders.h"

namespace engine {

namespace {

// Cuts the next word off the front of the line, which is shortened by it: "  blend=add x" gives
// "blend=add" and leaves " x". An empty word means that the line is used up.
std::string_view Word(std::string_view& line) {
  size_t start = line.find_first_not_of(" \t");
  if (start == std::string_view::npos) return line = {};
  size_t end = std::min(line.find_first_of(" \t", start), line.size());
  std::string_view word = line.substr(start, end - start);
  line.remove_prefix(end);
  return word;
}

[[noreturn]] void Fail(int line, const std::string& text) { throw LineError(line, text); }

// The names must stand in the order of the enum's values, since the index becomes the value: "add"
// is at 2 and gives Blend::Add. With bool, "off" and "on" give false and true.
template <class E, size_t N>
E Choice(std::string_view value, const std::string_view (&names)[N], int line) {
  for (size_t i = 0; i < N; ++i)
    if (names[i] == value) return E(i);
  Fail(line, format("\"{}\" is none of the states that are listed in Shader.h", value));
}

}  // namespace

Shader::~Shader() { Gpu::Forget(*this); }

// A key is tried first, as it loads one shader at most. A search by #name loads one after another
// until a name fits; those that come back null are passed over.
Shader* Shader::Find(std::string_view name) {
  if (Assets::Exists(IdOf<Shader>(), name)) return Assets::Load<Shader>(name);
  for (const std::string& key : Assets::Keys(IdOf<Shader>()))
    if (Shader* shader = Assets::Load<Shader>(key); shader && shader->_name == name) return shader;
  // Keeps the message to one for each name, however often it is asked for.
  static std::set<std::string> said;
  if (said.emplace(name).second)
    Log::Error(format(
        "There is no shader \"{}\" in content/shaders: what needs it isn't drawn. Take it again from the repository",
        name));
  return nullptr;
}

const Shader::Property* Shader::FindProperty(PropertyId id) const {
  for (const Property& property : _properties)
    if (property.Value.Id == id) return &property;
  return nullptr;
}

// Adds to what the shader holds and clears nothing, so it expects a new one, as MakeShader gives
// it.
void Shader::Parse(std::string_view text, const std::filesystem::path& folder) {
  std::string common, passCommon;
  std::string* section = &common;  // where plain lines go
  // Runs when the next #pass begins and once more at the end. The part shared by all passes is
  // kept for the next one; the part shared by two halves is emptied.
  auto finishPass = [&] {
    if (_passes.empty()) return;
    Pass& pass = _passes.back();
    pass.Vertex = common + passCommon + pass.Vertex;
    pass.Fragment = common + passCommon + pass.Fragment;
    passCommon.clear();
  };
  // Writes one line of GLSL without its line break, which the reading loop adds. A #property line
  // so stays one line in the result, and the numbers of those after it hold.
  auto addProperty = [&](std::string_view rest, int number) {
    static constexpr std::string_view Kinds[] = {"float", "vector", "color", "matrix", "texture"};
    auto kind = Choice<PropertyBlock::Kind>(Word(rest), Kinds, number);
    Property property{.Value = {Word(rest), kind, {}, {}}};
    // Components without a given default are zero; a matrix starts from Mat4's own default
    // instead.
    if (kind != PropertyBlock::Kind::Matrix) property.Value.Value = {.m = {}};
    int count = 0;
    // The words after the name may come in any order. Numbers fill the default from its first
    // component on, "when" takes the word behind it as a new keyword, and a word that fits nothing
    // else is the texture's default.
    for (std::string_view word = Word(rest); !word.empty(); word = Word(rest)) {
      float value = 0;
      if (word == "=") continue;
      else if (word == "when") property.Keyword = int(_keywords.size()), _keywords.emplace_back(Word(rest));
      else if (word == "repeat") property.Repeat = true;
      else if (ParseFloat(word, value) && count < 16) property.Value.Value.m[count++] = value;
      else property.Picture = word;
    }
    const std::string_view name = property.Value.Id.Name();
    // Rows are handed out in the order of the file. A float, a matrix and a colour get row 0, rows
    // 1 to 4 and row 5, and _rows ends at 6; a texture takes none.
    property.Row = _rows;
    if (kind == PropertyBlock::Kind::Texture) *section += format("uniform sampler2D {};", name);
    else if (kind == PropertyBlock::Kind::Matrix)
      *section += format("#define {} mat4(uValues[{}], uValues[{}], uValues[{}], uValues[{}])", name, _rows, _rows + 1,
                         _rows + 2, _rows + 3);
    else *section += format("#define {} uValues[{}]{}", name, _rows, kind == PropertyBlock::Kind::Float ? ".x" : "");
    _rows += kind == PropertyBlock::Kind::Matrix ? 4 : kind != PropertyBlock::Kind::Texture;
    _properties.push_back(std::move(property));
  };

  // A std::function, because it calls itself for #include. Lines are counted anew in each file,
  // and the number of the file goes into the #line directives: 0 is the shader, 1 is _files[0].
  std::function<void(std::string_view, int)> read = [&](std::string_view lines, int file) {
    int number = 0;
    while (!lines.empty()) {
      size_t end = std::min(lines.find('\n'), lines.size());
      // Only the directives are read without their comment; a plain line is copied whole.
      std::string_view line = lines.substr(0, end), rest = line.substr(0, line.find("//"));
      lines.remove_prefix(std::min(end + 1, lines.size()));
      ++number;
      std::string_view word = Word(rest);
      auto begin = [&](std::string& next) { *(section = &next) += format("#line {} {}", number, file); };
      if (word == "#name") {
        _name = Word(rest);
      } else if (word == "#keywords") {
        for (std::string_view keyword = Word(rest); !keyword.empty(); keyword = Word(rest))
          _keywords.emplace_back(keyword);
      } else if (word == "#property") {
        addProperty(rest, number);
      } else if (word == "#pass") {
        // Has to come before the new pass is added, as it completes the last one in the list.
        finishPass();
        Pass& pass = _passes.emplace_back();
        for (std::string_view part = Word(rest); !part.empty(); part = Word(rest)) {
          size_t equals = part.find('=');
          std::string_view state = part.substr(0, equals),
                           value = equals == std::string_view::npos ? "" : part.substr(equals + 1);
          // A word without "=" is the pass's name, wherever it stands.
          if (equals == std::string_view::npos) pass.Name = part;
          else if (state == "blend") pass.Blend = Choice<Blend>(value, {"off", "alpha", "add", "multiply"}, number);
          else if (state == "depth") pass.Depth = Choice<Depth>(value, {"write", "test", "off"}, number);
          else if (state == "cull") pass.Cull = Choice<Cull>(value, {"back", "front", "off"}, number);
          else if (state == "color") pass.Color = Choice<bool>(value, {"off", "on"}, number);
          else if (state == "joins") pass.Joins = Choice<bool>(value, {"off", "on"}, number);
          else Fail(number, format("a pass has no state \"{}\"", state));
        }
        // Until #vertex or #fragment comes, lines belong to both halves of this pass.
        begin(passCommon);
      } else if (word == "#vertex" || word == "#fragment") {
        if (_passes.empty()) Fail(number, format("{} stands before the first #pass", word));
        begin(word == "#vertex" ? _passes.back().Vertex : _passes.back().Fragment);
      } else if (word == "#include") {
        std::string name(Word(rest));
        std::erase(name, '"');
        // Entered before it is read, so that files it includes itself get later numbers. They too
        // are looked for in the shader's own folder. The lines land in the section that is open
        // here.
        _files.push_back(name + ".glslh");
        *section += format("#line 1 {}\n", _files.size());
        read(ReadFile(folder / _files.back()), int(_files.size()));
        *section += format("#line {} {}", number + 1, file);
      } else {
        *section += line;
      }
      *section += '\n';
    }
  };
  read(text, 0);
  // No further #pass follows the last one to complete it.
  finishPass();
  if (_passes.empty()) throw std::runtime_error("it has no #pass");
  // Keywords made by "when" count here too.
  if (_keywords.size() > 24) throw std::runtime_error("it has more than 24 keywords");
}

// If Parse throws, the unique_ptr frees the unfinished shader; otherwise the caller takes it over.
Referable* Loaders::MakeShader(const std::string&, const std::filesystem::path& file) {
  auto shader = std::make_unique<Shader>();
  shader->Parse(ReadFile(file), file.parent_path());
  return shader.release();
}

}  // namespace engine
