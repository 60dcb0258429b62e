#pragma once
#include <memory>
#include <unordered_map>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioOutput.h"
#include "engine/base/async/Task.h"

namespace engine {

// Sound through OpenAL. There is one at a time.
class OpenAlOutput final : public AudioOutput {
 public:
  // The machine's default device. One that is not there, or goes later, is used as soon as it comes, but a sound server
  // only if it was there at the start. There is a warning for each time of silence.
  static std::unique_ptr<OpenAlOutput> Open();
  // A device that plays only into Record.
  static std::unique_ptr<OpenAlOutput> OpenRecorder();
  ~OpenAlOutput() override;

  void Present(std::span<const Sound> sounds) override;
  // A recorder's next seconds, in stereo.
  Samples Record(float seconds);

 private:
  struct Device;
  using Opener = std::unique_ptr<Device> (*)();
  struct Channel {
    uint32_t Source = 0;  // 0 when the device had none left: the sound stays unheard
    Sound Playing;
  };
  struct Buffer {
    Task<std::shared_ptr<const Samples>> Decoding;
    uint32_t Id = 0;
  };

  explicit OpenAlOutput(Opener open);
  void LetGo();
  void FindDeviceAgain();
  // None while the clip's samples are still being made.
  std::optional<uint32_t> BufferOf(const Ref<AudioClip>& clip);
  static uint32_t Start(const Sound& sound, uint32_t buffer);
  void Tidy(std::span<const Sound> sounds);

  const Opener open_;
  std::unique_ptr<Device> device_;
  float nextLook_ = 0;
  std::unordered_map<int64_t, Channel> channels_;
  std::unordered_map<Ref<AudioClip>, Buffer> buffers_;
};

}  // namespace engine
