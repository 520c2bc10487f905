#pragma once

#include <filesystem>

struct sf_private_tag;

namespace engine {

// Writes all that would be heard into a WAV file, in step with the frames however slow or fast the machine is. It takes
// the place of the system's output. The samples are 32-bit floats.
class Recording {
 public:
  static constexpr int Rate = 48000;  // samples a second, of left and of right

  explicit Recording(const std::filesystem::path& file);  // throws a text when it can't be written
  Recording(const Recording&) = delete;
  ~Recording();  // completes the file

  void Add(double seconds);  // after every frame; throws a text when the disk is full

 private:
  sf_private_tag* _file;
  double _due = 0;  // samples that whole frames have left over
};

}  // namespace engine
