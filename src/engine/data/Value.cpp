/*
 * Holds a JSON value in a variant and turns it into text and back. ReadJson hands nlohmann's
 * parser an iterator that counts line breaks; Builder receives the parser's events and grows the
 * tree from Root, stamping each value with its line. WriteJson walks a finished tree by recursion.
 * Reading a value as the wrong kind doesn't throw but gives a fallback or a shared empty object,
 * while MakeList, MakeObject, Add and Set replace content of another kind.
 */
#include "engine/data/Value.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/base/Text.h"
#include "engine/data/Problems.h"

namespace engine {

Value::Value() = default;
Value::Value(bool value) : _data(value) {}
Value::Value(int32_t value) : _data(value) {}
Value::Value(uint32_t value) : _data(value) {}
Value::Value(int64_t value) : _data(value) {}
Value::Value(float value) : _data(value) {}
Value::Value(double value) : _data(value) {}
Value::Value(std::string value) : _data(std::move(value)) {}
Value::Value(std::string_view value) : _data(std::string(value)) {}
// A literal would otherwise become a bool, because pointer to bool is a built-in conversion and
// wins over the string classes. The pointer must not be null.
Value::Value(const char* value) : _data(std::string(value)) {}
Value::Value(List value) : _data(std::move(value)) {}
Value::Value(Members value) : _data(std::move(value)) {}
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

void Value::Add(Value value) { MakeList().push_back(std::move(value)); }

const char* Value::KindName() const {
  // In the order of the variant's alternatives. The switches in Double and Int64 and the ranges in
  // IsInteger and IsNumber rest on the same indexes, so a new type has to be fitted in everywhere.
  static constexpr const char* Names[] = {"null",           "true or false", "a whole number", "a whole number",
                                          "a whole number", "a number",      "a number",       "a text",
                                          "a list",         "an object"};
  return Names[_data.index()];
}

bool Value::Bool(bool fallback) const {
  if (IsBool()) return std::get<bool>(_data);
  // A text such as "true" isn't parsed: it gives the fallback, as do lists, objects and null.
  return IsNumber() ? Double() != 0 : fallback;
}

double Value::Double(double fallback) const {
  switch (_data.index()) {
    case 1: return std::get<bool>(_data);
    case 2: return std::get<int32_t>(_data);
    case 3: return std::get<uint32_t>(_data);
    case 4: return double(std::get<int64_t>(_data));
    case 5: return std::get<float>(_data);
    case 6: return std::get<double>(_data);
    default: return fallback;
  }
}

int64_t Value::Int64(int64_t fallback) const {
  switch (_data.index()) {
    case 1: return std::get<bool>(_data);
    case 2: return std::get<int32_t>(_data);
    case 3: return std::get<uint32_t>(_data);
    case 4: return std::get<int64_t>(_data);
    case 5:
    case 6: {
      double value = Double();
      if (std::isnan(value)) return fallback;
      // This literal rounds up to 2^63 as a double, the first value that no longer fits. The cast
      // below is undefined for such values and for NaN, so they are dealt with first. What remains
      // is cut toward zero: -2.7 gives -2.
      if (value >= 9223372036854775807.0) return std::numeric_limits<int64_t>::max();
      if (value <= -9223372036854775808.0) return std::numeric_limits<int64_t>::min();
      return int64_t(value);
    }
    default: return fallback;
  }
}

int32_t Value::Int(int32_t fallback) const {
  // Goes through 64 bits so that large values saturate instead of wrapping: 3000000000 gives
  // 2147483647.
  return int32_t(
      std::clamp<int64_t>(Int64(fallback), std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()));
}

const std::string& Value::Text() const {
  static const std::string none;
  return IsText() ? std::get<std::string>(_data) : none;
}

const Value::List& Value::Items() const {
  static const List none;
  return IsList() ? std::get<List>(_data) : none;
}

const Value::Members& Value::Fields() const {
  static const Members none;
  return IsObject() ? std::get<Members>(_data) : none;
}

Value::List& Value::MakeList() {
  // Other content is dropped here, but Line stays, since only _data is assigned.
  if (!IsList()) _data = List();
  return std::get<List>(_data);
}

Value::Members& Value::MakeObject() {
  if (!IsObject()) _data = Members();
  return std::get<Members>(_data);
}

const Value* Value::Find(std::string_view name) const {
  // A linear search in which the first match wins. Builder doesn't merge repeated names, so after
  // reading {"a":1,"a":2} this finds 1. The pointer holds only until the members change.
  for (const auto& [member, value] : Fields())
    if (member == name) return &value;
  return nullptr;
}

const Value& Value::operator[](std::string_view name) const {
  // Being static, it can be returned by reference, and lookups can be chained: value["a"]["b"] is
  // null even when "a" is missing.
  static const Value none;
  const Value* found = Find(name);
  return found ? *found : none;
}

void Value::Set(std::string_view name, Value value) {
  for (auto& [member, old] : MakeObject())
    if (member == name) {
      old = std::move(value);
      return;
    }
  MakeObject().emplace_back(name, std::move(value));
}

bool Value::Remove(std::string_view name) {
  // IsObject comes first because MakeObject would turn another kind into an empty object. Every
  // member of that name goes, whereas Set changes only the first.
  return IsObject() && std::erase_if(MakeObject(), [&](const auto& member) { return member.first == name; }) > 0;
}

bool Value::operator==(const Value& other) const {
  // Whole numbers are compared as int64_t, since doubles can't tell 9007199254740993 from
  // 9007199254740992. Mixed pairs are compared as doubles, so 1 equals 1.0. Lists and objects come
  // back here for each element; the order of members counts, Line doesn't.
  if (IsNumber() && other.IsNumber())
    return IsInteger() && other.IsInteger() ? Int64() == other.Int64() : Double() == other.Double();
  return _data == other._data;
}

namespace {

// Bytes that are no letters become the sign for that: the file must stay readable.
void WriteText(std::string& out, const std::string& text, bool asciiOnly) {
  // The library's default error handler would throw on invalid UTF-8.
  out += nlohmann::json(text).dump(-1, ' ', asciiOnly, nlohmann::json::error_handler_t::replace);
}

// T keeps float apart from double: 0.1f widened to a double would need the digits
// 0.10000000149011612.
template <class T>
void WriteNumber(std::string& out, T value, bool pointZero) {
  if (!std::isfinite(value)) {
    out += '0';  // there is no such number in JSON
    return;
  }
  std::string digits = Shortest(value);
  out += digits;
  // "1" becomes "1.0", while "0.5" and "1e+20" stay, as ".0" behind an exponent would be no valid
  // number.
  if (pointZero && digits.find_first_of(".e") == std::string::npos) out += ".0";
}

void Write(std::string& out, const Value& value, const JsonStyle& style, int depth) {
  auto line = [&](int level) {
    if (style.Indent) out += '\n', out.append(size_t(style.Indent * level), ' ');
  };
  // IsNumber is also true for whole numbers and floats, so both must be tested before it.
  if (value.IsNull()) out += "null";
  else if (value.IsBool()) out += value.Bool() ? "true" : "false";
  else if (value.IsText()) WriteText(out, value.Text(), style.AsciiOnly);
  else if (value.IsInteger()) out += std::to_string(value.Int64());
  else if (value.IsFloat()) WriteNumber(out, value.Float(), style.PointZero);
  else if (value.IsNumber()) WriteNumber(out, value.Double(), style.PointZero);
  else if (value.IsList()) {
    out += '[';
    bool first = true;
    for (const Value& item : value.Items()) {
      if (!first) out += ',';
      first = false;
      line(depth + 1);
      Write(out, item, style, depth + 1);
    }
    // Only after at least one item, so that an empty list stays "[]" even with indentation.
    if (!first) line(depth);
    out += ']';
  } else {
    out += '{';
    bool first = true;
    for (const auto& [name, member] : value.Fields()) {
      if (!first) out += ',';
      first = false;
      line(depth + 1);
      WriteText(out, name, style.AsciiOnly);
      out += style.Indent ? ": " : ":";
      Write(out, member, style, depth + 1);
    }
    if (!first) line(depth);
    out += '}';
  }
}

// Counts the line breaks that the parser has passed.
struct LineCounter {
  using iterator_category = std::input_iterator_tag;
  using value_type = char;
  using difference_type = std::ptrdiff_t;
  using pointer = const char*;
  using reference = const char&;

