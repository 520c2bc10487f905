/*
 * Makes the navigation types known to the engine, has .nav files loaded as NavMesh, and enters the
 * moving of all agents in the frame's navigation step.
 */
#include "engine/Engine.h"
#include "engine/data/Files.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavSurface.h"
#include "engine/scene/Frame.h"

namespace engine {

void RegisterNavigation() {
  Types::Add<NavMesh, NavSurface, NavLink, NavArea, NavPart, NavAgent>();
  Assets::AddLoader({.Type = IdOf<NavMesh>(),
                     .Folder = "data/navigation",
                     .Endings = {".nav"},
                     .Make = [](const std::string&, const std::filesystem::path& file) -> Referable* {
                       // Read throws on content that isn't a mesh, and nothing here catches it.
                       return NavMesh::Read(ReadFile(file));
                     },
                     .Prefix = ""});
  Frame::At(Step::Navigation, &NavAgent::MoveAll);
}

}  // namespace engine
