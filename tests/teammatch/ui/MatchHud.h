/*
 * Opens a match with the HUD in its scene and gives tests short ways to find, read and tap the
 * HUD's parts. A test calls Open before the other helpers, because it creates the /MatchHud object
 * they search and fills Orders, which WaitFor reads.
 */
#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "teammatch/ui/PVPPlayerUI.h"
#include "tests/teammatch/Match.h"

// What the player sees of a match, on the HUD as it ships.
struct MatchHud : MatchTest {
  using State = PVPPlayerUI::ControlState;

  void Open(std::string_view set = "", std::string_view more = R"({ "name": "More" })") {
    MatchTest::Open(set, format(R"({{ "name": "MatchHud", "template": "match/hud/canvas",
                                      "set": {{ "Safe/Flag:PVPFlagCaptureUI": {{ "_manager": "/Level" }} }} }},
      {{ "name": "Frag", "active": false, "components": [ {{ "type": "PVPGrenadeTracker", "OwnerManager": "/Level" }} ] }}, {})",
                                more));
    Orders = At<PVPPlayerUI>("/MatchHud/Safe/Orders");
    // Stray shots can't kill the player in the middle of a test. One that needs him hurt turns the
    // damage on again.
    Health->DamageInShelter = Health->DamageOutOfShelter = false;
  }
  static std::string FlagAt(std::string_view place) {
    return format(R"({{ "name": "Flag", "at": {}, "components": [
                        {{ "type": "BoxCollider", "Size": [3, 4, 3] }}, {{ "type": "Rigidbody" }},
                        {{ "type": "PVPFlagCaptureZone", "Manager": "/Level", "Flag": "Cloth" }} ],
                        "objects": [ {{ "name": "Cloth" }} ] }})",
                  place);
  }
  // A wrong path ends the test with that path in the message, where a null pointer would crash the
  // whole run.
  static Object* In(std::string_view path) {
    Object* object = Scenes::FindObject("/MatchHud")->Find(path);
    if (!object) throw std::runtime_error("no " + std::string(path));
    return object;
  }
  static std::string TextOf(std::string_view path) { return In(path)->Get<Text>()->Value; }
  static bool Tappable(std::string_view path) { return Ui::CenterOf(In(path)).Tappable; }
  static void TapOn(std::string_view order) {
    engine::Input::Press(1, Ui::CenterOf(In(order)).Pixel);
    Frame::Run();
    engine::Input::Release(1);
    Frame::Run();
  }
  void WaitFor(State state) {
    Wait([&] { return Orders->CurrentState() == state; });
  }

  Ref<PVPPlayerUI> Orders;
};
