/*
 * Unpacks a film from memory with FFmpeg's libraries. Each FilmTrack opens the file anew for one
 * kind of stream and has its own place in it, so pictures and sound don't disturb each other.
 * FilmReader keeps one frame read ahead, whose time tells when the one before it ends. PictureAt
 * therefore only goes forward, and Rewind goes back by making a new track. ReadSound runs through
 * a track of its own and returns the sound whole.
 */
#include "pictures/FilmReader.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "pictures/FilmLibrary.h"

namespace veloria {

// The pictures or the sound of a file, unpacked one after the other.
class FilmTrack {
 public:
  FilmTrack(FilmFile file, AVMediaType kind) : file_(std::move(file)) {
    film::BeQuiet();
    constexpr int bufferSize = 32 << 10;
    auto* const buffer = static_cast<unsigned char*>(av_malloc(bufferSize));
    // FFmpeg keeps this pointer for Read and Seek, so the track must stay where it is in memory.
    input_ = avio_alloc_context(buffer, bufferSize, 0, this, Read, nullptr, Seek);
    format_ = avformat_alloc_context();
    // No destructor runs for a constructor that throws, so what has been allocated until then is
    // freed here.
    try {
      Open(kind);
    } catch (...) {
      Close();
      throw;
    }
  }
  ~FilmTrack() { Close(); }
  FilmTrack(const FilmTrack&) = delete;
  FilmTrack& operator=(const FilmTrack&) = delete;

  // False when the file has no stream of this kind that can be decoded. Next needs a codec, so ask
  // this first.
  bool Exists() const { return codec_ != nullptr; }

  // Null after the last one.
  film::Owned<AVFrame> Next() {
    film::Owned<AVFrame> frame(av_frame_alloc());
    for (;;) {
      const int result = avcodec_receive_frame(codec_.get(), frame.get());
      if (result == AVERROR_EOF) return nullptr;
      // EAGAIN means that the decoder needs more packets before it can give a frame; one packet
      // doesn't always make one frame.
      if (result != AVERROR(EAGAIN)) {
        film::Check(result, "the film is damaged");
        return frame;
      }
      SendPacket();
    }
  }

  float TimeOf(const AVFrame& frame) const {
    // Times count from the stream's own start: a start of 900 and a time of 4500 in units of
    // 1/90000 give 0.04 seconds.
    const std::int64_t start = stream_->start_time == AV_NOPTS_VALUE ? 0 : stream_->start_time;
    const std::int64_t time = frame.best_effort_timestamp;
    return time == AV_NOPTS_VALUE ? 0
                                  : static_cast<float>(static_cast<double>(time - start) * av_q2d(stream_->time_base));
  }

  // How often a picture has to be turned to the right by a quarter: phones store upright films lying.
  int Turns() const {
    const std::uint8_t* const matrix = av_stream_get_side_data(stream_, AV_PKT_DATA_DISPLAYMATRIX, nullptr);
    const double angle = matrix ? av_display_rotation_get(reinterpret_cast<const std::int32_t*>(matrix)) : 0;
    // FFmpeg measures the angle against the clock, hence the minus, and & 3 brings it into 0 to 3:
    // -90 gives 1, and 90 gives -1 & 3 = 3. A matrix without a usable angle gives NaN, which
    // counts as upright.
    return std::isnan(angle) ? 0 : static_cast<int>(std::lround(-angle / 90)) & 3;
  }

  float PictureLength() const {
    const double rate = av_q2d(stream_->avg_frame_rate);
    // An unknown rate of 0/0 becomes NaN, fails the comparison and gets 0.04 too.
    return rate >= 1 ? static_cast<float>(1 / rate) : 0.04f;
  }

  film::Owned<AVFrame> next;  // read ahead, to know until when the one before is seen
  film::Owned<SwsContext> scaler;

