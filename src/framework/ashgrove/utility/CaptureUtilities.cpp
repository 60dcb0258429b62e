/*
 * Renders a camera into a temporary texture and hands the pixels on as a texture, as PNG bytes or
 * as a file. The camera overloads all go through Shoot, while the screenshot of the whole screen
 * is left to Graphics. Both ways of saving resolve their path with UserFile first or as part of
 * the write.
 */
#include "framework/ashgrove/utility/CaptureUtilities.h"

#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ashgrove::Utility::CaptureUtilities {
namespace {

// The default sizes are evaluated at each call, so they follow the current screen settings.
Picture Shoot(Camera& camera, int width = Application::Settings().ScreenWidth,
              int height = Application::Settings().ScreenHeight) {
  const Ref<RenderTexture> target = RenderTexture::Create(width, height);
  camera.Target = target;
  camera.Render();
  camera.Target = nullptr;
  // The pixels must be read before the target is destroyed; the picture is what outlives it.
  Picture picture = target->Read();
  target->Destroy();
  return picture;
}

std::filesystem::path UserFile(const std::string& path) {
  const std::filesystem::path folder = Application::Settings().PersistentDataPath.lexically_normal();
  // An absolute path replaces the folder in this join, and normalizing resolves the dots:
  // "a/../b.png" becomes "b.png" in the folder.
  const std::filesystem::path file = (folder / path).lexically_normal();
  // Seen from the folder, "../b.png" still starts with "..", and so is refused.
  if (!Files::StaysInside(file.lexically_relative(folder).generic_string()))
    throw FileError("A capture cannot be saved outside the user's folder: " + path);
  return file;
}

}  // namespace

Ref<Texture> CaptureScreen(Ref<Camera> camera) { return Texture::Create(Shoot(*camera)); }

Ref<Texture> CaptureScreen(Ref<Camera> camera, int width, int height) {
  return Texture::Create(Shoot(*camera, width, height));
}

std::string CaptureScreenBytes(Ref<Camera> camera) { return Shoot(*camera).EncodePng(); }

void CaptureScreenAndSave(const std::string& path, Ref<Camera> camera) {
  Files::Write(UserFile(path), CaptureScreenBytes(camera));
}

void CaptureScreenAndSave(const std::string& path, int superSize) {
  Graphics::SaveScreenshot(UserFile(path), superSize);
}

DESCRIBE_NAMESPACE(Ashgrove::Utility::CaptureUtilities) {
  type.Method<Overload<Ref<Texture>(Ref<Camera>)>(&CaptureScreen)>("CaptureScreen")
      .Method<Overload<Ref<Texture>(Ref<Camera>, int, int)>(&CaptureScreen)>("CaptureScreen")
      .Methods<&CaptureScreenBytes>()
      .Method<Overload<void(const std::string&, Ref<Camera>)>(&CaptureScreenAndSave)>("CaptureScreenAndSave")
      .Method<Overload<void(const std::string&, int)>(&CaptureScreenAndSave)>("CaptureScreenAndSave");
}

}  // namespace Ashgrove::Utility::CaptureUtilities
