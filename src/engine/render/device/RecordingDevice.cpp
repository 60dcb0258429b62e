/*
 * Notes passes and draw calls in lists instead of drawing them. Begin opens a pass and Draw adds
 * to the latest one, so Begin must come first. Ending a frame moves the passes to LastFrame, which
 * Calls joins into one list.
 */
#include "engine/render/device/RecordingDevice.h"

#include "engine/render/Graphics.h"
#include "engine/render/materials/Material.h"

namespace engine {

RecordingDevice& RecordingDevice::Install() {
  Graphics::SetDevice(std::make_unique<RecordingDevice>());
  return static_cast<RecordingDevice&>(*Graphics::Device());
}

std::vector<RecordingDevice::Call> RecordingDevice::Calls() const {
  std::vector<Call> calls;
  for (const Pass& pass : LastFrame) calls.insert(calls.end(), pass.Calls.begin(), pass.Calls.end());
  return calls;
}

void RecordingDevice::Begin(const RenderPass& pass) {
  Passes.push_back({pass.Target, pass.SecondTarget, pass.DepthTarget, pass.ClearColor, pass.ClearDepth});
}

void RecordingDevice::Draw(const DrawCall& call) {
  // The call's first texture takes precedence over the material's own.
  const Texture* texture = call.Textures[0] ? call.Textures[0] : call.Material->MainTexture().Get();
  // Three indices make a triangle, so 36 of them are noted as 12.
  Passes.back().Calls.push_back(
      {call.Material, call.Shader, call.Pass, texture, call.Instances.size(), call.IndexCount / 3});
}

}  // namespace engine