 private:
  void Open(AVMediaType kind) {
    format_->pb = input_;
    // A list of other files under a film's name isn't followed.
    AVDictionary* options = nullptr;
    av_dict_set(&options, "format_whitelist", "mov,matroska", 0);
    av_dict_set(&options, "protocol_whitelist", "none", 0);
    // When this fails, FFmpeg frees the context and sets format_ to null, which Close can bear.
    // The options are freed before Check, as that may throw.
    const int opened = avformat_open_input(&format_, nullptr, nullptr, &options);
    av_dict_free(&options);
    film::Check(opened, "this is no film");
    film::Check(avformat_find_stream_info(format_, nullptr), "the film can't be read");
    const AVCodec* decoder = nullptr;
    const int index = av_find_best_stream(format_, kind, -1, -1, &decoder, 0);
    // This is no error, since a film may be silent; codec_ stays null and Exists tells of it.
    if (index < 0) return;
    stream_ = format_->streams[index];
    codec_.reset(avcodec_alloc_context3(decoder));
    film::Check(avcodec_parameters_to_context(codec_.get(), stream_->codecpar), "the film can't be read");
    codec_->pkt_timebase = stream_->time_base;
    // Larger pictures are refused by the decoder before it reserves memory for them.
    codec_->max_pixels = std::int64_t{3840} * 2160;
    codec_->thread_count = 1;
    film::Check(avcodec_open2(codec_.get(), decoder, nullptr), "the film can't be unpacked");
  }

  void Close() {
    codec_.reset();
    avformat_close_input(&format_);
    // Closing the format leaves an input that was supplied from outside alone. Its buffer is taken
    // from input_, as FFmpeg may have replaced the one that was allocated at first.
    if (input_) av_freep(&input_->buffer);
    avio_context_free(&input_);
  }

  void SendPacket() {
    const film::Owned<AVPacket> packet(av_packet_alloc());
    do {
      av_packet_unref(packet.get());
      // What a file that breaks off has shown until then can be seen.
      if (av_read_frame(format_, packet.get()) < 0) {
        // The null packet tells the decoder that nothing more comes. It gives out the frames it
        // still holds, and then AVERROR_EOF, which ends Next.
        avcodec_send_packet(codec_.get(), nullptr);
        return;
      }
    } while (packet->stream_index != stream_->index);
    film::Check(avcodec_send_packet(codec_.get(), packet.get()), "the film is damaged");
  }

  static int Read(void* self, std::uint8_t* out, int size) {
    auto& track = *static_cast<FilmTrack*>(self);
    // Seek keeps at_ within the file, so this difference can't wrap around.
    const std::size_t count = std::min(static_cast<std::size_t>(size), track.file_->size() - track.at_);
    if (count == 0) return AVERROR_EOF;
    std::memcpy(out, track.file_->data() + track.at_, count);
    track.at_ += count;
    return static_cast<int>(count);
  }

  static std::int64_t Seek(void* self, std::int64_t offset, int from) {
    auto& track = *static_cast<FilmTrack*>(self);
    const auto size = static_cast<std::int64_t>(track.file_->size());
    // FFmpeg asks for the size this way; the place doesn't move.
    if (from & AVSEEK_SIZE) return size;
    from &= ~AVSEEK_FORCE;
    const std::int64_t base = from == SEEK_CUR ? static_cast<std::int64_t>(track.at_) : from == SEEK_END ? size : 0;
    // Compared without adding first, so that a huge offset can't overflow. At 40 of 100 bytes,
    // SEEK_CUR allows -40 to 60.
    if (offset < -base || offset > size - base) return AVERROR(EINVAL);
    track.at_ = static_cast<std::size_t>(base + offset);
    return base + offset;
  }

