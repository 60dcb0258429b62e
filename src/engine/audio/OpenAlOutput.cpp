#include "engine/audio/OpenAlOutput.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/base/async/Threads.h"
#include "engine/scene/loop/Time.h"

namespace engine {
namespace {

// The device runs a little behind the engine. A sound that has no more than this left may ring out.
constexpr float TailSeconds = 0.1f;
constexpr float MostGain = 10;
constexpr float LookInterval = 2;   // seconds; looking in vain takes some milliseconds
constexpr float LongestAtOnce = 8;  // a clip of more seconds is decoded in the background, and starts some frames later

// The system's sound libraries print a line for each thing that they try in vain.
ALCdevice* OpenQuietly() {
  const int console = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
  if (console >= 0) dup2(nowhere, STDERR_FILENO);
  ALCdevice* device = alcOpenDevice(nullptr);
  dup2(console, STDERR_FILENO);
  close(console);
  close(nowhere);
  return device;
}

void Adjust(ALuint source, const Sound& sound) {
  alSourcef(source, AL_GAIN, sound.Gain);
  alSourcef(source, AL_PITCH, sound.Pitch);
  alSourcei(source, AL_LOOPING, sound.Loop);
  // OpenAL's space is right-handed.
  alSource3f(source, AL_POSITION, sound.Direction.x, sound.Direction.y, -sound.Direction.z);
}

ALuint Upload(const Samples& samples) {
  ALuint buffer = 0;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, samples.Channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.Values.data(),
               static_cast<ALsizei>(std::span(samples.Values).size_bytes()), samples.Rate);
  return buffer;
}

bool IsRingingOut(ALuint source, const Sound& sound) {
  if (!source || !sound.Clip || sound.Loop || sound.Pitch == 0) return false;
  ALint state = AL_STOPPED;
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  return state == AL_PLAYING && sound.Clip->Length() - sound.Time <= TailSeconds;
}

}  // namespace

struct OpenAlOutput::Device {
  explicit Device(ALCdevice* handle) : Handle(handle) {}
  Device(const Device&) = delete;
  ~Device() {
    if (Context) {
      alcMakeContextCurrent(nullptr);
      alcDestroyContext(Context);
    }
    if (Handle) alcCloseDevice(Handle);
  }

  // None when the device cannot be used.
  static std::unique_ptr<Device> Begin(ALCdevice* handle, const ALCint* attributes) {
    auto device = std::make_unique<Device>(handle);
    if (handle) device->Context = alcCreateContext(handle, attributes);
    if (!device->Context || !alcMakeContextCurrent(device->Context)) return nullptr;
    alDistanceModel(AL_NONE);  // a sound's gain has the distance in it
    return device;
  }
  static std::unique_ptr<Device> Default() { return Begin(OpenQuietly(), nullptr); }
  static std::unique_ptr<Device> Recorder() {
    const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_SHORT_SOFT,
                             ALC_FREQUENCY,
                             Samples().Rate,
                             0};
    return Begin(alcLoopbackOpenDeviceSOFT(nullptr), format);
  }

  // It goes when it is unplugged, or the sound server ends.
  bool IsThere() const {
    ALCint connected = ALC_TRUE;
    alcGetIntegerv(Handle, ALC_CONNECTED, 1, &connected);
    return connected == ALC_TRUE;
  }

  ALCdevice* Handle;
  ALCcontext* Context = nullptr;
};

OpenAlOutput::OpenAlOutput(Opener open) : open_(open), device_(open()) {
  if (!device_) Log::Warning("There is no sound device; the game goes on in silence until there is one");
}

OpenAlOutput::~OpenAlOutput() { LetGo(); }

std::unique_ptr<OpenAlOutput> OpenAlOutput::Open() {
  return std::unique_ptr<OpenAlOutput>(new OpenAlOutput(&Device::Default));
}
std::unique_ptr<OpenAlOutput> OpenAlOutput::OpenRecorder() {
  return std::unique_ptr<OpenAlOutput>(new OpenAlOutput(&Device::Recorder));
}

