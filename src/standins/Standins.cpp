/*
 * Answers for outside services from a script. Ask records the call with its secrets masked, logs
 * it and merges the answer from several layers; the forms with a callback then deliver it later,
 * twice or never, as the answer itself says. Use and SetAnswer choose the upper layers, and Calls,
 * Count and LastArguments read the record back. They all work on the variables at the top of the
 * first unnamed namespace.
 */
#include "standins/Standins.h"

#include <algorithm>
#include <map>
#include <thread>

#include "engine/data/Files.h"
#include "engine/device/Worker.h"
#include "standins/EventLog.h"

using engine::Value;

const engine::Kind* engine::SpecialKind<Value>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<Value>(Shape::Special, "anything");
    // Reading and writing copy the value as it is, so that the script's fields can hold JSON of
    // any form.
    made.Read = [](void* to, const Value& from, const Reading&) { *static_cast<Value*>(to) = from; };
    made.Write = [](const void* from) { return *static_cast<const Value*>(from); };
    return made;
  }();
  return &kind;
}

void StandinScript::Describe(Type<StandinScript>& type) {
  DescribeBase(type);
  type.Field("Answers", &StandinScript::Answers);
  type.Field("Profiles", &StandinScript::Profiles);
}

namespace {

constexpr size_t KeptCalls = 1000;

std::deque<Standins::Call> calls;
std::map<std::string, size_t> turns;  // how often each call was made
std::string profile = "quiet";
Value ofFile, ofSetAnswer;

// --- finding the answer ---
void LayOver(Value& answer, const Value& given, size_t turn) {
  const Value::List& list = given.Items();
  // A list holds one answer a turn, and its last one repeats: of two entries, turns 0, 1 and 2 get
  // the first, the second and the second. Members that the given value lacks keep what lower
  // layers set.
  const Value& now = list.empty() ? given : list[std::min(turn, list.size() - 1)];
  for (const auto& [name, value] : now.Fields()) answer.Set(name, value);
}

// Flags and lists keep their form, so that the answer still gets to where its texts and numbers are used.
Value Spoil(const Value& value, unsigned& kind) {
  if (value.IsNumber()) {
    constexpr double Numbers[] = {-7, 1e300, 77, -1e300, 4294967296.5};
    return Numbers[kind++ % std::size(Numbers)];
  }
  if (value.IsText()) {
    const std::string& text = value.Text();
    switch (kind++ % 6) {
      case 0: return "";
      case 1: return text.substr(0, text.size() / 2) + "\xFF\xC0{0}%s\"\\\n";
      case 2: return std::string(5000, '[');
      case 3: return "-99999999999999999999";
      case 4: return R"({"":[null,{"a":1e999}],"b":)";
      default: return "null";
    }
  }
  Value spoilt = value;
  if (value.IsList())
    for (Value& item : spoilt.MakeList()) item = Spoil(item, kind);
  if (value.IsObject())
    for (auto& [name, member] : spoilt.MakeObject()) member = Spoil(member, kind);
  return spoilt;
}

Value FindAnswer(const std::string& name) {
  const StandinScript& script = StandinScript::Instance();
  // For "Review.LaunchFlow" this is "Review". Its answers go under those of the full name in each
  // layer.
  const std::string service = name.substr(0, name.find('.'));
  const size_t turn = turns[name]++;
  Value answer;
  // Later layers win: the script's general answers, then the profile, then the file. as_const
  // gives the three pointers one type, which the braced list needs.
  for (const Value* layer : {&script.Answers, &script.Profiles[profile], &std::as_const(ofFile)}) {
    LayOver(answer, (*layer)[service], turn);
    LayOver(answer, (*layer)[name], turn);
  }
  // An answer set for this very call replaces all the layers below. One that is set for the
  // service only lies over them.
  if (ofSetAnswer.Find(name)) answer = {};
  LayOver(answer, ofSetAnswer[service], turn);
  LayOver(answer, ofSetAnswer[name], turn);

  if (auto kind = unsigned(answer["nonsense"].Int(answer["nonsense"].Bool())))
    for (auto& [member, value] : answer.MakeObject())
      if (member != "after" && member != "fails" && member != "nonsense") value = Spoil(value, kind);
  return answer;
}

// Takes both by value, because the routine goes on after Ask has returned.
Routine CallBack(Value answer, Standins::Callback callback) {
  co_await RealSeconds(answer["after"].Float());
  callback(answer);
  if (!answer["twice"].Bool()) co_return;
  co_await NextFrame();
  callback(answer);
}

}  // namespace

