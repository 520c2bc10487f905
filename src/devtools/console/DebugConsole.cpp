/*
 * Keeps the table of commands and runs the lines typed into the console. Run splits a line into
 * words and looks up the first; if the table doesn't have it and CanCall is set, CallByName tries
 * it as an operation of an object in the scenes. Both ways end in Call, which turns the remaining
 * words into values by the kinds of the parameters and passes them to the engine. Exceptions on
 * the way are the means of refusing: Run catches them, logs one error and returns false.
 */
#include "devtools/console/DebugConsole.h"

#include <map>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/data/Problems.h"
#include "engine/data/References.h"

using engine::Kind;
using engine::Value;
using Word = DebugConsole::Word;

#ifdef NDEBUG
// With this off, a line reaches registered commands only.
bool DebugConsole::CanCall = false;
#else
bool DebugConsole::CanCall = true;
#endif

namespace {

using Commands = std::map<std::string, std::unique_ptr<DebugConsole::Command>, std::less<>>;

void Help(std::optional<std::string> part) {
  std::string text;
  // Without a part this searches for the empty text, which every command contains. As help itself
  // is then found, the text below can be empty only if a part was given, and *part is valid.
  for (const DebugConsole::Command* command : DebugConsole::Find(part.value_or("")))
    text += format("{}\n    {}\n", command->Usage(), command->Help);
  Log::Info(text.empty() ? format("No command has \"{}\" in its name or help", *part) : text);
}

Commands& TheCommands() {
  static Commands* commands = nullptr;
  if (!commands) {
    // Set before help is registered, because Keep calls this function too and must find the map
    // there.
    commands = new Commands;
    DebugConsole::Register("help", "Lists the commands that have the part in their name or help", &Help, {"part"});
  }
  return *commands;
}

// A word in the form in which content writes such a value.
Value ToValue(const Word& word, const Kind& kind) {
  // An optional parameter reads its word just as the kind inside it would.
  if (kind.Shape == engine::Shape::Optional) return ToValue(word, *kind.Element());
  if (kind.Shape == engine::Shape::Bool)
    for (auto [text, value] : {std::pair("on", true),
                               {"true", true},
                               {"yes", true},
                               {"1", true},
                               {"off", false},
                               {"false", false},
                               {"no", false},
                               {"0", false}})
      if (engine::EqualsIgnoreCase(word.Text, text)) return value;
  // Text is taken as typed, so 007 or true stays text for such a parameter. Quotes do the same for
  // other kinds.
  if (word.Quoted || kind.Shape == engine::Shape::Text) return word.Text;
  try {
    // 12 becomes a number and [1,2] a list; a bare word such as Yard is no JSON and stays text.
    return engine::ReadJson(word.Text);
  } catch (const std::exception&) {
    return word.Text;
  }
}

bool MayMiss(const Kind* parameter) { return parameter->Shape == engine::Shape::Optional; }

// Optional parameters at the end may be left out and get empty values. For <a> [b] [c] one word
// makes three values, while no word makes none, since the required one stops the filling. Surplus
// words are passed on as empty values, so their number still shows.
void Call(engine::Referable* target, const engine::Operation& operation, std::span<const Word> words) {
  std::vector<Value> values;
  std::span<const Kind* const> parameters = operation.Parameters;
  for (size_t i = 0; i < words.size(); ++i)
    values.push_back(i < parameters.size() ? ToValue(words[i], *parameters[i]) : Value());
  while (values.size() < parameters.size() && MayMiss(parameters[values.size()])) values.emplace_back();
  engine::CallOperation(target, operation, values);
}

// "/Yard/Gate:Drawbridge.Lower", or "Gate.Lower" for an object anywhere. False when it names no object.
bool CallByName(const std::string& name, std::span<const Word> words) {
  size_t dot = name.rfind('.');
  if (dot == name.npos) return false;
  std::string path = name.substr(0, dot), operation = name.substr(dot + 1);
  // Without a colon this is the path's length: the whole path names the object and the rest is
  // empty.
  size_t colon = std::min(path.rfind(':'), path.size());
  Object* object = Scenes::FindObject(path.substr(0, colon));
  if (!object) return false;

  std::vector<std::string> problems;
  engine::Problems found(name);
  // Problems go into the local list while the target is looked up. This has to be ended before
  // anything is thrown, or the engine would keep a pointer to a list that is gone.
  engine::Problems::CollectInto(&problems);
  engine::Referable* target =
      engine::FindCallTarget(object->Path() + path.substr(colon), operation, {.Content = true, .Found = &found});
  engine::Problems::CollectInto(nullptr);
  if (!problems.empty()) throw std::runtime_error(problems.front());
  // Both dereferences rely on FindCallTarget reporting a problem when it finds no target or
  // operation.
  Call(target, *target->Info()->FindOperation(operation), words);
  return true;
}

}  // namespace

