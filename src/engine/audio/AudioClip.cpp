#include "engine/audio/AudioClip.h"

#include <sndfile.h>

#include "engine/assets/Assets.h"
#include "engine/base/math/Scalar.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

namespace engine {
namespace {

// Reads a sound file that lies in memory.
class SoundReader {
 public:
  explicit SoundReader(std::string_view bytes) : bytes_(bytes) {
    static SF_VIRTUAL_IO access{&Size, &Seek, &Read, nullptr, &Tell};
    file_.reset(sf_open_virtual(&access, SFM_READ, &info_, this));
    if (!file_) throw std::runtime_error(Format("no sound that can be read: {0}", sf_strerror(nullptr)));
    if (info_.channels > 2) throw std::runtime_error("a sound has one or two channels");
    if (info_.frames == SF_COUNT_MAX) throw std::runtime_error("the sound is cut off");
  }

  float Length() const { return static_cast<float>(static_cast<double>(info_.frames) / info_.samplerate); }

  // In pieces, because the header's length is only a claim. As floats, because lossy formats overshoot.
  Samples ReadAll() {
    Samples samples{info_.channels, info_.samplerate};
    std::array<float, 8192> piece;
    for (sf_count_t count; (count = sf_read_float(file_.get(), piece.data(), piece.size())) > 0;) {
      for (const float value : std::span(piece).first(count)) samples.Values.push_back(Samples::Quantize(value));
    }
    return samples;
  }

 private:
  static SoundReader& Self(void* self) { return *static_cast<SoundReader*>(self); }
  static sf_count_t Size(void* self) { return std::ssize(Self(self).bytes_); }
  static sf_count_t Tell(void* self) { return Self(self).position_; }

  static sf_count_t Seek(sf_count_t offset, int whence, void* self) {
    const sf_count_t origin = whence == SEEK_CUR ? Tell(self) : whence == SEEK_END ? Size(self) : 0;
    return Self(self).position_ = origin + Clamp(offset, -origin, Size(self) - origin);
  }

  static sf_count_t Read(void* to, sf_count_t wanted, void* self) {
    const sf_count_t count = Self(self).bytes_.copy(static_cast<char*>(to), wanted, Tell(self));
    Self(self).position_ += count;
    return count;
  }

  std::string_view bytes_;
  sf_count_t position_ = 0;
  SF_INFO info_{};
  std::unique_ptr<SNDFILE, decltype(&sf_close)> file_{nullptr, &sf_close};
};

class SoundFile final : public AudioClip {
 public:
  using Bytes = std::shared_ptr<const std::string>;
  SoundFile(float length, Bytes bytes) : length_(length), bytes_(std::move(bytes)) {}

  static Ref<Asset> Load(std::string bytes) {
    const float length = SoundReader(bytes).Length();
    return New<SoundFile>(length, std::make_shared<const std::string>(std::move(bytes)));
  }

  float Length() const override { return length_; }
  Decoder GetDecoder() const override {
    return [bytes = bytes_] { return SoundReader(*bytes).ReadAll(); };
  }

 private:
  float length_;
  Bytes bytes_;
};

}  // namespace

int16_t Samples::Quantize(float value) {
  return static_cast<int16_t>(Clamp<int32_t>(Truncate(value * 32768), INT16_MIN, INT16_MAX));
}

AT_STAGE(AddSoundLoaders, Stage::Engine) {
  for (const char* ending : {".wav", ".ogg", ".mp3"}) Assets::AddLoader(ending, &SoundFile::Load);
}

DESCRIBE(AudioClip) { type.Inherits<Asset>().Properties<&AudioClip::Length>(); }

}  // namespace engine
