#pragma once
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

namespace engine::detail {

// The codec libraries' functions. They bring more than a hundred other libraries with them, so they are loaded with the
// first film and not at every start of the program.
struct Codecs {
  // Throws when they are not installed.
  static const Codecs& Get();

 private:
  static void* Find(const char* name);

 public:
#define CODEC_FUNCTION(name) decltype(&::name) name = reinterpret_cast<decltype(&::name)>(Find(#name))
  CODEC_FUNCTION(av_find_best_stream);
  CODEC_FUNCTION(av_frame_alloc);
  CODEC_FUNCTION(av_frame_free);
  CODEC_FUNCTION(av_free);
  CODEC_FUNCTION(av_log_set_level);
  CODEC_FUNCTION(av_malloc);
  CODEC_FUNCTION(av_packet_alloc);
  CODEC_FUNCTION(av_packet_free);
  CODEC_FUNCTION(av_packet_unref);
  CODEC_FUNCTION(av_read_frame);
  CODEC_FUNCTION(av_seek_frame);
  CODEC_FUNCTION(av_strerror);
  CODEC_FUNCTION(av_find_input_format);
  CODEC_FUNCTION(avcodec_alloc_context3);
  CODEC_FUNCTION(avcodec_flush_buffers);
  CODEC_FUNCTION(avcodec_free_context);
  CODEC_FUNCTION(avcodec_open2);
  CODEC_FUNCTION(avcodec_parameters_to_context);
  CODEC_FUNCTION(avcodec_receive_frame);
  CODEC_FUNCTION(avcodec_send_packet);
  CODEC_FUNCTION(avformat_alloc_context);
  CODEC_FUNCTION(avformat_close_input);
  CODEC_FUNCTION(avformat_open_input);
  CODEC_FUNCTION(avio_alloc_context);
  CODEC_FUNCTION(avio_context_free);
  CODEC_FUNCTION(sws_freeContext);
  CODEC_FUNCTION(sws_getCachedContext);
  CODEC_FUNCTION(sws_scale);
#undef CODEC_FUNCTION
};

}  // namespace engine::detail
