#pragma once

#include "Common.h"

namespace engine {
class Text;
}

// Greets in another language every two seconds, in the text on its own object. The next start goes on where this one
// stopped.
class GreetingRotator : public Component {
 public:
  static constexpr const char* LAST_GREETING_PREF_KEY = "LastGreetingIndex";

  static void Describe(Type<GreetingRotator>& type);

 protected:
  void OnStart() override { StartRoutine(RotateIE()); }

 private:
  Routine RotateIE();

  std::vector<std::string> greetings{"Hello", "Hola", "Bonjour", "Olá", "Привет", "Hallo"};
};

// Greets by the hour of the device's day: the first entry that holds it counts. Without one the label stays as it is.
class Greeting : public Component {
 public:
  struct GreetingData {
    std::string GreetingText;
    int Start = 0, End = 0;  // from this hour until before that one; 22 to 5 goes over midnight, 0 to 0 is all day

    bool Holds(int hour) const { return Start < End ? hour >= Start && hour < End : hour >= Start || hour < End; }
    static void Describe(Type<GreetingData>& type);
  };

  std::vector<GreetingData> Greetings;
  Ref<engine::Text> GreetingLabel;

  static void Describe(Type<Greeting>& type);

 protected:
  void OnCreate() override;
};
