/*
 * Reads and writes files laid out as a digest, the number of the binary's format and the program's
 * bytes. The constructor needs a current OpenGL context; it adds the card's strings to the source,
 * and Load and Store hash that same origin. While the path is empty, both do nothing. Store talks
 * to OpenGL on the calling thread and leaves only the disk to a worker.
 */
#include "engine/render/pipeline/KeptProgram.h"

#include <epoxy/gl.h>

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Crypto.h"
#include "engine/device/Worker.h"

namespace engine {

namespace {

constexpr size_t DigestSize = 32;

// `content` is the number of the card's format and what the card made.
std::string DigestOf(const std::string& origin, std::string_view content) {
  return Crypto::TextOf(Crypto::Sha256(Crypto::BytesOf(origin + std::string(content))));
}

}  // namespace

KeptProgram::KeptProgram(const std::string& name, std::string source) : _origin(std::move(source)) {
  GLint formats = 0;
  glGetIntegerv(GL_NUM_PROGRAM_BINARY_FORMATS, &formats);
  if (formats < 1 || Preferences::Folder().empty()) return;
  _file = Preferences::Folder() / "programs" / name;
  for (GLenum what : {GL_VENDOR, GL_RENDERER, GL_VERSION})
    if (const GLubyte* text = glGetString(what)) _origin.append("\n").append(reinterpret_cast<const char*>(text));
}

bool KeptProgram::Load(uint32_t program) const {
  std::error_code error;
  if (_file.empty() || !std::filesystem::is_regular_file(_file, error)) return false;
  try {
    const std::string file = ReadFile(_file);
    GLenum form = 0;
    // A shorter file has no program after its digest and format number.
    if (file.size() <= DigestSize + sizeof form) return false;
    const std::string_view content = std::string_view(file).substr(DigestSize);
    // Checked before the driver sees a byte: another source or driver, or a damaged file, gives
    // another digest.
    if (!file.starts_with(DigestOf(_origin, content))) return false;
    content.copy(reinterpret_cast<char*>(&form), sizeof form);
    glProgramBinary(program, form, content.data() + sizeof form, GLsizei(content.size() - sizeof form));
  } catch (const std::exception&) {
    return false;
  }
  // The driver may still refuse a binary whose digest fits, and only the link status tells.
  GLint done = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &done);
  return done;
}

void KeptProgram::Store(uint32_t program) const {
  GLint size = 0;
  if (!_file.empty()) glGetProgramiv(program, GL_PROGRAM_BINARY_LENGTH, &size);
  if (size < 1) return;
  GLenum form = 0;
  std::string content(sizeof form + size_t(size), 0);
  GLsizei written = 0;
  glGetProgramBinary(program, size, &written, &form, content.data() + sizeof form);
  if (written < 1) return;
  // The driver may write less than it announced, so the rest is cut off before the digest is
  // taken.
  content.resize(sizeof form + size_t(written));
  content.replace(0, sizeof form, reinterpret_cast<const char*>(&form), sizeof form);
  // The path and the text are copied in, so the worker needs neither this object nor OpenGL.
  auto write = [file = _file, text = DigestOf(_origin, content) + content] {
    std::filesystem::create_directory(file.parent_path());
    ReplaceFile(file, text);
  };
  Worker::Start(std::move(write), [] {});  // should it fail, the next start compiles again
}

}  // namespace engine
