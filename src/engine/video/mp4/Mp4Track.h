#pragma once
#include <memory>
#include <string>

#include "engine/video/mp4/Codecs.h"

namespace engine::detail {

using FileBytes = std::shared_ptr<const std::string>;

// Decodes the pictures or the sound of an MP4 file in memory. Failures are exceptions.
class Mp4Track {
 public:
  Mp4Track(FileBytes file, AVMediaType type);
  Mp4Track(const Mp4Track&) = delete;

  // False when the file has no such track that can be decoded; then nothing else may be asked.
  bool Exists() const { return stream_ != nullptr; }
  const AVStream& Stream() const { return *stream_; }
  double Length() const;
  double TimeOf(const AVFrame& frame) const;

  // Good until the next call; none at the end.
  const AVFrame* Next();
  // To the last point at or before that time from which decoding can begin.
  void Seek(double seconds);

 private:
  struct Release {
    void operator()(AVIOContext* input) const;
    void operator()(AVFormatContext* container) const { Codecs::Get().avformat_close_input(&container); }
    void operator()(AVCodecContext* decoder) const { Codecs::Get().avcodec_free_context(&decoder); }
    void operator()(AVPacket* packet) const { Codecs::Get().av_packet_free(&packet); }
    void operator()(AVFrame* frame) const { Codecs::Get().av_frame_free(&frame); }
  };
  template <class T>
  using Owned = std::unique_ptr<T, Release>;

  static int ReadBytes(void* self, uint8_t* to, int wanted);
  static int64_t SeekBytes(void* self, int64_t offset, int whence);
  void Check(int result) const;
  void OpenDecoder();
  void Feed();
  int64_t FirstStamp() const;

  const Codecs& codecs_ = Codecs::Get();
  FileBytes file_;
  size_t position_ = 0;
  Owned<AVIOContext> input_;
  Owned<AVFormatContext> container_;
  const AVStream* stream_ = nullptr;
  const AVCodec* codec_ = nullptr;
  Owned<AVCodecContext> decoder_;
  Owned<AVPacket> packet_{codecs_.av_packet_alloc()};
  Owned<AVFrame> frame_{codecs_.av_frame_alloc()};
};

}  // namespace engine::detail
