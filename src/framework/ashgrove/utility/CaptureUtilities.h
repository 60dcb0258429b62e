#pragma once
#include "engine/base/Ref.h"

namespace engine {
class Camera;
class Texture;
}  // namespace engine

namespace Ashgrove::Utility::CaptureUtilities {

// What the camera sees now, as a texture that the caller destroys. Afterwards the camera draws to the screen.
engine::Ref<engine::Texture> CaptureScreen(engine::Ref<engine::Camera> camera);
engine::Ref<engine::Texture> CaptureScreen(engine::Ref<engine::Camera> camera, int width, int height);
// The same as a PNG.
std::string CaptureScreenBytes(engine::Ref<engine::Camera> camera);

// Write a PNG of one camera's view, or of the whole screen `superSize` times as large. The file lies in the user's
// folder, where a relative path begins; any other place throws FileError.
void CaptureScreenAndSave(const std::string& path, engine::Ref<engine::Camera> camera);
void CaptureScreenAndSave(const std::string& path, int superSize);

}  // namespace Ashgrove::Utility::CaptureUtilities
