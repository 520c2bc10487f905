/*
 * Checks what a renderer is drawn with: values looked up in materials and property blocks, shaders
 * parsed from text, and the order of the passes. Nothing is drawn here; the tests read the objects
 * back directly. Two rules run through them: changing one renderer must not show on another that
 * shares its material, and a mistake in a shader's text must be reported rather than passed over.
 */
#include "engine/render/pipeline/RenderPass.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "tests/World.h"

#include <gtest/gtest.h>

namespace {

const PropertyId BaseColor = "_BaseColor", Roughness = "_Roughness";

// The fallback of 7 is far from both other values, so it would show if it were taken too early. It
// counts just for names that the shader doesn't declare, as with _ZenithColor here.
TEST(Material, OwnValueThenShadersDefaultThenFallback) {
  auto material = Material::Create(Shader::Find("lit"));
  EXPECT_FLOAT_EQ(material->GetFloat(Roughness, 7), 0.9f);
  material->Set(Roughness, 0.25f);
  EXPECT_FLOAT_EQ(material->GetFloat(Roughness, 7), 0.25f);
  EXPECT_TRUE(material->HasProperty("_ClipingWeight"));
  EXPECT_FALSE(material->HasProperty("_ZenithColor"));
  EXPECT_EQ(material->GetColor("_ZenithColor", Color::Black), Color::Black);
}

TEST(Renderer, OwnMaterialIsACopyThatStays) {
  Scenes::Open("{}");
  auto shared = Material::Create(Shader::Find("lit"));
  auto *one = Object::Create("One")->Add<MeshRenderer>(), *two = Object::Create("Two")->Add<MeshRenderer>();
  one->Materials = two->Materials = {shared.get()};

  shared->Set(Roughness, 0.5f);
  EXPECT_FLOAT_EQ(two->SharedMaterial()->GetFloat(Roughness), 0.5f);
  // The first call puts a copy in the renderer's own list, so SharedMaterial gives the copy from
  // then on. Later calls return the same one; a new copy each time would lose the values set
  // before.
  Material* own = one->OwnMaterial();
  own->Set(Roughness, 0.1f);
  EXPECT_NE(own, shared.get());
  EXPECT_EQ(one->OwnMaterial(), own);
  EXPECT_EQ(one->SharedMaterial(), own);
  EXPECT_FLOAT_EQ(two->SharedMaterial()->GetFloat(Roughness), 0.5f);

  // Setting a shared material drops the copy, and the next OwnMaterial has to make a new one
  // instead of handing out the shared one.
  one->SetSharedMaterial(shared.get());
  EXPECT_EQ(one->SharedMaterial(), shared.get());
  EXPECT_NE(one->OwnMaterial(), shared.get());
  EXPECT_FALSE(two->OwnMaterial(3) == two->OwnMaterial(0) && two->Materials.size() > 1);
}

TEST(Renderer, BlocksAreReadChangedAndSetBack) {
  Scenes::Open("{}");
  auto* renderer = Object::Create("One")->Add<MeshRenderer>();
  EXPECT_TRUE(renderer->Block().Empty());
  // This is a copy: changes to it reach the renderer through SetBlock and not before. The blocks
  // of single parts and the one without a number are kept apart.
  PropertyBlock block = renderer->Block(1);
  block.Set(BaseColor, Color{1, 0, 0, 1});
  EXPECT_TRUE(renderer->Block(1).Empty());
  renderer->SetBlock(block, 1);
  EXPECT_EQ(renderer->Block(1).GetColor(BaseColor), (Color{1, 0, 0, 1}));
  EXPECT_TRUE(renderer->Block(0).Empty());
  EXPECT_TRUE(renderer->Block().Empty());

  PropertyBlock other;  // set in another order: still equal, so that both are drawn at once
  other.Set(Roughness, 1.f);
  other.Set(BaseColor, Color{1, 0, 0, 1});
  // One value against two: equal values aren't enough, the sets of names must match as well.
  EXPECT_FALSE(other == block);
  block.Set(Roughness, 1.f);
  EXPECT_TRUE(other == block);
}

TEST(Shader, MistakesNameTheirLine) {
  struct {
    const char *Text, *Message;
  } cases[] = {
      {"#pass lit blend=alhpa\n#vertex\n#fragment", "line 1"},
      {"\n#vertex", "line 2"},
      {"#property number _X = 1\n#pass a\n", "line 1"},
      {"void main() {}", "no #pass"},
  };
  // The try is the loop's whole body, so a case that throws doesn't keep the next from being run.
  // Getting past Parse is itself the failure.
  for (const auto& each : cases) try {
      Shader().Parse(each.Text, "content/shaders");
      ADD_FAILURE() << each.Text;
    } catch (const std::exception& error) {
      EXPECT_NE(std::string(error.what()).find(each.Message), std::string::npos) << error.what();
    }
}

TEST(Shader, PassesHaveTheirOwnStateAndText) {
  Shader shader;
  shader.Parse(
      "#property color _Glow = 1 0.5 0 1\n// both\n#pass one\n#vertex\nfirst\n#fragment\n#pass two blend=add depth=off "
      "cull=front color=off\n#fragment\nlast\n",
      "");
  ASSERT_EQ(shader.Passes().size(), 2u);
  const Shader::Pass &one = shader.Passes()[0], &two = shader.Passes()[1];
  EXPECT_EQ(one.Blend, Shader::Blend::Off);
  EXPECT_EQ(two.Blend, Shader::Blend::Add);
  EXPECT_EQ(two.Depth, Shader::Depth::Off);
  EXPECT_EQ(two.Cull, Shader::Cull::Front);
  EXPECT_FALSE(two.Color);
  // A property becomes a define for its slot, and each stage's text needs it. The second pass has
  // no #vertex, so its vertex text isn't asked for.
  for (const std::string* text : {&one.Vertex, &one.Fragment, &two.Fragment})
    EXPECT_NE(text->find("#define _Glow uValues[0]"), std::string::npos);
  EXPECT_NE(one.Vertex.find("first"), std::string::npos);
  EXPECT_EQ(one.Fragment.find("first"), std::string::npos);
  EXPECT_EQ(two.Fragment.find("first"), std::string::npos);
}

// rays and sky both have 450 and must stay in the order they were added, so the sort has to be
// stable. The queue holds bare pointers, and the passes must outlive it.
TEST(PassQueue, RunsByPlaceThenByTheOrderOfQueueing) {
  struct Nothing : RenderPass {
    explicit Nothing(int place) { Place = place; }
    const char* Name() const override { return "Nothing"; }
    void Execute(PassContext&) override {}
  } rays(450), grey(600), sky(450), late(500);
  PassQueue queue;
  for (RenderPass* pass : {&rays, &grey, &sky, &late}) queue.Add(pass);
  EXPECT_EQ(queue.Passes(), (std::vector<RenderPass*>{&rays, &sky, &late, &grey}));
}

}  // namespace
