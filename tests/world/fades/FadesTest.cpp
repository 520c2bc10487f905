/*
 * Opens a scene of renderers under several fade controllers and checks that the loaded material
 * they share keeps no value of theirs. Depending on the controller, a fade goes into a copy of the
 * material or into the renderer's own property block. The checks run in order on one scene: first
 * the state after opening, then after the camera fade is switched off, then after the group is
 * destroyed.
 */
#include <gtest/gtest.h>

#include "engine/render/renderers/Renderer.h"
#include "world/fades/CameraOcclusionFadeController.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

TEST(Fades, NoneOfThemChangesASharedMaterial) {
  // The returned text ends with a comma, so another object must follow it; the extra components
  // must begin with one.
  auto thing = [](const char* name, const char* material, const char* more = "") {
    return format(R"({{ "name": "{}", "components": [ {{ "type": "MeshRenderer", "Materials": [{}] }} {} ] }},)", name,
                  material, more);
  };
  const char *lit = R"("materials/fx/debris")", *burnt = R"("materials/fx/burnt")";
  Scenes::Open(R"({ "objects": [ )" + thing("Own", lit, R"(, { "type": "GroundFadeController", "Height": -1 })") +
               thing("Bare", "", R"(, { "type": "GroundFadeController" })") +
               thing("Block", lit, R"(, { "type": "GPUIFadeController", "Height": -2 })") + thing("A", lit) +
               thing("B", lit) + thing("C", burnt) + thing("Gun", lit) + thing("Smoke", R"("materials/fx/smoke")") + R"(
    { "components": [ { "type": "CameraOcclusionFadeController", "_renderers": ["/Gun", "/Smoke"] } ] },
    { "name": "Group", "components": [ { "type": "GroundFadeGroupController", "Height": -3, "Renderers": ["/A", "/B", "/C"] } ] } ] })");
  auto of = [](const char* name) { return Scenes::FindObject(name)->Get<Renderer>()->SharedMaterial(); };
  Material* shared = Assets::Load<Material>("materials/fx/debris");
  EXPECT_TRUE(shared->Values.Empty());
  EXPECT_EQ(of("Own")->GetFloat("_FadeHeight"), -1);
  EXPECT_EQ(of("Block"), shared);
  // Here the material stays the shared one and the height lives in the renderer's block.
  EXPECT_EQ(Scenes::FindObject("Block")->Get<Renderer>()->Block().GetFloat("_FadeHeight"), -2);
  // A and B began with the same material and share one copy; C began with another and has its own.
  EXPECT_TRUE(of("A") == of("B") && of("A") != of("C") && of("C")->GetFloat("_FadeHeight") == -3);

  EXPECT_EQ(of("Gun")->GetFloat("_ClipingWeight"), 1);
  Scenes::FindFirst<CameraOcclusionFadeController>()->DeactivateFade();
  EXPECT_EQ(of("Gun")->GetFloat("_ClipingWeight"), 0);
  // Smoke's material lacks the property and must not be given it.
  EXPECT_FALSE(of("Smoke")->HasProperty("_ClipingWeight"));

  Object::DestroyNow(Scenes::FindObject("Group"));
  // Destroying the group puts the original material back.
  EXPECT_EQ(of("A"), shared);
}

}  // namespace
