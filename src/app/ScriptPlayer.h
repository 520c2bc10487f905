#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Routine.h"

// Plays the program by a script, as a hand would: what is covered can't be tapped. One command a line; # and a blank
// begin a comment.
//
//   until /Menu/Play visible              waits for it, at most 30 seconds, or `in 60`
//   tap /Menu/Play                        a canvas element, a thing in the world, or a point: 270 480, 50% 90%
//   tap /Menu/Play in 2                   waits until it can be tapped
//   scroll /Shop/List/Ox                  drags the list that holds it until it can be tapped
//   answer /Popups/*No /Popups/*Ok in 2   taps whichever of them comes, until none has for so long
//   hold /Hud/Fire 1.5                    seconds
//   drag /Hud/Stick by 0 10% in 0.3       or `to WHERE`
//   finger 2 press 80% 20%                several at once: press, move (to, by, in) and release; else it is finger 1
//   key Escape                            0.1 seconds, or as many as follow
//   fight                                 plays the level to its result (Hand.h); also `clumsy`, `lazy`, `reckless`
//   fight declining                       the same, but says no to every offer
//   fight stubborn                        plays a lost level again, three times in all
//   fumble 60                             touches at random for so many seconds (Fumbler.h)
//   wait 2
//   expect /Hud/Ammo text "30"            ends the script with an error unless it holds
//   expect /Guard:SimpleBot.Health 80     any field that content can set
//   picture build/gate.png
//   inspect                               ends it with an error unless all is fit for thumb and eye (ui/Inspection.h)
//   notch 5%                              from now on so much of the screen's top, and half that of its foot, is unsafe
//   do steps/buy.txt Ox 2                 plays that script, found from this one's folder, with Ox for $1 and 2 for $2
//   /Soldier:Humanoid.GoTo /Places/Lane   everything else is a line for the console (see DebugConsole.h)
//
// Points and ways count from the lower left.
// `until` and `expect` know THING visible, hidden, tappable and text "...", THING:Component.Field VALUE and scene NAME.
// The first scene is there before the loading screen has faded from it: `until /Loading/Bar hidden` waits for that.
class ScriptPlayer {
 public:
  explicit ScriptPlayer(const std::filesystem::path& file);  // throws a text when there is no such file
  ScriptPlayer(std::string name, std::string_view text);

  bool RefusesConsole = false;  // a line for it ends the script with an error

  void Start();  // the lines are played at the ends of frames; the player must outlive them
  bool Done() const { return _done; }
  const std::string& Error() const { return _error; }  // with file and line; empty when all went well

 private:
  class Words;
  class Condition;
  struct Command;

  engine::Routine Play();
  engine::Routine PlayLines(std::string name, std::string text);  // what it throws begins with name and line
  engine::Routine Do(Words& words);
  engine::Routine Tap(Words& words);
  engine::Routine Scroll(Words& words);
  engine::Routine Answer(Words& words);
  engine::Routine Hold(Words& words);
  engine::Routine Drag(Words& words);
  engine::Routine Press(Words& words);
  engine::Routine Move(Words& words);
  engine::Routine Release(Words& words);
  engine::Routine Key(Words& words);
  engine::Routine Fight(Words& words);
  engine::Routine Fumble(Words& words);
  engine::Routine Wait(Words& words);
  engine::Routine Until(Words& words);
  engine::Routine Expect(Words& words);
  engine::Routine Picture(Words& words);
  engine::Routine Inspect(Words& words);
  engine::Routine Notch(Words& words);
  engine::Routine Pass(float seconds);
  engine::Routine TapAt(engine::Vec2 point, float seconds);
  engine::Routine Slide(engine::Vec2 to, float seconds);
  void Put(engine::Vec2 point);

  std::string _name, _text;
  std::vector<std::string> _playing;  // the names of the scripts that have begun and not ended
  int _finger = 1;
  std::map<int, engine::Vec2> _fingers;  // where those that are down are
  std::string _error;
  bool _done = false;
};
