#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/math/Scalar.h"
#include "engine/render/textures/Picture.h"
#include "engine/scene/Application.h"
#include "engine/video/VideoClip.h"
#include "engine/video/mp4/Mp4Track.h"

namespace engine::detail {
namespace {

class Mp4Decoder final : public VideoDecoder {
 public:
  Mp4Decoder(FileBytes file, VideoFormat format)
      : track_(std::move(file), AVMEDIA_TYPE_VIDEO), rate_(format.FrameRate), picture_(format.Width, format.Height) {}
  ~Mp4Decoder() override { Codecs::Get().sws_freeContext(converter_); }

  const Picture* Frame(int index) override {
    if (index == asked_) return &picture_;
    const double time = index / rate_;
    if (index < asked_ || time > reached_ + LongestWalk) {
      track_.Seek(time);
      reached_ = -INFINITY;
    }
    asked_ = index;
    // Where the frame rate varies, one picture may serve several frames.
    for (const double wanted = time - 0.5 / rate_; reached_ < wanted;) {
      const AVFrame* frame = track_.Next();
      if (!frame) break;
      reached_ = track_.TimeOf(*frame);
      if (reached_ >= wanted) Convert(*frame);
    }
    if (!converter_) throw std::runtime_error("the film has no picture at its start");
    return &picture_;
  }

 private:
  static constexpr double LongestWalk = 2;  // seconds; beyond that a jump is cheaper than decoding all between

  void Convert(const AVFrame& frame) {
    const Codecs& codecs = Codecs::Get();
    const int width = picture_.Width(), height = picture_.Height();
    converter_ = codecs.sws_getCachedContext(converter_, frame.width, frame.height, AVPixelFormat(frame.format), width,
                                             height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!converter_) throw std::runtime_error("the film's pictures cannot be converted");
    // The converter writes whole blocks, so its rows have room to spare. Ours run from the bottom.
    const int pitch = (width + 63) / 64 * 64;
    rows_.resize(static_cast<size_t>(pitch) * (height + 1));
    uint8_t* const planes[4] = {reinterpret_cast<uint8_t*>(rows_.data())};
    const int strides[4] = {pitch * static_cast<int>(sizeof(Picture::Pixel))};
    codecs.sws_scale(converter_, frame.data, frame.linesize, 0, frame.height, planes, strides);
    for (int y = 0; y < height; ++y) std::copy_n(&rows_[y * pitch], width, picture_.Data() + (height - 1 - y) * width);
  }

  Mp4Track track_;
  double rate_;
  int asked_ = -1;
  double reached_ = -1;  // the time of the last picture that was decoded
  SwsContext* converter_ = nullptr;
  std::vector<Picture::Pixel> rows_;
  Picture picture_;
};

class Mp4Sound final : public AudioClip {
 public:
  Mp4Sound(FileBytes file, double length) : file_(std::move(file)), length_(static_cast<float>(length)) {}

  float Length() const override { return length_; }

  Decoder GetDecoder() const override {
    return [file = file_] { return Decode(file); };
  }

 private:
  static Samples Decode(const FileBytes& file) {
    Samples samples{.Channels = 2};
    Mp4Track track(file, AVMEDIA_TYPE_AUDIO);
    while (const AVFrame* frame = track.Next()) {
      // What AAC, MP3 and Opus decode to.
      if (frame->format != AV_SAMPLE_FMT_FLTP) throw std::runtime_error("the film's kind of sound is not known");
      samples.Rate = frame->sample_rate;
      const auto* left = reinterpret_cast<const float*>(frame->data[0]);
      const auto* right = frame->ch_layout.nb_channels > 1 ? reinterpret_cast<const float*>(frame->data[1]) : left;
      for (int i = 0; i < frame->nb_samples; ++i) {
        samples.Values.push_back(Samples::Quantize(left[i]));
        samples.Values.push_back(Samples::Quantize(right[i]));
      }
    }
    return samples;
  }

  FileBytes file_;
  float length_;
};

class Mp4Clip final : public VideoClip {
 public:
  Mp4Clip(FileBytes file, VideoFormat format) : file_(std::move(file)), format_(format) {}

  static Ref<Asset> Load(std::string bytes) {
    const auto file = std::make_shared<const std::string>(std::move(bytes));
    const Mp4Track pictures(file, AVMEDIA_TYPE_VIDEO), sound(file, AVMEDIA_TYPE_AUDIO);
    if (!pictures.Exists()) throw std::runtime_error("the file has no pictures that can be decoded");
    const AVStream& stream = pictures.Stream();
    if (stream.codecpar->width < 1 || stream.codecpar->height < 1)
      throw std::runtime_error("the film's pictures have no size");
    const double rate = stream.avg_frame_rate.den > 0 ? av_q2d(stream.avg_frame_rate) : 0;
    const Ref<Mp4Clip> clip =
        New<Mp4Clip>(file, VideoFormat{stream.codecpar->width, stream.codecpar->height,
                                       RoundHalfUp(pictures.Length() * rate), static_cast<float>(rate)});
    if (sound.Exists()) clip->Sound = clip->ownSound_ = New<Mp4Sound>(file, sound.Length());
    return clip;
  }

  VideoFormat GetFormat() const override { return format_; }
  std::unique_ptr<VideoDecoder> Open() const override { return std::make_unique<Mp4Decoder>(file_, format_); }

 private:
  void OnDestroy() override {
    if (ownSound_) ownSound_->Destroy();
  }

  FileBytes file_;
  VideoFormat format_;
  Ref<AudioClip> ownSound_;
};

}  // namespace

AT_STAGE(AddFilmLoader, Stage::Engine) { Assets::AddLoader(".mp4", &Mp4Clip::Load); }

}  // namespace engine::detail
