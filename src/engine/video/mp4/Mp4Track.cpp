#include "engine/video/mp4/Mp4Track.h"

#include <cmath>
#include <stdexcept>

namespace engine::detail {

void Mp4Track::Release::operator()(AVIOContext* input) const {
  Codecs::Get().av_free(input->buffer);
  Codecs::Get().avio_context_free(&input);
}

Mp4Track::Mp4Track(FileBytes file, AVMediaType type) : file_(std::move(file)) {
  constexpr int BufferSize = 1 << 15;
  auto* buffer = static_cast<uint8_t*>(codecs_.av_malloc(BufferSize));
  input_.reset(codecs_.avio_alloc_context(buffer, BufferSize, 0, this, &ReadBytes, nullptr, &SeekBytes));

  AVFormatContext* container = codecs_.avformat_alloc_context();
  container->pb = input_.get();
  // The format is named and not guessed: some others would go on to open the files and addresses that they list.
  Check(codecs_.avformat_open_input(&container, nullptr, codecs_.av_find_input_format("mp4"), nullptr));
  container_.reset(container);

  const int index = codecs_.av_find_best_stream(container, type, -1, -1, &codec_, 0);
  if (index >= 0) stream_ = container->streams[index];
}

int Mp4Track::ReadBytes(void* self, uint8_t* to, int wanted) {
  auto& track = *static_cast<Mp4Track*>(self);
  const size_t count = track.file_->copy(reinterpret_cast<char*>(to), wanted, track.position_);
  track.position_ += count;
  return count > 0 ? static_cast<int>(count) : AVERROR_EOF;
}

int64_t Mp4Track::SeekBytes(void* self, int64_t offset, int whence) {
  auto& track = *static_cast<Mp4Track*>(self);
  if (whence == AVSEEK_SIZE) return std::ssize(*track.file_);
  if (whence != SEEK_SET || offset < 0 || offset > std::ssize(*track.file_)) return AVERROR(EINVAL);
  track.position_ = offset;
  return offset;
}

void Mp4Track::Check(int result) const {
  if (result >= 0) return;
  char reason[AV_ERROR_MAX_STRING_SIZE] = {};
  codecs_.av_strerror(result, reason, sizeof reason);
  throw std::runtime_error(std::string("no film that can be read: ") + reason);
}

int64_t Mp4Track::FirstStamp() const { return stream_->start_time == AV_NOPTS_VALUE ? 0 : stream_->start_time; }

double Mp4Track::Length() const {
  return std::max(static_cast<double>(stream_->duration) * av_q2d(stream_->time_base), 0.0);
}

double Mp4Track::TimeOf(const AVFrame& frame) const {
  const double stamp = static_cast<double>(frame.best_effort_timestamp) - static_cast<double>(FirstStamp());
  return stamp * av_q2d(stream_->time_base);
}

void Mp4Track::OpenDecoder() {
  decoder_.reset(codecs_.avcodec_alloc_context3(codec_));
  Check(codecs_.avcodec_parameters_to_context(decoder_.get(), stream_->codecpar));
  decoder_->thread_count = 2;
  decoder_->pkt_timebase = stream_->time_base;
  Check(codecs_.avcodec_open2(decoder_.get(), codec_, nullptr));
}

void Mp4Track::Feed() {
  do {
    codecs_.av_packet_unref(packet_.get());
    if (codecs_.av_read_frame(container_.get(), packet_.get()) < 0) {
      return Check(codecs_.avcodec_send_packet(decoder_.get(), nullptr));
    }
  } while (packet_->stream_index != stream_->index);
  Check(codecs_.avcodec_send_packet(decoder_.get(), packet_.get()));
}

const AVFrame* Mp4Track::Next() {
  if (!decoder_) OpenDecoder();
  int result;
  while ((result = codecs_.avcodec_receive_frame(decoder_.get(), frame_.get())) == AVERROR(EAGAIN)) Feed();
  if (result == AVERROR_EOF) return nullptr;
  Check(result);
  return frame_.get();
}

void Mp4Track::Seek(double seconds) {
  const int64_t stamp = FirstStamp() + std::llround(seconds / av_q2d(stream_->time_base));
  Check(codecs_.av_seek_frame(container_.get(), stream_->index, stamp, AVSEEK_FLAG_BACKWARD));
  if (decoder_) codecs_.avcodec_flush_buffers(decoder_.get());
}

}  // namespace engine::detail
