#include "engine/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Graphics.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Loaders.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEffect.h"
#include "engine/render/Pipeline.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/VirtualCamera.h"
#include "engine/scene/Frame.h"

namespace engine {

void RegisterRender() {
  Types::Add<Texture, RenderTexture, Shader, Material, Mesh, RendererFeature, GraphicsSettings>();
  Types::Add<Camera, Light, Environment, Renderer, MeshRenderer, SkinnedMeshRenderer, LineRenderer, ParticleEffect>();
  Types::Add<VirtualCameraBase, VirtualCamera, CameraBrain, ImpulseSource>();
  Assets::AddLoader({.Type = IdOf<Texture>(),
                     .Folder = "textures",
                     .Endings = {".png", ".jpg"},
                     .Make = &Loaders::MakeTexture,
                     .Prefix = ""});
  Assets::AddLoader(
      {.Type = IdOf<Shader>(), .Folder = "shaders", .Endings = {".glsl"}, .Make = &Loaders::MakeShader, .Prefix = ""});
  Assets::AddLoader(
      {.Type = IdOf<Mesh>(), .Folder = "models", .Endings = {".glb"}, .Make = &Loaders::MakeMesh, .Prefix = ""});
  Assets::AddLoader({.Type = IdOf<Object>(),
                     .Folder = "models",
                     .Endings = {".glb"},
                     .Make = &Loaders::MakeModel,
                     .Prefix = "models/",
                     .Prepare = &Loaders::PrepareModel});
  Frame::At(Step::Draw, &Pipeline::Draw);
}

}  // namespace engine
