#pragma once

// For the files that read and write films: the libraries' headers, and their objects freed by themselves.
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/audio_fifo.h>
#include <libavutil/display.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>

#include "base/Error.h"

namespace veloria::film {

struct Release {
  void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
  void operator()(AVFrame* frame) const { av_frame_free(&frame); }
  void operator()(AVPacket* packet) const { av_packet_free(&packet); }
  void operator()(SwrContext* resampler) const { swr_free(&resampler); }
  void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
  void operator()(AVAudioFifo* samples) const { av_audio_fifo_free(samples); }
};
template <typename T>
using Owned = std::unique_ptr<T, Release>;

// What goes wrong is told by Error, not by the libraries' own lines on the console.
inline void BeQuiet() { av_log_set_level(AV_LOG_QUIET); }

// Throws Error when a library tells of a problem by a number below 0.
inline int Check(int result, const char* problem) {
  if (result >= 0) return result;
  char reason[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(result, reason, sizeof reason);
  throw Error(std::string(problem) + ": " + reason);
}

}  // namespace veloria::film