void OpenAlOutput::LetGo() {
  for (const auto& [id, channel] : channels_) {
    if (channel.Source) alDeleteSources(1, &channel.Source);
  }
  for (const auto& [clip, buffer] : buffers_) alDeleteBuffers(1, &buffer.Id);
  channels_.clear();
  buffers_.clear();
  device_.reset();
}

void OpenAlOutput::FindDeviceAgain() {
  if (Time::RealNow() < nextLook_) return;
  nextLook_ = Time::RealNow() + LookInterval;
  if (device_ && device_->IsThere()) return;
  if (device_) Log::Warning("The sound device is gone; the game goes on in silence until there is one");
  LetGo();
  device_ = open_();
}

Samples OpenAlOutput::Record(float seconds) {
  Samples samples{.Channels = 2};
  const int frames = std::max(RoundHalfUp(seconds * static_cast<float>(samples.Rate)), 0);
  samples.Values.resize(static_cast<size_t>(frames) * samples.Channels);
  alcRenderSamplesSOFT(device_->Handle, samples.Values.data(), frames);
  return samples;
}

std::optional<uint32_t> OpenAlOutput::BufferOf(const Ref<AudioClip>& clip) {
  const auto [place, isNew] = buffers_.try_emplace(clip);
  Buffer& buffer = place->second;
  if (isNew && clip->Length() > LongestAtOnce) {
    buffer.Decoding = InBackground([decode = clip->GetDecoder()] { return std::make_shared<const Samples>(decode()); });
  } else if (isNew) {
    Guard([&] { buffer.Id = Upload(clip->GetDecoder()()); }, clip->Name);
  } else if (buffer.Decoding.IsDone()) {
    Guard([&] { buffer.Id = Upload(*std::exchange(buffer.Decoding, {}).Result()); }, clip->Name);
  }
  return buffer.Decoding.IsValid() ? std::nullopt : std::optional(buffer.Id);
}

uint32_t OpenAlOutput::Start(const Sound& sound, uint32_t buffer) {
  ALuint source = 0;
  alGenSources(1, &source);
  if (!source) return 0;
  alSourcei(source, AL_BUFFER, static_cast<ALint>(buffer));
  alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(source, AL_MAX_GAIN, MostGain);
  // Music that had to be made first begins with its beginning.
  alSourcef(source, AL_SEC_OFFSET, sound.Loop ? sound.StartTime : sound.Time);
  Adjust(source, sound);
  alSourcePlay(source);
  return source;
}

void OpenAlOutput::Tidy(std::span<const Sound> sounds) {
  std::erase_if(channels_, [&](const auto& entry) {
    const auto& [id, channel] = entry;
    if (std::ranges::find(sounds, id, &Sound::Id) != sounds.end()) return false;
    if (IsRingingOut(channel.Source, channel.Playing)) return false;
    if (channel.Source) alDeleteSources(1, &channel.Source);
    return true;
  });
  std::erase_if(buffers_, [](const auto& entry) {
    if (!entry.first) alDeleteBuffers(1, &entry.second.Id);
    return !entry.first;
  });
}

void OpenAlOutput::Present(std::span<const Sound> sounds) {
  FindDeviceAgain();
  if (!device_) return;
  Tidy(sounds);
  for (const Sound& sound : sounds) {
    const std::optional<ALuint> buffer = BufferOf(sound.Clip);
    if (!buffer) continue;
    const auto [place, isNew] = channels_.try_emplace(sound.Id);
    Channel& channel = place->second;
    channel.Playing = sound;
    if (isNew) {
      channel.Source = Start(sound, *buffer);
    } else if (channel.Source) {
      Adjust(channel.Source, sound);
    }
  }
}

}  // namespace engine
