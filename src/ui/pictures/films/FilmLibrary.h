#pragma once

// For source files that read or write films: includes the headers of the film libraries, and defines owners that free
// the libraries' objects.
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/audio_fifo.h>
#include <libavutil/display.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include "base/Error.h"
#include "ui/pictures/FilmModule.h"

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

// Turns off the film libraries' own log messages. Problems are reported by Error instead.
inline void BeQuiet() { av_log_set_level(AV_LOG_QUIET); }

// Throws Error if a film library's function has failed, which is shown by a negative result.
inline int Check(int result, const char* problem) {
  if (result >= 0) return result;
  char reason[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(result, reason, sizeof reason);
  throw Error(std::string(problem) + ": " + reason);
}

// The matrix that tells how a film's pictures are rotated. Different versions of the libraries store it in different
// places. Null if the film has none.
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

// These make the objects that read and write films.
std::unique_ptr<FilmReader> Open(FilmSource source, bool isHeard, std::function<bool()> isUnwanted);
std::unique_ptr<FilmWriter> Write(const std::string& path, const FilmWriter::Format& format);

}  // namespace veloria::film
