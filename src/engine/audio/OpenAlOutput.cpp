#include "engine/audio/OpenAlOutput.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/scene/loop/Time.h"

namespace engine {
namespace {

// The device runs a little behind the engine. A sound that has no more than this left may ring out.
constexpr float TailSeconds = 0.1f;
constexpr float MostGain = 10;
constexpr float LookInterval = 2;  // seconds; looking in vain takes some milliseconds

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

OpenAlOutput::OpenAlOutput(Opener open) : open_(open), device_(open()) {}

OpenAlOutput::~OpenAlOutput() { LetGo(); }

std::unique_ptr<OpenAlOutput> OpenAlOutput::Open() { return Open(&Device::Default); }
std::unique_ptr<OpenAlOutput> OpenAlOutput::OpenRecorder() { return Open(&Device::Recorder); }

std::unique_ptr<OpenAlOutput> OpenAlOutput::Open(Opener open) {
  std::unique_ptr<OpenAlOutput> output(new OpenAlOutput(open));
  if (output->device_) return output;
  Log::Warning("There is no sound device; the game goes on in silence");
  return nullptr;
}

void OpenAlOutput::LetGo() {
  for (const auto& [id, channel] : channels_) {
    if (channel.Source) alDeleteSources(1, &channel.Source);
  }
  for (const auto& [clip, buffer] : buffers_) alDeleteBuffers(1, &buffer);
  channels_.clear();
  buffers_.clear();
  device_.reset();
}

bool OpenAlOutput::FindDeviceAgain() {
  if (Time::RealNow() < nextLook_) return false;
  nextLook_ = Time::RealNow() + LookInterval;
  if (device_ && device_->IsThere()) return false;
  if (device_) Log::Warning("The sound device is gone; the game goes on in silence until there is one");
  LetGo();
  device_ = open_();
  return device_ != nullptr;
}

Samples OpenAlOutput::Record(float seconds) {
  Samples samples{.Channels = 2};
  const int frames = std::max(RoundHalfUp(seconds * static_cast<float>(samples.Rate)), 0);
  samples.Values.resize(static_cast<size_t>(frames) * samples.Channels);
  alcRenderSamplesSOFT(device_->Handle, samples.Values.data(), frames);
  return samples;
}

uint32_t OpenAlOutput::BufferOf(const Ref<AudioClip>& clip) {
  const auto [place, isNew] = buffers_.try_emplace(clip);
  ALuint& buffer = place->second;
  const auto fill = [&] {
    const Samples samples = clip->Decode();
    alGenBuffers(1, &buffer);
    alBufferData(buffer, samples.Channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.Values.data(),
                 static_cast<ALsizei>(std::span(samples.Values).size_bytes()), samples.Rate);
  };
  if (isNew) Guard(fill, clip->Name);
  return buffer;
}

uint32_t OpenAlOutput::Start(const Sound& sound, float time) {
  ALuint source = 0;
  alGenSources(1, &source);
  if (!source) return 0;
  alSourcei(source, AL_BUFFER, static_cast<ALint>(BufferOf(sound.Clip)));
  alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(source, AL_MAX_GAIN, MostGain);
  alSourcef(source, AL_SEC_OFFSET, time);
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
    if (!entry.first) alDeleteBuffers(1, &entry.second);
    return !entry.first;
  });
}

void OpenAlOutput::Present(std::span<const Sound> sounds) {
  const bool isBack = FindDeviceAgain();
  if (!device_) return;
  Tidy(sounds);
  for (const Sound& sound : sounds) {
    const auto [place, isNew] = channels_.try_emplace(sound.Id);
    Channel& channel = place->second;
    channel.Playing = sound;
    if (isNew) {
      channel.Source = Start(sound, isBack ? sound.Time : sound.StartTime);
    } else if (channel.Source) {
      Adjust(channel.Source, sound);
    }
  }
}

}  // namespace engine
