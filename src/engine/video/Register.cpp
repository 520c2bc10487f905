/*
 * Makes clips and players known, and has .ivf files under "videos" loaded by VideoClip::Make.
 */
#include "engine/Engine.h"
#include "engine/video/VideoPlayer.h"

namespace engine {

void RegisterVideo() {
  Types::Add<VideoClip, VideoPlayer>();
  Assets::AddLoader(
      {.Type = IdOf<VideoClip>(), .Folder = "videos", .Endings = {".ivf"}, .Make = &VideoClip::Make, .Prefix = ""});
}

}  // namespace engine