  const char* At;
  // A pointer, because the parser works on copies of the iterator and all of them must add to one
  // count.
  int* Lines;

  reference operator*() const { return *At; }
  LineCounter& operator++() {
    *Lines += *At == '\n';
    ++At;
    return *this;
  }
  LineCounter operator++(int) {
    LineCounter old = *this;
    ++*this;
    return old;
  }
  bool operator==(const LineCounter& b) const { return At == b.At; }
  bool operator!=(const LineCounter& b) const { return At != b.At; }
};

// The parser's own words speak of grammar: an author wants to know what he forgot.
std::string WhatIsWrong(std::string_view text, std::string token) {
  auto says = [text](std::string_view part) { return text.find(part) != text.npos; };
  // Takes the single character behind "unexpected '", which is 12 characters long; otherwise the
  // parser's last token is kept.
  if (const size_t mark = text.find("unexpected '"); mark != text.npos) token = text.substr(mark + 12, 1);
  if (says("unexpected end of input")) return "the file ends before all brackets are closed";
  if (says("; expected '}'")) return format("before {} a comma is missing, or a }}", token);
  if (says("; expected ']'")) return format("before {} a comma is missing, or a ]", token);
  if (says("; expected ':'")) return format("before {} a colon is missing", token);
  // Must stand before the test for a string literal: for {"a":1,} the message holds both phrases,
  // and the comma is the real cause.
  if (says("unexpected '}'") || says("unexpected ']'")) return format("before {} stands a comma too many", token);
  if (says("; expected string literal")) return format("a name in quotes is wanted, not {}", token);
  // Cuts off the library's prefix with its error number and position. Messages without these
  // words, as for a number that overflows, stay whole.
  const size_t at = text.find("syntax error");
  return std::string(at == text.npos ? text : text.substr(at));
}

// Keeps a stack of the open lists and objects. A value goes into the innermost one, or becomes
// Root when none is open; handlers return true to let the parser go on.
class Builder : public nlohmann::json_sax<nlohmann::json> {
 public:
  explicit Builder(const int& line) : _line(line) {}
  Value Root;

