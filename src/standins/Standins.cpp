#include "standins/Standins.h"

#include <algorithm>

using engine::Value;

const engine::Kind* engine::SpecialKind<Value>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<Value>(Shape::Special, "anything");
    made.Read = [](void* to, const Value& from, const Reading&) { *static_cast<Value*>(to) = from; };
    made.Write = [](const void* from) { return *static_cast<const Value*>(from); };
    return made;
  }();
  return &kind;
}

void StandinScript::Describe(Type<StandinScript>& type) {
  DescribeBase(type);
  type.Field("Answers", &StandinScript::Answers);
}

namespace {

std::deque<Standins::Call>& TheCalls() {
  static std::deque<Standins::Call> calls;
  return calls;
}

Routine CallBack(Value answer, std::function<void(const Value&)> callback) {
  float after = answer["after"].Float();
  if (after > 0) co_await RealSeconds(after);
  else co_await NextFrame();
  callback(answer);
}

}  // namespace

const std::deque<Standins::Call>& Standins::Calls() { return TheCalls(); }

int Standins::Count(std::string_view name) {
  return int(std::count_if(Calls().begin(), Calls().end(), [name](const Call& call) { return call.Name == name; }));
}

void Standins::SetAnswer(const std::string& name, Value answer) {
  StandinScript::Instance().Answers.Set(name, std::move(answer));
}

Value Standins::Ask(const std::string& name, Value arguments) {
  TheCalls().push_back({name, std::move(arguments), Clock::Frame()});
  if (TheCalls().size() > 1000) TheCalls().pop_front();
  return StandinScript::Instance().Answers[name];
}

void Standins::Ask(const std::string& name, Value arguments, std::function<void(const Value&)> callback) {
  Value answer = Ask(name, std::move(arguments));
  if (!answer["never"].Bool()) engine::Routines::Start(nullptr, CallBack(std::move(answer), std::move(callback)));
}
