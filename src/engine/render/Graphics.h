#pragma once
#include <filesystem>
#include <memory>

#include "engine/render/textures/RenderTexture.h"

namespace engine {

class Material;
class RenderDevice;

// Drawing as a whole. Without a device nothing is drawn, frames cost nothing, and what is read back is black; none of
// that is an error. An application that is not headless opens a window with a device when it starts.
namespace Graphics {

RenderDevice* Device();
// Lasts until the application shuts down.
void SetDevice(std::unique_ptr<RenderDevice> device);
// Makes a device that needs no display, unless there is one already. False, with an error, when the machine has none.
bool DrawOffScreen();
// While this is off, frames draw nothing and the screen keeps its last picture. It is on at first.
void SetDrawing(bool on);
bool Supports(TargetFormat format);

// 0 to 3. From 2 on, edges are smoothed unless the processor draws; each level lets bloom reach further.
inline constexpr int HighestQuality = 3;
int QualityLevel();
void SetQualityLevel(int level);
// 0.25 to 1, and 1 at first. Cameras that wipe the screen draw their picture smaller by this factor and stretch it,
// unless edges are being smoothed. Overlay canvases and stacked cameras stay sharp.
float SceneScale();
void SetSceneScale(float scale);

// What stands for the screen where a target is asked for. It has the screen's size.
RenderTexture& Screen();

// Draws `source` over all of `target` (none: the screen): as it is, or as the "_MainTex" of a material's pass. The two
// may be the same texture.
void Blit(Ref<Texture> source, Ref<RenderTexture> target, Ref<Material> material = nullptr, int pass = 0);
// Leaves the depth as it is.
void ClearColor(Ref<RenderTexture> target, Color color);

// The last frame that was drawn, which after `co_await EndOfFrame()` is this one; opaque. `area` is in pixels from the
// bottom left corner.
Picture GrabScreen();
Picture GrabScreen(Rect area);
// Writes the last frame as a PNG file; with a `scale` above 1, the scene drawn anew that many times as large. Throws
// FileError.
void SaveScreenshot(const std::filesystem::path& file, int scale = 1);

}  // namespace Graphics
}  // namespace engine
