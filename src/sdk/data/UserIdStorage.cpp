/*
 * Stores a trimmed id and raises its event only when the id differs.
 */
#include "sdk/data/UserIdStorage.h"

#include "sdk/data/ValueUtility.h"

void UserIdStorage::Set(std::string& stored, std::string_view id, const Event<const std::string&>& changed) {
  id = ValueUtility::Trim(id);
  if (stored == id) return;
  stored = id;
  changed.Raise(stored);
}
