/*
 * Makes the render module known to the engine: its types, the loaders that turn files into
 * textures, shaders, meshes and models, and the work it does in the Draw step of a frame. Nothing
 * is loaded or drawn here; it only hands over ids and function pointers that are called later.
 */
#include "engine/Engine.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "engine/render/lighting/Environment.h"
#include "engine/render/pipeline/Pipeline.h"
#include "engine/render/pipeline/Preloader.h"
#include "engine/render/renderers/LineRenderer.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/render/resources/Loaders.h"
#include "engine/scene/Frame.h"

namespace engine {

void RegisterRender() {
  Types::Add<Texture, RenderTexture, Shader, Material, Mesh, RendererFeature, GraphicsSettings>();
  Types::Add<Camera, Light, Environment, Renderer, MeshRenderer, SkinnedMeshRenderer, LineRenderer, ParticleEffect>();
  Types::Add<VirtualCameraBase, VirtualCamera, CameraBrain, ImpulseSource, Preloader>();
  Assets::AddLoader({.Type = IdOf<Texture>(),
                     .Folder = "textures",
                     .Endings = {".png", ".jpg"},
                     .Make = &Loaders::MakeTexture,
                     .Prefix = ""});
  Assets::AddLoader(
      {.Type = IdOf<Shader>(), .Folder = "shaders", .Endings = {".glsl"}, .Make = &Loaders::MakeShader, .Prefix = ""});
  Assets::AddLoader(
      {.Type = IdOf<Mesh>(), .Folder = "models", .Endings = {".glb"}, .Make = &Loaders::MakeMesh, .Prefix = ""});
  // The same .glb files in models already serve as meshes. This entry makes whole objects of them,
  // and differs in its Type, its Prefix and the extra Prepare function.
  Assets::AddLoader({.Type = IdOf<Object>(),
                     .Folder = "models",
                     .Endings = {".glb"},
                     .Make = &Loaders::MakeModel,
                     .Prefix = "models/",
                     .Prepare = &Loaders::PrepareModel});
  // All three hang on the same step and differ in their order number: -2000, the default of
  // Frame::At, and 3000. Work added to this step needs a number chosen against these.
  Frame::At(Step::Draw, &Preloader::ReadPictures, -2000);
  Frame::At(Step::Draw, &Pipeline::Draw);
  Frame::At(Step::Draw, &Preloader::Rehearse, 3000);
}

}  // namespace engine
