#pragma once
#include "engine/render/device/RenderDevice.h"

namespace engine {

class Camera;

// Turns the scene into the device's passes. Without a device, all of it does nothing.
namespace Frame {

// The enabled cameras by depth, then the overlay canvases.
void Draw();
// The camera's picture with its post effects, then its stack.
void DrawCamera(Camera& camera);
// Fills the pass's viewport with one of the material's passes.
void Cover(const RenderPass& pass, const Texture* source, const Material& material, int materialPass);

}  // namespace Frame
}  // namespace engine
