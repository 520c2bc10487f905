#pragma once

#include <any>
#include <map>
#include <stdexcept>

#include "Common.h"

// Values that outlive a scene but not the program, by key: "show the equipment screen next time". Reading one as
// another type than it was stored as throws.
class RuntimeData {
 public:
  static bool Contains(std::string_view key) { return All().contains(key); }

  template <class T>
  static void Add(std::string_view key, T value) {  // throws when the key is there already
    if (!TryAdd(key, std::move(value))) throw std::invalid_argument(format("There is a value \"{}\" already", key));
  }
  template <class T>
  static bool TryAdd(std::string_view key, T value) {  // false, and nothing changes, when the key is there already
    return All().try_emplace(std::string(key), Box(std::move(value))).second;
  }
  template <class T>
  static void Update(std::string_view key, T value) {
    All().insert_or_assign(std::string(key), Box(std::move(value)));
  }
  template <class T>
  static void UpdateOrAdd(std::string_view key, T value) {
    Update(key, std::move(value));
  }
  static void Remove(std::string_view key) {
    if (auto found = All().find(key); found != All().end()) All().erase(found);
  }

  template <class T>
  static T GetValue(std::string_view key, T fallback) {
    T value{};
    return TryGetValue(key, value) ? value : fallback;
  }
  static std::string GetValue(std::string_view key, const char* fallback) {
    return GetValue(key, std::string(fallback));
  }
  template <class T>
  static bool TryGetValue(std::string_view key, T& value) {  // false, and T's default, without the key
    auto found = All().find(key);
    value = found == All().end() ? T() : std::any_cast<T>(found->second);
    return found != All().end();
  }

 private:
  template <class T>
  static std::any Box(T value) {
    if constexpr (std::is_convertible_v<T, std::string>)
      return std::string(std::move(value));  // so that "text" is read as a text
    else return value;
  }

  using Map = std::map<std::string, std::any, std::less<>>;
  static Map& All() {
    static Map all;
    return all;
  }
};
