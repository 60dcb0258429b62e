#pragma once
#include <filesystem>
#include <string>
#include <vector>

// Makes the bundle folder of a content folder:
//
//   FOLDER.bundle     for each folder below Assets/_Assets_HotFix, the files directly in it
//   Packages          which bundles refer to which
//   manifest.ovarin   the bundled assets, the built-in resources and the scenes
//   list.json         all of the above with their hashes, as the asset server gives it out
namespace BundlePacker {

// Writes only the files that would change, and gives their names. Removes bundles whose folders are gone.
std::vector<std::string> Pack(const std::filesystem::path& content, const std::filesystem::path& output);

}  // namespace BundlePacker
