#pragma once
#include <filesystem>
#include <vector>

#include "engine/render/textures/Picture.h"

// The pictures of a flight: each in a file of its own, and small ones of them side by side on one sheet.
class Film {
 public:
  // Makes a folder for them in the given one, named by the time.
  explicit Film(const std::filesystem::path& parent);

  // Keeps the last frame that was drawn. Throws FileError.
  void TakePicture();
  int Count() const { return static_cast<int>(small_.size()); }
  // Of a long film it has every second or third picture, and always the last. Throws FileError.
  std::filesystem::path WriteSheet() const;

 private:
  std::filesystem::path folder_;
  std::vector<engine::Picture> small_;
};
