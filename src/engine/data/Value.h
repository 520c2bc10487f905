#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

// A piece of JSON text in memory. Members keep their order; numbers keep the type that they were given.
class Value {
 public:
  using List = std::vector<Value>;
  using Members = std::vector<std::pair<std::string, Value>>;

  // None of these is inline: nearly every source file sees this header, and each would compile the variant anew.
  Value();  // null
  Value(bool value);
  Value(int32_t value);
  Value(uint32_t value);
  Value(int64_t value);
  Value(float value);
  Value(double value);
  Value(std::string value);
  Value(std::string_view value);
  Value(const char* value);
  Value(List value);
  Value(Members value);
  Value(const Value& other);
  Value(Value&& other) noexcept;
  Value& operator=(const Value& other);
  Value& operator=(Value&& other) noexcept;
  ~Value();

  bool IsNull() const { return _data.index() == 0; }
  bool IsBool() const { return std::holds_alternative<bool>(_data); }
  bool IsInteger() const { return _data.index() >= 2 && _data.index() <= 4; }
  bool IsNumber() const { return _data.index() >= 2 && _data.index() <= 6; }
  bool IsFloat() const { return std::holds_alternative<float>(_data); }
  bool IsText() const { return std::holds_alternative<std::string>(_data); }
  bool IsList() const { return std::holds_alternative<List>(_data); }
  bool IsObject() const { return std::holds_alternative<Members>(_data); }
  const char* KindName() const;  // "a number", for messages

  // The content, or the fallback when it is of another kind. Numbers convert into each other and saturate.
  bool Bool(bool fallback = false) const;
  int32_t Int(int32_t fallback = 0) const;
  int64_t Int64(int64_t fallback = 0) const;
  float Float(float fallback = 0) const { return float(Double(fallback)); }
  double Double(double fallback = 0) const;
  const std::string& Text() const;  // "" when it isn't one

  // Lists and objects; empty ones when it is of another kind.
  const List& Items() const;
  const Members& Fields() const;
  List& MakeList();  // turns it into a list unless it is one
  Members& MakeObject();
  size_t Size() const { return IsList() ? Items().size() : Fields().size(); }

  const Value* Find(std::string_view name) const;        // null when there is no such member
  const Value& operator[](std::string_view name) const;  // a null value when there is no such member
  void Set(std::string_view name, Value value);          // changes the member or adds it at the end
  void Add(Value value);                                 // at the end of the list
  bool Remove(std::string_view name);

  bool operator==(const Value& other) const;  // numbers of different types are equal when their values are

  int Line = 0;  // where it stood in the text that was read

 private:
  std::variant<std::monostate, bool, int32_t, uint32_t, int64_t, float, double, std::string, List, Members> _data;
};

// How a text is written.
struct JsonStyle {
  int Indent = 0;          // spaces a level; 0 puts all in one line without blanks
  bool AsciiOnly = false;  // other letters as \uXXXX
  bool PointZero = false;  // whole float and double values as 1.0
};

std::string WriteJson(const Value& value, const JsonStyle& style = {});

// Throws a LineError. Comments are allowed.
Value ReadJson(std::string_view text);

}  // namespace engine