  FilmFile file_;
  std::size_t at_ = 0;
  AVIOContext* input_ = nullptr;
  AVFormatContext* format_ = nullptr;
  AVStream* stream_ = nullptr;
  film::Owned<AVCodecContext> codec_;
};

FilmReader::FilmReader(FilmFile file) : file_(std::move(file)) { Rewind(); }

void FilmReader::Rewind() {
  track_ = std::make_unique<FilmTrack>(file_, AVMEDIA_TYPE_VIDEO);
  if (track_->Exists()) track_->next = track_->Next();
  // This covers both a file without a picture stream and a stream without a single frame.
  if (!track_->next) throw Error("the film has no pictures");
}

FilmReader::~FilmReader() = default;

FilmReader::Picture FilmReader::PictureAt(float seconds) {
  film::Owned<AVFrame> seen;
  // Takes the last frame that begins by the wanted time, and at least one, so each call moves on.
  // With frames at 0, 0.04 and 0.08 and 0.05 wanted, the first is dropped, the second is shown and
  // its end is 0.08.
  do {
    seen = std::move(track_->next);
    if (!seen) throw Error("the film is over");
    track_->next = track_->Next();
  } while (track_->next && track_->TimeOf(*track_->next) <= seconds);

  // No screen shows more than this.
  constexpr int longestSide = 1280;
  // As longestSide takes part in the maximum, small pictures aren't enlarged: 1920 x 1080 becomes
  // 1280 x 720, while 640 x 360 stays.
  const int longer = std::max({seen->width, seen->height, longestSide});
  const film::Owned<AVFrame> plain(av_frame_alloc());
  plain->format = AV_PIX_FMT_RGBA;
  plain->width = std::max(1, seen->width * longestSide / longer);
  plain->height = std::max(1, seen->height * longestSide / longer);
  film::Check(av_frame_get_buffer(plain.get(), 0), "no memory for a picture");
  // The old scaler is released into the call, which either returns it for equal sizes and formats
  // or frees it and makes another.
  track_->scaler.reset(sws_getCachedContext(track_->scaler.release(), seen->width, seen->height,
                                            static_cast<AVPixelFormat>(seen->format), plain->width, plain->height,
                                            AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
  if (!track_->scaler) throw Error("the film has unknown colours");
  film::Check(
      sws_scale(track_->scaler.get(), seen->data, seen->linesize, 0, seen->height, plain->data, plain->linesize),
      "the film has unknown colours");

  const int turns = track_->Turns(), right = plain->width - 1, bottom = plain->height - 1;
  Picture picture{plain->width, plain->height, {}, 0, !track_->next};
  if (turns % 2 == 1) std::swap(picture.width, picture.height);
  picture.end = track_->next ? track_->TimeOf(*track_->next) : track_->TimeOf(*seen) + track_->PictureLength();
  picture.colors.resize(std::size_t{4} * static_cast<std::size_t>(picture.width) *
                        static_cast<std::size_t>(picture.height));
  std::uint8_t* out = picture.colors.data();
  for (int y = 0; y < picture.height; ++y) {
    if (turns == 0) {
      // Rows are copied one by one, since those of the frame may be padded at their end.
      const std::size_t row = std::size_t{4} * static_cast<std::size_t>(picture.width);
      std::memcpy(out + row * static_cast<std::size_t>(y), plain->data[0] + y * plain->linesize[0], row);
      continue;
    }
    for (int x = 0; x < picture.width; ++x, out += 4) {
      // Looks up where each pixel of the turned picture comes from. After one turn to the right,
      // the top left one is taken from the bottom left: x = 0 and y = 0 give fromX = 0 and fromY =
      // bottom.
      const int fromX = turns == 1 ? y : turns == 2 ? right - x : right - y;
      const int fromY = turns == 1 ? bottom - x : turns == 2 ? bottom - y : x;
      std::memcpy(out, plain->data[0] + fromY * plain->linesize[0] + fromX * 4, 4);
    }
  }
  return picture;
}

Sound FilmReader::ReadSound(FilmFile file) {
  // Counts the floats of both channels in 900 seconds. It is checked after each frame, so that a
  // long film can't fill the memory first.
  constexpr std::size_t longest = std::size_t{900} * SoundClip::rate * 2;
  FilmTrack track(std::move(file), AVMEDIA_TYPE_AUDIO);
  if (!track.Exists()) return {};
  film::Owned<SwrContext> resampler;
  std::vector<float> samples;
  AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
  while (const film::Owned<AVFrame> frame = track.Next()) {
    if (!resampler) {
      SwrContext* made = nullptr;
      film::Check(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_FLT, SoundClip::rate, &frame->ch_layout,
                                      static_cast<AVSampleFormat>(frame->format), frame->sample_rate, 0, nullptr),
                  "the film has an unknown sound");
      // Owned before it is set up, so that it is freed if that fails.
      resampler.reset(made);
      film::Check(swr_init(made), "the film has an unknown sound");
    }
    const film::Owned<AVFrame> part(av_frame_alloc());
    part->format = AV_SAMPLE_FMT_FLT;
    part->sample_rate = SoundClip::rate;
    part->ch_layout = stereo;
    // Also refuses a frame of another kind than the first.
    film::Check(swr_convert_frame(resampler.get(), part.get(), frame.get()), "the film's sound is damaged");
    const auto* const data = reinterpret_cast<const float*>(part->data[0]);
    samples.insert(samples.end(), data, data + std::ptrdiff_t{2} * part->nb_samples);
    if (samples.size() > longest) throw Error("the film's sound is too long");
  }
  return samples.empty() ? Sound() : Sound(SoundClip::FromSamples(samples, 2, SoundClip::rate));
}

}  // namespace veloria
