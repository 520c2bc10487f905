/*
 * Gives each Referable a slot and a fresh id, so that a reference can tell by comparing ids
 * whether its target still lives, even after the slot went to another.
 */
#include "engine/base/Ref.h"

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace engine {

namespace {

// Slots are used again, ids never are.
struct Slots {
  std::vector<uint32_t> Living{0};
  std::vector<Referable*> Things{nullptr};
  std::vector<uint32_t> Free;
  uint32_t LastId = 0;
};

Slots& TheSlots() {
  static Slots* slots = new Slots;  // outlives every static that still holds a reference
  return *slots;
}

uint32_t nothing = 0;

}  // namespace

uint32_t* RefBase::_living = &nothing;

Referable::Referable() {
  Slots& slots = TheSlots();
  if (slots.Free.empty()) {
    _slot = uint32_t(slots.Living.size());
    slots.Living.push_back(0);
    slots.Things.push_back(nullptr);
    // push_back may have moved the array, and every Alive() reads through this pointer.
    RefBase::_living = slots.Living.data();
  } else {
    _slot = slots.Free.back();
    slots.Free.pop_back();
  }
  _id = slots.Living[_slot] = ++slots.LastId;
  slots.Things[_slot] = this;
}

Referable::~Referable() {
  Slots& slots = TheSlots();
  // Ids start at 1, so from here on no reference to this one matches its slot.
  slots.Living[_slot] = 0;
  slots.Free.push_back(_slot);
}

Referable* RefBase::Thing() const { return Alive() ? TheSlots().Things[_slot] : nullptr; }

void RefBase::Missing(const char* wanted) {
  throw std::runtime_error("Nothing is set where " + std::string(TypeNameIn(wanted)) + " is wanted");
}

}  // namespace engine
