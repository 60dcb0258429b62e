#pragma once
#include "engine/render/device/RenderDevice.h"

namespace engine {

// Draws nothing, and notes what it was asked for: auto& device = RecordingDevice::Install();
class RecordingDevice : public RenderDevice {
 public:
  struct Call {
    Ref<const engine::Material> Material;
    Ref<const engine::Shader> Shader;
    int Pass;
    Ref<const Texture> MainTexture;
    size_t Instances;
    size_t Triangles;  // of each instance
  };
  struct Pass {
    Ref<const RenderTexture> Target, SecondTarget, DepthTarget;
    std::optional<Color> ClearColor;
    bool ClearDepth;
    std::vector<Call> Calls;
  };

  std::vector<Pass> Passes;     // since the last frame ended
  std::vector<Pass> LastFrame;  // with what was drawn on demand before it
  bool HasPackedHdr = true;

  // Makes a new one the device, until the application shuts down.
  static RecordingDevice& Install();

  // Of the last frame, in their order.
  std::vector<Call> Calls() const;

  void Begin(const RenderPass& pass) override;
  void Draw(const DrawCall& call) override;
  void EndFrame(const RenderTexture&) override { LastFrame = std::exchange(Passes, {}); }
  Picture Read(const RenderTexture& texture) override { return Picture(texture.Width(), texture.Height()); }
  bool Supports(TargetFormat format) const override { return format != TargetFormat::PackedHdr || HasPackedHdr; }
};

}  // namespace engine
