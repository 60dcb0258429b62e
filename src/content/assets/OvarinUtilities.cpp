/*
 * Builds full paths from a kind of base folder, cuts resource paths out of asset paths, and maps
 * platform names to OvarinPlatform values. The folders and the platform name come from the
 * application's settings, which are read anew at each call.
 */
#include "content/assets/OvarinUtilities.h"

#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ovarin {

std::string PathUtilities::GetFullPath(BasePathType location, const std::string& relativePath) {
  const ApplicationSettings& application = Application::Settings();
  switch (location) {
    case BasePathType::AbsolutePath:
      return relativePath;
    case BasePathType::ProjectDataPath:
      return application.DataPath / relativePath;
    case BasePathType::ProjectRootPath:
      // The project root is the folder above the data folder: "/game/Assets" with "Packages" gives
      // "/game/Packages".
      return application.DataPath.parent_path() / relativePath;
    case BasePathType::StreamingAssetsPath:
      return application.StreamingAssetsPath / relativePath;
    case BasePathType::PersistentDataPath:
      return application.PersistentDataPath / relativePath;
  }
  throw std::out_of_range("location");
}

std::string PathUtilities::ToResourcePath(const std::string& path) {
  const std::vector<std::string> segments = Text::Split(path, "/");
  // Segments are put in upper case for the comparison, so "Resources" and "resources" both match.
  // The first match counts: "A/Resources/B/Resources/c.png" gives "B/Resources/c". The split knows
  // only '/', so the path must already use it.
  const auto folder = std::ranges::find(segments, OvarinConstants::RESOURCE_DIR_NAME, Text::ToUpper);
  if (folder == segments.end()) throw std::out_of_range(path + " is in no folder of resources");
  return ReplacePathSeparator(std::filesystem::path(Text::Join({folder + 1, segments.end()}, "/")).replace_extension());
}

OvarinPlatform PlatformUtilities::ToOvarinPlatform(std::string_view platform) {
  using enum OvarinPlatform;
  if (platform == "OSXEditor" || platform == "WindowsEditor" || platform == "LinuxEditor") return Editor;
  for (const OvarinPlatform target : {OSX, Windows, IOS, Android, Linux, WebGL, WSAPlayer, PS4, XboxOne, TvOS, Switch,
                                      Lumin, Stadia, CloudRendering, GameCoreXboxOne}) {
    // The name has to equal the text of the enumerator exactly, case included; otherwise the
    // result is NoTarget.
    if (ToString(target) == platform) return target;
  }
  return NoTarget;
}

bool PlatformUtilities::IsCapableWith(std::string_view platform, OvarinPlatform target) {
  // An unknown name maps to NoTarget too, so without the first test it would pass as capable with
  // NoTarget.
  return target != OvarinPlatform::NoTarget && target == ToOvarinPlatform(platform);
}

OvarinPlatform PlatformUtilities::Current() { return ToOvarinPlatform(Application::Settings().Platform); }

}  // namespace Ovarin