  bool null() override { return Put(Value()); }
  bool boolean(bool value) override { return Put(value); }
  bool number_integer(int64_t value) override { return PutWhole(value); }
  bool number_unsigned(uint64_t value) override {
    // Whole numbers beyond int64_t become doubles and lose digits: 18446744073709551615 turns into
    // about 1.8e19.
    return value > uint64_t(std::numeric_limits<int64_t>::max()) ? Put(double(value)) : PutWhole(int64_t(value));
  }
  bool number_float(double value, const std::string&) override { return Put(value); }
  bool string(std::string& value) override { return Put(std::move(value)); }
  bool binary(nlohmann::json::binary_t&) override { return false; }
  bool start_object(size_t) override { return Open(Value::Members()); }
  bool start_array(size_t) override { return Open(Value::List()); }
  bool key(std::string& name) override {
    // Waits here for the value that follows; Place moves it into the parent before a nested object
    // can bring its own names.
    _name = std::move(name);
    return true;
  }
  bool end_object() override { return Close(); }
  bool end_array() override { return Close(); }
  bool parse_error(size_t, const std::string& token, const nlohmann::json::exception& error) override {
    // Leaves the parser by exception, so ReadJson needn't look at the result of sax_parse.
    throw LineError(_line, WhatIsWrong(error.what(), token));
  }

 private:
  bool PutWhole(int64_t value) {
    // Picks the first type that fits: 7 is int32_t, 3000000000 uint32_t, 5000000000 int64_t. The
    // test for >= 0 below keeps -3000000000 from wrapping into uint32_t.
    if (value >= std::numeric_limits<int32_t>::min() && value <= std::numeric_limits<int32_t>::max())
      return Put(int32_t(value));
    if (value >= 0 && value <= std::numeric_limits<uint32_t>::max()) return Put(uint32_t(value));
    return Put(value);
  }
  // Returns the address of the value in the tree, which Open needs to fill it further.
  Value* Place(Value value) {
    value.Line = _line;
    if (_open.empty()) {
      Root = std::move(value);
      return &Root;
    }
    Value& parent = *_open.back();
    if (parent.IsList()) return &parent.MakeList().emplace_back(std::move(value));
    return &parent.MakeObject().emplace_back(std::move(_name), std::move(value)).second;
  }
  bool Put(Value value) {
    Place(std::move(value));
    return true;
  }
  bool Open(Value value) {
    // The 202nd level is refused. That also bounds the recursion of Write for values that were
    // read.
    if (_open.size() > 200) throw LineError(_line, "nested too deeply");
    _open.push_back(Place(std::move(value)));  // stays in place: only the innermost list or object grows
    return true;
  }
  bool Close() {
    _open.pop_back();
    return true;
  }

  // A reference, so that each value sees the count as the parser advances it; the counter must
  // outlive the builder.
  const int& _line;
  std::vector<Value*> _open;
  std::string _name;
};

}  // namespace

std::string WriteJson(const Value& value, const JsonStyle& style) {
  std::string out;
  Write(out, value, style, 0);
  return out;
}

Value ReadJson(std::string_view text) {
  int line = 1;
  Builder builder(line);
  LineCounter begin{text.data(), &line}, end{text.data() + text.size(), &line};
  // The first true forbids anything but blanks and comments after the value, the second skips
  // comments.
  nlohmann::json::sax_parse(begin, end, &builder, nlohmann::json::input_format_t::json, true, true);
  // A member isn't moved by itself on return; without std::move the whole tree would be copied.
  return std::move(builder.Root);
}

}  // namespace engine
