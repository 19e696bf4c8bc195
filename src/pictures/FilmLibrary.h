#pragma once

// For files that read or write films: the headers of the film libraries, and owners that free their objects.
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

// Silences the libraries' own messages. Problems are reported by Error instead.
inline void BeQuiet() { av_log_set_level(AV_LOG_QUIET); }

// Throws Error if a library's function has failed, which it tells by a negative number.
inline int Check(int result, const char* problem) {
  if (result >= 0) return result;
  char reason[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(result, reason, sizeof reason);
  throw Error(std::string(problem) + ": " + reason);
}

// How a film's pictures lie, which the libraries have kept in two places; null when nothing is said of it.
inline const std::int32_t* MatrixOf(const AVStream& stream) {
#if LIBAVCODEC_VERSION_INT >= AV_VERSION_INT(60, 31, 0)
  const AVCodecParameters& kind = *stream.codecpar;
  const AVPacketSideData* const data =
      av_packet_side_data_get(kind.coded_side_data, kind.nb_coded_side_data, AV_PKT_DATA_DISPLAYMATRIX);
  return data ? reinterpret_cast<const std::int32_t*>(data->data) : nullptr;
#else
  return reinterpret_cast<const std::int32_t*>(av_stream_get_side_data(&stream, AV_PKT_DATA_DISPLAYMATRIX, nullptr));
#endif
}

inline void SetTurn(AVStream& stream, double angle) {
  constexpr std::size_t size = 9 * sizeof(std::int32_t);
#if LIBAVCODEC_VERSION_INT >= AV_VERSION_INT(60, 31, 0)
  AVCodecParameters& kind = *stream.codecpar;
  AVPacketSideData* const data =
      av_packet_side_data_new(&kind.coded_side_data, &kind.nb_coded_side_data, AV_PKT_DATA_DISPLAYMATRIX, size, 0);
  std::uint8_t* const matrix = data ? data->data : nullptr;
#else
  std::uint8_t* const matrix = av_stream_new_side_data(&stream, AV_PKT_DATA_DISPLAYMATRIX, size);
#endif
  if (matrix) av_display_rotation_set(reinterpret_cast<std::int32_t*>(matrix), angle);
}

}  // namespace veloria::film