// --- for stand-ins ---
Value Standins::Ask(const std::string& name, Value arguments) {
  calls.push_back({name, EventLog::WithoutSecrets(arguments), Clock::Frame()});
  if (calls.size() > KeptCalls) calls.pop_front();
  // Takes the masked copy from the record; the raw arguments must not reach the file.
  EventLog::Write(name, calls.back().Arguments);
  return FindAnswer(name);
}

void Standins::Ask(const std::string& name, Value arguments, Callback callback) {
  Value answer = Ask(name, std::move(arguments));
  // With "never" the callback is dropped, but the call is recorded and its turn counted all the
  // same.
  if (!answer["never"].Bool()) engine::Routines::Start(nullptr, CallBack(std::move(answer), std::move(callback)));
}

void Standins::AskOnThread(const std::string& name, Value arguments, Callback callback) {
  Ask(name, std::move(arguments),
      [callback = std::move(callback)](const Value& answer) { OnThread([callback, answer] { callback(answer); }); });
}

void Standins::OnThread(std::function<void()> work) {
  if (!Clock::Stepped()) {
    engine::Worker::Start(std::move(work));
    return;
  }
  // With set clocks the work still runs on another thread but is joined at once, so that every run
  // keeps the same order. An exception that left the thread would end the program, so it is
  // carried over and thrown here.
  std::exception_ptr error;
  std::thread([&] {
    try {
      work();
    } catch (...) {
      error = std::current_exception();
    }
  }).join();
  if (error) std::rethrow_exception(error);
}

// --- for the program, tests and developers ---
void Standins::Use(const std::string& profileOrFile) {
  const Value& profiles = StandinScript::Instance().Profiles;
  // Cleared first, so that nothing of an earlier file remains whichever way this returns. Answers
  // from SetAnswer stay.
  ofFile = {};
  profile = profileOrFile;
  if (profile == "quiet" || profile == "player") return;  // also when the script is damaged: the game still starts
  try {
    Value file = engine::ReadJson(engine::ReadFile(profileOrFile));
    // The count refuses unknown members: "Answers" beside a misspelt "Profile" makes two where one
    // is allowed.
    if (!file["Answers"].IsObject() || file.Size() != (file.Find("Profile") ? 2u : 1u))
      throw std::runtime_error(R"(it must look like { "Profile": "player", "Answers": { ... } })");
    profile = file.Find("Profile") ? file["Profile"].Text() : "quiet";
    if (!profiles.Find(profile)) throw std::runtime_error(format("there is no profile \"{}\"", profile));
    ofFile = file["Answers"];
  } catch (const std::runtime_error& error) {
    throw std::runtime_error(format("--services {}: {}", profileOrFile, error.what()));
  }
}

void Standins::SetAnswer(const std::string& name, Value answer) {
  ofSetAnswer.Set(name, std::move(answer));
  // The next call begins again with the first entry of a list.
  turns.erase(name);
}

const std::deque<Standins::Call>& Standins::Calls() { return calls; }

// Counts only the calls that are still kept, at most KeptCalls of them.
int Standins::Count(std::string_view name) {
  return int(std::count_if(calls.begin(), calls.end(), [name](const Call& call) { return call.Name == name; }));
}

Value Standins::LastArguments(std::string_view name) {
  auto last = std::find_if(calls.rbegin(), calls.rend(), [name](const Call& call) { return call.Name == name; });
  // A null value means that no kept call has this name.
  return last == calls.rend() ? Value() : last->Arguments;
}
