#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Common.h"

// Commands for developers and testers, one a line; the same lines work in the console's window, in scripts and in code.
//
//   help money                               the commands whose name or help has "money"
//   user.add_money 500
//   user.setdata "a text with blanks"        \" and \\ stand for " and \ in it
//   /Soldier:Humanoid.GoTo /Places/Lane      any operation that scenes can call; not in release builds, but for scripts
//   Gate.SetActive off
class DebugConsole {
 public:
  // A command that calls the function with one word for each of its parameters: whole numbers, numbers, on and off,
  // texts, names of an enumeration, paths of objects, ... Only a std::optional may be left out. A second command with
  // the same name takes the first one's place.
  template <class F>
  static void Register(std::string name, std::string help, F function, std::vector<std::string> argumentNames = {}) {
    Add(std::move(name), std::move(help), std::function(std::move(function)), std::move(argumentNames));
  }

  // False, with an error in the log, when there is no such command, a word doesn't fit, or the command fails.
  static bool Run(std::string_view line);
  static bool CanCall;  // lines may call operations of objects; true in debug builds

  struct Word {
    std::string Text;
    bool Quoted = false;
  };
  static std::vector<Word> Split(std::string_view line);  // throws a text when a quote isn't closed

  struct Command : engine::Referable {
    std::string Name, Help;
    std::vector<std::string> ArgumentNames;
    engine::Operation Operation;  // how it is called
    std::function<void(const void* const*)> Function;
    std::string Usage() const;  // "user.add_money <count>", "help [part]"
  };
  static std::vector<const Command*> Find(std::string_view part = "");  // by name or help, in alphabetical order

 private:
  template <class R, class... P>
  static void Add(std::string name, std::string help, std::function<R(P...)> function,
                  std::vector<std::string> argumentNames) {
    auto call = [function = std::move(function)]<size_t... I>(const void* const* arguments, std::index_sequence<I...>) {
      using namespace engine::detail;
      function(Argument<P>::Pass(*static_cast<const typename Argument<P>::Stored*>(arguments[I]))...);
    };
    Keep(std::move(name), std::move(help), std::move(argumentNames), engine::detail::KindsOf<P...>(),
         [call](const void* const* arguments) { call(arguments, std::index_sequence_for<P...>()); });
  }
  static void Keep(std::string name, std::string help, std::vector<std::string> argumentNames,
                   std::span<const engine::Kind* const> parameters, std::function<void(const void* const*)> function);
};
