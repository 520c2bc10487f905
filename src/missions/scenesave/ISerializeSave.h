#pragma once

#include <string>

// A component whose state an Entity keeps between visits to its scene, as a text of its own making.
class ISerializeSave {
 public:
  virtual std::string GetSaveData() const = 0;
  virtual void SetSaveData(const std::string& data) = 0;  // may throw: that is logged, and the others go on

 protected:
  ~ISerializeSave() = default;
};
