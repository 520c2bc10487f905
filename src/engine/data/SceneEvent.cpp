/*
 * Binds operations to events and calls them when the event is raised. Bind and ReadCalls build a
 * list of calls and Take puts it in place of the old one; CallAll walks it, giving each operation
 * either constants made at binding or the event's own arguments, which CallOperation converts
 * where kinds differ. A list is replaced and never changed, so copies of an event can share it and
 * a raise under way isn't disturbed.
 */
#include "engine/data/SceneEvent.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/data/Problems.h"
#include "engine/data/References.h"

namespace engine {

namespace {

bool IsNumber(const Kind& kind) {
  return kind.Shape == Shape::Int || kind.Shape == Shape::UInt || kind.Shape == Shape::Int64 ||
         kind.Shape == Shape::Float || kind.Shape == Shape::Double || kind.Shape == Shape::Enum;
}

// Whether a value can be passed as it is, by its address. For the excluded shapes equal size says
// nothing about what is inside, so only the very same Kind will do.
bool Same(const Kind& a, const Kind& b) {
  return &a == &b ||
         (a.Shape == b.Shape && a.Shape != Shape::Reference && a.Shape != Shape::Record && a.Shape != Shape::Special &&
          a.Shape != Shape::List && a.Shape != Shape::Optional && a.Size == b.Size && a.Count == b.Count);
}

// Whether an event's argument can be given to an operation. References are looked at when the call is made.
bool Fits(const Kind& given, const Kind& wanted) {
  return Same(given, wanted) || (IsNumber(given) && IsNumber(wanted)) ||
         (given.Shape == Shape::Reference && wanted.Shape == Shape::Reference);
}

// The deleter keeps a reference to kind, which must therefore outlive the value. It frees with the
// same alignment as the allocation, as aligned new requires.
std::shared_ptr<void> MakeValue(const Kind& kind) {
  void* memory = ::operator new(kind.Size, std::align_val_t(alignof(std::max_align_t)));
  kind.Construct(memory);
  return {memory, [&kind](void* value) {
            kind.Destroy(value);
            ::operator delete(value, std::align_val_t(alignof(std::max_align_t)));
          }};
}

const Operation& FindOperation(Referable* target, std::string_view name) {
  const TypeInfo* type = target->Info();
  if (const Operation* operation = type ? type->FindOperation(name) : nullptr) return *operation;
  std::vector<std::string_view> known;
  for (const Operation& each : type ? type->Operations : std::vector<Operation>()) known.push_back(each.Name);
  throw std::runtime_error(
      format("{} has no operation \"{}\"{}", type ? type->Name : "It", name, Suggest(name, known)));
}

constexpr size_t MostArguments = 8;

}  // namespace

void CallOperation(Referable* target, const Operation& operation, std::span<const Kind* const> kinds,
                   const void* const* arguments) {
  const void* given[MostArguments] = {};
  std::shared_ptr<void> converted[MostArguments];
  // The event may bring more than the operation takes: with two arguments and one parameter count
  // is 1, and the second argument is ignored.
  size_t count = operation.Parameters.size();
  if (count > kinds.size() || count > MostArguments)
    throw std::runtime_error(format("{} wants {} values", operation.Name, count));
  for (size_t i = 0; i < count; ++i) {
    const Kind &from = *kinds[i], &to = *operation.Parameters[i];
    if (Same(from, to)) {
      given[i] = arguments[i];
      continue;
    }
    if (!Fits(from, to)) throw std::runtime_error(format("{} wants {} as value {}", operation.Name, to.Name, i + 1));
    // converted owns the new value until the operation has returned; given only points to it. A
    // number goes through a Value: an int 3 for a float parameter is written as one and read back
    // as a float.
    converted[i] = MakeValue(to);
    if (to.Shape == Shape::Reference) SetReference(to, converted[i].get(), TargetOf(arguments[i]));
    else ReadValue(to, converted[i].get(), WriteValue(from, arguments[i]), {});
    given[i] = converted[i].get();
  }
  operation.Call(target, operation.Target, given);
}

void CallOperation(Referable* target, const Operation& operation, std::span<const Value> values, Object* base) {
  if (values.size() != operation.Parameters.size())
    throw std::runtime_error(
        format("{} wants {} values, not {}", operation.Name, operation.Parameters.size(), values.size()));
  std::vector<std::string> problems;
  Problems found(std::string(operation.Name));
  Problems::CollectInto(&problems);
  // Each value has its own memory, so the addresses in arguments stay good while this vector
  // grows.
  std::vector<std::shared_ptr<void>> made;
  std::vector<const void*> arguments;
  for (size_t i = 0; i < values.size(); ++i) {
    made.push_back(MakeValue(*operation.Parameters[i]));
    ReadValue(*operation.Parameters[i], made.back().get(), values[i],
              {.Content = true, .Base = base, .Root = nullptr, .Found = &found});
    arguments.push_back(made.back().get());
  }
  Problems::CollectInto(nullptr);
  // The operation runs only if no value had a problem; just the first text is thrown.
  if (!problems.empty()) throw std::runtime_error(problems.front());
  operation.Call(target, operation.Target, arguments.data());
}

void SceneCalls::Bind(Referable* target, std::string_view name, std::optional<Value> value) {
  Call call{target, &FindOperation(target, name), {}};
  if (value) {
    if (call.Operation->Parameters.size() != 1)
      throw std::runtime_error(format("{} wants {} values, not one", name, call.Operation->Parameters.size()));
    call.Constants.push_back(MakeValue(*call.Operation->Parameters[0]));
    ReadValue(*call.Operation->Parameters[0], call.Constants[0].get(), *value, {.Content = true});
  }
  std::vector<Call> calls = _calls ? *_calls : std::vector<Call>();
  calls.push_back(std::move(call));
  Take(std::move(calls));
}

// Bound tests only the pointer, so an empty list must become null. CallAll follows the pointer
// unchecked and relies on its caller having asked Bound.
void SceneCalls::Take(std::vector<Call> calls) {
  _calls = calls.empty() ? nullptr : std::make_shared<std::vector<Call>>(std::move(calls));
}

void SceneCalls::CallAll(const void* const* arguments) const {
  const std::shared_ptr<const std::vector<Call>> calls = _calls;  // a call may end the event's owner
  // Also fetched before the first call, as the loop must not touch a member once the event may be
  // gone.
  const std::span<const Kind* const> kinds = _arguments();
  for (const Call& call : *calls) {
    Referable* target = call.Target.Get();
    if (!target) continue;
    // One try for each call, so that those after a failed one still run.
    try {
      if (call.Constants.empty()) {
        CallOperation(target, *call.Operation, kinds, arguments);
      } else {
        const void* constants[MostArguments] = {};
        for (size_t i = 0; i < call.Constants.size(); ++i) constants[i] = call.Constants[i].get();
        call.Operation->Call(target, call.Operation->Target, constants);
      }
    } catch (...) {
      // Asked for anew, as the call may have ended the target before it threw.
      Log::Caught(call.Target.Get());
    }
  }
}

// A value that is no list leaves the old calls in place. Otherwise they are replaced by the
// entries that could be read; one without a target, or with values that don't match the operation
// in number, is reported and left out.
void ReadCalls(SceneCalls& calls, const Value& from, const Reading& reading) {
  auto complain = [&](const Value& where, const std::string& text) {
    if (reading.Found) reading.Found->Add(where.Line, text);
  };
  if (!from.IsList())
    return complain(from, "a list of calls is wanted, like [{ \"target\": \"Door\", \"call\": \"Open\" }]");
  std::vector<SceneCalls::Call> read;
  for (const Value& entry : from.Items()) {
    static constexpr std::string_view Members[] = {"target", "call", "value", "values"};
    for (const auto& [name, value] : entry.Fields())
      if (reading.Found && std::ranges::find(Members, name) == std::end(Members))
        reading.Found->AddUnknown(value.Line, format("a call has no \"{}\"", name), name, Members);
    const std::string& name = entry["call"].Text();
    Value path = entry["target"];
    // Gives the message a line in the file even when the member is missing.
    if (path.IsNull()) path.Line = entry.Line;
    Referable* target = FindCallTarget(path, name, reading);
    if (!target) continue;  // already reported
    const Operation* operation = target->Info()->FindOperation(name);
    SceneCalls::Call call{target, operation, {}};
    std::vector<const Value*> values;
    // "value" comes before "values": 1 and [2, 3] give 1, 2, 3. An empty "values" alone counts as
    // none, and the event's own arguments are used.
    if (const Value* value = entry.Find("value")) values.push_back(value);
    for (const Value& value : entry["values"].Items()) values.push_back(&value);
    if (!values.empty()) {
      if (values.size() != operation->Parameters.size()) {
        complain(entry, format("{} wants {} values, not {}", name, operation->Parameters.size(), values.size()));
        continue;
      }
      for (size_t i = 0; i < values.size(); ++i) {
        call.Constants.push_back(MakeValue(*operation->Parameters[i]));
        ReadValue(*operation->Parameters[i], call.Constants.back().get(), *values[i], reading);
      }
    } else {
      std::span<const Kind* const> given = calls._arguments();
      // An operation with one float fits an event that brings an int and a reference: 1 <= 2, and
      // the int converts.
      bool fits = operation->Parameters.size() <= given.size();
      for (size_t i = 0; fits && i < operation->Parameters.size(); ++i)
        fits = Fits(*given[i], *operation->Parameters[i]);
      if (!fits) {
        complain(entry, format("{} wants {} and the event doesn't bring that: give it a \"value\"", name,
                               operation->Parameters.empty() ? "nothing" : operation->Parameters[0]->Name));
        continue;
      }
    }
    read.push_back(std::move(call));
  }
  calls.Take(std::move(read));
}

void MoveCalls(SceneCalls& calls, Referable* (*map)(void*, Referable*), void* context) {
  if (!calls.Bound()) return;
  // Copies the calls, but their constants are shared pointers that still lead to the old list's
  // values.
  std::vector<SceneCalls::Call> moved = *calls._calls;
  for (SceneCalls::Call& call : moved) {
    if (Referable* target = call.Target.Get()) call.Target = map(context, target);
    for (size_t i = 0; i < call.Constants.size(); ++i) {
      const Kind& kind = *call.Operation->Parameters[i];
      // Constants without references can stay shared, as nothing here changes them.
      if (!kind.HasReferences) continue;
      std::shared_ptr<void> own = MakeValue(kind);  // the original keeps its own
      kind.Copy(own.get(), call.Constants[i].get());
      MoveReferences(kind, own.get(), map, context);
      call.Constants[i] = own;
    }
  }
  calls.Take(std::move(moved));
}

}  // namespace engine
