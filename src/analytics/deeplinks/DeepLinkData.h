#pragma once

#include "Common.h"
#include "engine/data/Value.h"

// What a link did: led to the installation, opened the program, or brought it back to the front.
enum class DeepLinkType { Install = 0, Startup = 1, Foreground = 2 };
constexpr auto EnumNames(DeepLinkType) {
  return std::to_array<EnumName>({{"Install", 0}, {"Startup", 1}, {"Foreground", 2}});
}

// The record of one such link. It is there from the start, and empty until its link comes.
class IDeepLinkData {
 public:
  virtual ~IDeepLinkData() = default;
  Event<> Activated;  // with each link that it takes
  Event<> Updated;    // more has become known of the same link

  virtual DeepLinkType Type() const = 0;
  virtual bool IsActivated() const = 0;
  virtual const engine::Value& Data() const = 0;  // an object
  virtual std::string ToString() const = 0;

  const engine::Value& operator[](std::string_view key) const { return Data()[key]; }  // null without that key
  // Only a value of that very kind; nothing is converted.
  bool TryGetTypedValue(std::string_view key, std::string& value) const;
  bool TryGetTypedValue(std::string_view key, bool& value) const;
  bool TryGetTypedValue(std::string_view key, int64_t& value) const;
  bool TryGetTypedValue(std::string_view key, double& value) const;
};

// The record as its service has it.
class MutableDeepLinkData : public virtual IDeepLinkData {
 public:
  explicit MutableDeepLinkData(DeepLinkType type) : _type(type) {}

  DeepLinkType Type() const override { return _type; }
  bool IsActivated() const override { return _isActivated; }
  const engine::Value& Data() const override { return MutableData; }
  std::string ToString() const override;

  void Set(std::string_view key, engine::Value value) { MutableData.Set(key, std::move(value)); }
  void SetData(const engine::Value::Members& data) { MutableData = data; }
  void SetAndSortData(const engine::Value::Members& data);
  virtual void ClearData() { SetData({}); }

  void InvokeActivated();
  virtual void InvokeUpdated() { Updated.Raise(); }
  void Dispose();  // nobody listens any more

 protected:
  engine::Value MutableData = engine::Value::Members();

 private:
  DeepLinkType _type;
  bool _isActivated = false;
};
