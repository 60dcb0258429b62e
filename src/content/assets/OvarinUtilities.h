#pragma once
#include <algorithm>
#include <string>

#include "engine/base/types/Described.h"

namespace Ovarin {

DESCRIBED_ENUM(BasePathType, AbsolutePath = 0, ProjectDataPath = 10, ProjectRootPath = 11, StreamingAssetsPath = 20,
               PersistentDataPath = 30);

DESCRIBED_ENUM(OvarinPlatform, NoTarget = -2, Editor = 0, OSX = 2, IOS = 9, Android = 13, Windows = 19, WebGL = 20,
               WSAPlayer = 21, Linux = 24, PS4 = 31, XboxOne = 33, TvOS = 37, Switch = 38, Lumin = 39, Stadia = 40,
               CloudRendering = 41, GameCoreXboxSeries = 42, GameCoreXboxOne = 43, PS5 = 44);

namespace OvarinConstants {

inline constexpr std::string_view EDITOR_DIR_NAME = "EDITOR";
inline constexpr std::string_view PACKAGE_DIR_NAME = "PACKAGES";
inline constexpr std::string_view RESOURCE_DIR_NAME = "RESOURCES";
inline constexpr std::string_view STREAMING_ASSETS_DIR_NAME = "ASSETS/STREAMINGASSETS";
inline constexpr std::string_view RUNTIME_PROFILE_PATH = "Assets/Src/Ovarin/Resources/Ovarin/RuntimeProfile.asset";
inline constexpr std::string_view PIPELINE_PROFILE_PATH = "Assets/Src/Ovarin/Resources/Ovarin/PipelineProfile.asset";
inline constexpr std::string_view RUNTIME_PROFILE_RESOURCE_PATH = "Ovarin/RuntimeProfile";
inline constexpr std::string_view PIPELINE_PROFILE_RESOURCE_PATH = "Ovarin/PipelineProfile";

}  // namespace OvarinConstants

namespace PathUtilities {

inline constexpr char WIN_PATH_SEPARATOR = '\\';
inline constexpr char UNIX_PATH_SEPARATOR = '/';

inline std::string ReplacePathSeparator(std::string path) {
  std::ranges::replace(path, WIN_PATH_SEPARATOR, UNIX_PATH_SEPARATOR);
  return path;
}
// Throws std::out_of_range for a number that is no kind of base folder.
std::string GetFullPath(BasePathType location, const std::string& relativePath);
// "Assets/Art/Resources/UI/icon.png" gives "UI/icon". Throws std::out_of_range without such a folder.
std::string ToResourcePath(const std::string& path);

}  // namespace PathUtilities

// `platform` is a name as in ApplicationSettings::Platform.
namespace PlatformUtilities {

OvarinPlatform ToOvarinPlatform(std::string_view platform);
bool IsCapableWith(std::string_view platform, OvarinPlatform target);
// The one that the program runs as.
OvarinPlatform Current();

}  // namespace PlatformUtilities
}  // namespace Ovarin