std::vector<Word> DebugConsole::Split(std::string_view line) {
  std::vector<Word> words;
  for (size_t at = 0; (at = line.find_first_not_of(" \t\r\n", at)) != line.npos;) {
    Word word;
    word.Quoted = line[at] == '"';
    if (word.Quoted) {
      for (++at; at < line.size() && line[at] != '"'; ++at) {
        bool escaped = line[at] == '\\' && at + 1 < line.size() && (line[at + 1] == '"' || line[at + 1] == '\\');
        word.Text += line[at += escaped];
      }
      // Steps over the closing quote. The next word may follow without a space: "a"b gives two
      // words.
      if (at++ >= line.size()) throw std::runtime_error("a closing \" is missing");
    } else {
      size_t end = std::min(line.find_first_of(" \t\r\n", at), line.size());
      word.Text = line.substr(at, end - at);
      at = end;
    }
    words.push_back(std::move(word));
  }
  return words;
}

std::string DebugConsole::Command::Usage() const {
  std::string text = Name;
  for (size_t i = 0; i < Operation.Parameters.size(); ++i) {
    // Parameters without a name of their own show the name of their kind.
    std::string_view name =
        i < ArgumentNames.size() ? std::string_view(ArgumentNames[i]) : Operation.Parameters[i]->Name;
    text += MayMiss(Operation.Parameters[i]) ? format(" [{}]", name) : format(" <{}>", name);
  }
  return text;
}

void DebugConsole::Keep(std::string name, std::string help, std::vector<std::string> argumentNames,
                        std::span<const Kind* const> parameters, std::function<void(const void* const*)> function) {
  auto command = std::make_unique<Command>();
  command->Name = std::move(name);
  command->Help = std::move(help);
  command->ArgumentNames = std::move(argumentNames);
  command->Function = std::move(function);
  // The command is its own call target: the lambda captures nothing and gets at Function through
  // self.
  command->Operation = {command->Name, parameters, nullptr,
                        [](engine::Referable* self, engine::Operation::Method, const void* const* arguments) {
                          static_cast<Command*>(self)->Function(arguments);
                        }};
  // A name registered again replaces the old command and deletes it, so pointers that Find gave
  // out for it are no longer valid.
  std::unique_ptr<Command>& place = TheCommands()[command->Name];
  place = std::move(command);
}

std::vector<const DebugConsole::Command*> DebugConsole::Find(std::string_view part) {
  std::vector<const Command*> found;
  // Case matters in the name but not in the help. The map keeps the results sorted by name.
  for (const auto& [name, command] : TheCommands())
    if (name.find(part) != name.npos || engine::ToLower(command->Help).find(engine::ToLower(part)) != std::string::npos)
      found.push_back(command.get());
  return found;
}

bool DebugConsole::Run(std::string_view line) {
  // Both start as the whole line, so that an error from Split, before a name is known, can still
  // show what was typed.
  std::string name(line), usage(line);
  try {
    std::vector<Word> words = Split(line);
    if (words.empty()) return true;
    usage = name = words[0].Text;
    std::span<const Word> rest = std::span(words).subspan(1);
    if (auto found = TheCommands().find(name); found != TheCommands().end()) {
      // Set before the call, so an error shows the parameters that were expected.
      usage = found->second->Usage();
      Call(found->second.get(), found->second->Operation, rest);
    } else if (!CanCall || !CallByName(name, rest)) {
      // A leading slash can only mean an object, so similar command names would be of no help.
      if (CanCall && name.starts_with('/')) throw std::runtime_error("there is no such object");
      std::vector<std::string_view> known;
      for (const auto& [each, command] : TheCommands()) known.push_back(each);
      const std::string near = engine::Suggest(name, known);
      throw std::runtime_error("there is no such command" + (near.empty() ? "; help lists them" : near));
    }
    return true;
  } catch (const std::exception& error) {
    std::string_view text = error.what();
    if (text.starts_with(name + ": ")) text.remove_prefix(name.size() + 2);  // content's own messages begin with it
    Log::Error(format("{}: {}", usage, text));
    return false;
  }
}
