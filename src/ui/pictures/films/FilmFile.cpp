/*
 * Reads films with the FFmpeg libraries, from bytes in memory or from a web address, and gives out
 * pictures as RGBA pixels and sound as stereo samples. `NextPicture` and `NextSound` both call
 * `Next`, which feeds a track's decoder from the track's queue. When that queue is empty,
 * `ReadPacket` reads on in the file and sorts the packets into the queues of both tracks. `Seek`
 * empties queues and decoders and sets the time before which decoded frames are dropped. Nothing
 * is locked here, so a film must be used by one thread at a time.
 */
#include <chrono>
#include <cmath>
#include <cstring>
#include <deque>

#include "base/WebAddress.h"
#include "engine/sound/SoundClip.h"
#include "ui/pictures/films/FilmLibrary.h"

namespace veloria {

namespace {

using Clock = std::chrono::steady_clock;

// The limit is a number of pixels, 8,294,400, and not a width and a height, so an upright picture
// of 2160 x 3840 fits, too.
constexpr std::int64_t largestPicture = std::int64_t{3840} * 2160;
// 64 MiB, counted for the waiting packets of both tracks together.
constexpr std::size_t mostWaitingBytes = 64 << 20;
constexpr auto longestSilence = std::chrono::seconds(30);

// Gives the film library the bytes of a file.
class FilmBytesInput {
 public:
  explicit FilmBytesInput(FilmBytes bytes) : bytes_(std::move(bytes)) {
    constexpr int bufferSize = 32 << 10;
    // The buffer has to come from `av_malloc`, because FFmpeg may free it and put another one in
    // its place. The context also keeps `this`, so the object must not move.
    auto* const buffer = static_cast<unsigned char*>(av_malloc(bufferSize));
    input_ = avio_alloc_context(buffer, bufferSize, 0, this, Read, nullptr, Seek);
  }
  ~FilmBytesInput() {
    // Frees the buffer that the context has now, which may not be the one from the constructor.
    // Freeing the context doesn't free its buffer.
    av_freep(&input_->buffer);
    avio_context_free(&input_);
  }
  AVIOContext* Get() const { return input_; }

 private:
  static int Read(void* self, std::uint8_t* out, int size) {
    auto& input = *static_cast<FilmBytesInput*>(self);
    // `Seek` keeps `at_` between 0 and the size, so the subtraction can't wrap around. With
    // 100,000 bytes and `at_` at 98,304, a request for 32,768 bytes gets the last 1,696.
    const std::size_t count = std::min(static_cast<std::size_t>(size), input.bytes_->size() - input.at_);
    if (count == 0) return AVERROR_EOF;
    std::memcpy(out, input.bytes_->data() + input.at_, count);
    input.at_ += count;
    return static_cast<int>(count);
  }

  static std::int64_t Seek(void* self, std::int64_t offset, int from) {
    auto& input = *static_cast<FilmBytesInput*>(self);
    const auto size = static_cast<std::int64_t>(input.bytes_->size());
    // With this flag, FFmpeg only asks for the size, and the position must stay as it is.
    if (from & AVSEEK_SIZE) return size;
    // This flag can be added to the kind of seek and would spoil the comparisons below.
    from &= ~AVSEEK_FORCE;
    const std::int64_t base = from == SEEK_CUR ? static_cast<std::int64_t>(input.at_) : from == SEEK_END ? size : 0;
    // Compares before adding, so that a huge offset can't overflow. From the end of 100 bytes, -30
    // leads to 70, while 1 is refused. The very end itself is allowed.
    if (offset < -base || offset > size - base) return AVERROR(EINVAL);
    input.at_ = static_cast<std::size_t>(base + offset);
    return base + offset;
  }

  FilmBytes bytes_;
  std::size_t at_ = 0;
  AVIOContext* input_ = nullptr;
};

// One track of a film: its pictures or its sound. `waiting` holds packets of this track that were read from the file
// while only the other track was needed.
struct FilmTrack {
  // Belongs to the opened file, not to the track. It stays null, like `codec`, if the film has no
  // such track or its sound isn't wanted.
  AVStream* stream = nullptr;
  film::Owned<AVCodecContext> codec;
  std::deque<film::Owned<AVPacket>> waiting;
  float skipsTo = 0;  // after a jump to this time in the film, pictures and sound that end earlier are dropped

  // How many quarter turns to the right a picture needs, because phones store upright films lying on their side.
  int Turns() const {
    const std::int32_t* const matrix = film::MatrixOf(*stream);
    const double angle = matrix ? av_display_rotation_get(matrix) : 0;
    // FFmpeg gives the angle in degrees to the left. So -90 becomes 1 turn to the right, and 90
    // becomes -1, which `& 3` makes 3. A matrix without a valid angle counts as no turn.
    return std::isnan(angle) ? 0 : static_cast<int>(std::lround(-angle / 90)) & 3;
  }
  float PictureLength() const {
    // An unknown rate of 0/0 gives NaN, which fails the comparison just like a rate below 1. Both
    // then count as 25 pictures a second.
    const double rate = av_q2d(stream->avg_frame_rate);
    return rate >= 1 ? static_cast<float>(1 / rate) : 0.04f;
  }
};

// Cuts a picture to the shape of the area in which it is shown.
void CutTo(AVFrame& frame, float width, float height) {
  const auto own = [](int size) { return static_cast<float>(size); };
  // One of the two sides keeps its full size. For a square area, a picture of 1920 x 1080 keeps
  // 1080 x 1080 and loses 420 columns on the left and on the right.
  const float wide = std::min(own(frame.width), own(frame.height) * width / height);
  const float high = std::min(own(frame.height), own(frame.width) * height / width);
  frame.crop_left = frame.crop_right = static_cast<std::size_t>((own(frame.width) - wide) / 2);
  frame.crop_top = frame.crop_bottom = static_cast<std::size_t>((own(frame.height) - high) / 2);
  // Also changes the frame's width and height, from which the caller then works out the scale.
  // Without the flag, FFmpeg may cut less on the left to keep the rows aligned in memory.
  film::Check(av_frame_apply_cropping(&frame, AV_FRAME_CROP_UNALIGNED), "the film's picture can't be cut");
}

// Copies a picture and turns it to the right by this many quarter turns.
void CopyTurned(const AVFrame& from, int turns, FilmReader::Picture& to) {
  const int right = from.width - 1, bottom = from.height - 1;
  std::uint8_t* out = to.colors.data();
  for (int y = 0; y < to.height; ++y) {
    if (turns == 0) {
      const std::size_t row = std::size_t{4} * static_cast<std::size_t>(to.width);
      // Copies row by row, because the rows of the source may be padded and those of the target
      // are not.
      std::memcpy(out + row * static_cast<std::size_t>(y), from.data[0] + y * from.linesize[0], row);
      continue;
    }
    for (int x = 0; x < to.width; ++x, out += 4) {
      // Finds the source pixel for each target pixel. With one turn to the right, the target's
      // upper left corner comes from the source's lower left one; with three turns, it comes from
      // the upper right one.
      const int fromX = turns == 1 ? y : turns == 2 ? right - x : right - y;
      const int fromY = turns == 1 ? bottom - x : turns == 2 ? bottom - y : x;
      std::memcpy(out, from.data[0] + fromY * from.linesize[0] + fromX * 4, 4);
    }
  }
}

// An open film file with its two tracks, pictures and sound.
class FilmFile : public FilmReader {
 public:
  FilmFile(const FilmSource& source, bool isHeard, std::function<bool()> isUnwanted)
      : isUnwanted_(std::move(isUnwanted)) {
    film::BeQuiet();
    // Built in place, because the input hands its own address to FFmpeg.
    if (source.bytes) bytes_.emplace(source.bytes);
    try {
      OpenFile(source);
      OpenTrack(pictures_, AVMEDIA_TYPE_VIDEO);
      if (!pictures_.codec) throw Error("the film has no pictures");
      if (isHeard) OpenTrack(sound_, AVMEDIA_TYPE_AUDIO);
      for (unsigned i = 0; i < format_->nb_streams; ++i) {
        AVStream* const stream = format_->streams[i];
        // FFmpeg then drops the packets of tracks that nobody reads, such as subtitles.
        if (stream != pictures_.stream && stream != sound_.stream) stream->discard = AVDISCARD_ALL;
      }
    } catch (...) {
      // The destructor doesn't run if the constructor throws, so the file is closed here. If
      // opening has failed, FFmpeg has already set the pointer to null, and this does nothing.
      avformat_close_input(&format_);
      throw;
    }
  }
  ~FilmFile() override {
    pictures_.codec.reset();
    sound_.codec.reset();
    // Doesn't free an input that reads from memory. `bytes_` does that afterwards, when the
    // members are destroyed.
    avformat_close_input(&format_);
  }
  FilmFile(const FilmFile&) = delete;

  float Length() const override {
    // The duration is in millionths of a second, so 90,500,000 gives 90.5. An unknown one is
    // negative in FFmpeg and gives 0.
    return format_->duration > 0 ? static_cast<float>(format_->duration) / AV_TIME_BASE : 0;
  }
  bool HasSound() const override { return sound_.codec != nullptr; }
  std::optional<Picture> NextPicture(const View& view) override;
  std::optional<Sound> NextSound() override;
  void Seek(float seconds) override;

 private:
  // The next decoded picture or piece of sound of a track, or null after the last one.
  film::Owned<AVFrame> Next(FilmTrack& track) {
    film::Owned<AVFrame> frame(av_frame_alloc());
    for (;;) {
      // Asks the decoder for a frame before giving it a packet, because one packet may lead to
      // several frames or to none yet. EAGAIN means that it needs more packets.
      const int result = avcodec_receive_frame(track.codec.get(), frame.get());
      if (result == AVERROR_EOF) return nullptr;
      if (result != AVERROR(EAGAIN)) {
        film::Check(result, "the film is damaged");
        return frame;
      }
      while (track.waiting.empty() && !isOver_) ReadPacket();
      if (track.waiting.empty()) {
        // An empty packet tells the decoder that the film is over. It then gives out the frames
        // that it still holds, and after them AVERROR_EOF.
        avcodec_send_packet(track.codec.get(), nullptr);
        continue;
      }
      const film::Owned<AVPacket> packet = std::move(track.waiting.front());
      track.waiting.pop_front();
      waitingBytes_ -= static_cast<std::size_t>(packet->size);
      film::Check(avcodec_send_packet(track.codec.get(), packet.get()), "the film is damaged");
    }
  }

  float TimeOf(const FilmTrack& track, const AVFrame& frame) const {
    // A frame without a time counts as lying at the target of the last jump, so it isn't dropped
    // as too early.
    if (frame.best_effort_timestamp == AV_NOPTS_VALUE) return track.skipsTo;
    // A timestamp of 180,000 in units of 1/90,000 is 2 seconds. If the file's own clock starts at
    // 1.4 seconds, the result is 0.6, because times here count from the film's beginning.
    const double time = static_cast<double>(frame.best_effort_timestamp) * av_q2d(track.stream->time_base);
    return static_cast<float>(time - static_cast<double>(Beginning()) / AV_TIME_BASE);
  }

  std::int64_t Beginning() const { return format_->start_time == AV_NOPTS_VALUE ? 0 : format_->start_time; }

  void OpenFile(const FilmSource& source) {
    const std::string& address = source.address;
    if (!bytes_ && !IsWebAddress(address)) throw Error("a film's address has to be one of the web");
    // Has to be set before opening, since `Interrupts` may already be called then and would
    // compare with a time that was never set.
    heardAt_ = Clock::now();
    format_ = avformat_alloc_context();
    format_->interrupt_callback = {Interrupts, this};
    if (bytes_) format_->pb = bytes_->Get();
    AVDictionary* options = nullptr;
    // Accepts only real films. A playlist, which could make the player read other files, is refused.
    av_dict_set(&options, "format_whitelist", "mov,matroska", 0);
    // Bytes in memory are read through `bytes_` and need no protocol. For web addresses, tcp and
    // tls are listed as well, because http and https are built on them.
    av_dict_set(&options, "protocol_whitelist", bytes_ ? "none" : "http,https,tcp,tls", 0);
    if (!bytes_) {
      av_dict_set(&options, "tls_verify", "1", 0);
      av_dict_set(&options, "reconnect", "1", 0);
      // Films in the local network are downloaded without the proxy that the environment variables name.
      if (IsInOwnNetwork(address)) av_dict_set(&options, "http_proxy", "", 0);
      if (!source.certificate.empty()) {
        av_dict_set(&options, "ca_file", source.certificate.c_str(), 0);
        av_dict_set(&options, "verifyhost", "veloria", 0);
      }
    }
    const int opened = avformat_open_input(&format_, bytes_ ? nullptr : address.c_str(), nullptr, &options);
    // FFmpeg leaves the options that it hasn't used in the dictionary. They are freed before the
    // check, so that they don't leak if it throws.
    av_dict_free(&options);
    film::Check(opened, "the film can't be opened");
    // Reads the first packets to learn what the header may leave out, such as the frame rate.
    // These packets aren't lost; `av_read_frame` gives them out later.
    film::Check(avformat_find_stream_info(format_, nullptr), "the film can't be read");
  }

  void OpenTrack(FilmTrack& track, AVMediaType kind) {
    const AVCodec* decoder = nullptr;
    const int index = av_find_best_stream(format_, kind, -1, -1, &decoder, 0);
    // Also the case if there is such a track but no decoder for it. The empty `codec` then tells
    // the callers.
    if (index < 0) return;
    track.stream = format_->streams[index];
    track.codec.reset(avcodec_alloc_context3(decoder));
    film::Check(avcodec_parameters_to_context(track.codec.get(), track.stream->codecpar), "the film can't be read");
    track.codec->pkt_timebase = track.stream->time_base;
    track.codec->max_pixels = largestPicture;
    // Decodes on the calling thread, without further threads of the decoder.
    track.codec->thread_count = 1;
    film::Check(avcodec_open2(track.codec.get(), decoder, nullptr), "the film can't be unpacked");
  }

  void ReadPacket() {
    // Starts the count of silence anew, so that a pause in which the caller needed no packets
    // isn't taken for a silent server.
    heardAt_ = Clock::now();
    film::Owned<AVPacket> packet(av_packet_alloc());
    const int result = av_read_frame(format_, packet.get());
    if (result < 0) {
      // If a local file is incomplete, the film ends early. If the connection to a server is lost, that is an error.
      if (!bytes_ && format_->pb && format_->pb->error < 0 && format_->pb->error != AVERROR_EOF) {
        film::Check(format_->pb->error, "the film's server is lost");
      }
      // Waiting packets and frames inside the decoders are still given out after this.
      isOver_ = true;
      return;
    }
    // `sound_.stream` is null if there is no sound or it isn't wanted, so it is tested before its
    // index is read.
    FilmTrack* const track = packet->stream_index == pictures_.stream->index                 ? &pictures_
                             : sound_.stream && packet->stream_index == sound_.stream->index ? &sound_
                                                                                             : nullptr;
    if (!track) return;
    waitingBytes_ += static_cast<std::size_t>(packet->size);
    // While one track is read, packets of the other one pile up. This stops a film whose tracks
    // are stored far apart from filling the memory.
    if (waitingBytes_ > mostWaitingBytes) throw Error("the film's sound lies too far from its pictures");
    track->waiting.push_back(std::move(packet));
  }

  // Called by the film library while it waits for a server. Tells whether it should stop waiting.
  static int Interrupts(void* self) {
    auto& file = *static_cast<FilmFile*>(self);
    // Returning 1 makes FFmpeg give up the operation that is waiting.
    if (file.isUnwanted_ && file.isUnwanted_()) return 1;
    const std::int64_t read = file.format_ && file.format_->pb ? file.format_->pb->bytes_read : 0;
    // Any new bytes restart the count, so a slow server is tolerated, while one that sends nothing
    // for more than 30 seconds is given up.
    if (std::exchange(file.readBytes_, read) != read) file.heardAt_ = Clock::now();
    return Clock::now() - file.heardAt_ > longestSilence ? 1 : 0;
  }

  const std::function<bool()> isUnwanted_;
  std::optional<FilmBytesInput> bytes_;
  AVFormatContext* format_ = nullptr;
  FilmTrack pictures_, sound_;
  film::Owned<SwsContext> scaler_;
  film::Owned<SwrContext> resampler_;
  // When bytes last arrived, or when the last opening, reading or jump began, if that was later.
  Clock::time_point heardAt_;
  std::int64_t readBytes_ = 0;
  std::size_t waitingBytes_ = 0;
  bool isOver_ = false;
};

void FilmFile::Seek(float seconds) {
  heardAt_ = Clock::now();
  // Track -1 means that the time is in millionths of a second on the file's own clock. 12.5
  // seconds in a film that starts at 1.4 become 13,900,000. The backward flag asks for a place at
  // or before that time, from which decoding can start.
  const auto time = static_cast<std::int64_t>(seconds * AV_TIME_BASE) + Beginning();
  film::Check(av_seek_frame(format_, -1, time, AVSEEK_FLAG_BACKWARD), "the film can't be searched");
  isOver_ = false;
  waitingBytes_ = 0;
  for (FilmTrack* const track : {&pictures_, &sound_}) {
    track->waiting.clear();
    track->skipsTo = seconds;
    // Forgets frames from the old place. It also lets a decoder that has reached the end of the
    // film take packets again.
    if (track->codec) avcodec_flush_buffers(track->codec.get());
  }
}

std::optional<FilmReader::Picture> FilmFile::NextPicture(const View& view) {
  FilmTrack& track = pictures_;
  film::Owned<AVFrame> seen;
  Picture picture;
  // Decodes and drops pictures that end before the target of a jump, since later ones may build on
  // them. At 25 a second and a jump to 10, the picture at 9.92 ends at 9.96 and is dropped, while
  // the one at 9.98 is kept.
  do {
    film::Owned<AVFrame> next = Next(track);
    // After a jump to the very end, no picture is late enough; then the film's last one is shown.
    if (!next) break;
    seen = std::move(next);
    picture.start = TimeOf(track, *seen);
  } while (picture.start + track.PictureLength() <= track.skipsTo);
  if (!seen) return std::nullopt;

  const int turns = track.Turns();
  float width = static_cast<float>(std::max(view.width, 1)), height = static_cast<float>(std::max(view.height, 1));
  // The decoded picture still lies on its side here, so the view is laid on its side, too. For a
  // view of 400 x 800, a turned film of 1920 x 1080 is scaled to 711 x 400 and becomes 400 x 711
  // after the turn.
  if (turns % 2 == 1) std::swap(width, height);
  if (view.isFilled) CutTo(*seen, width, height);
  // The 1 keeps small pictures from being enlarged.
  const float scale =
      std::min({1.0f, width / static_cast<float>(seen->width), height / static_cast<float>(seen->height)});
  const film::Owned<AVFrame> plain(av_frame_alloc());
  plain->format = AV_PIX_FMT_RGBA;
  plain->width = std::max(1, static_cast<int>(std::lround(static_cast<float>(seen->width) * scale)));
  plain->height = std::max(1, static_cast<int>(std::lround(static_cast<float>(seen->height) * scale)));
  film::Check(av_frame_get_buffer(plain.get(), 0), "no memory for a picture");
  // FFmpeg reuses the old scaler if sizes and format are the same, and otherwise frees it and
  // makes a new one. That is why ownership is released to it.
  scaler_.reset(sws_getCachedContext(scaler_.release(), seen->width, seen->height,
                                     static_cast<AVPixelFormat>(seen->format), plain->width, plain->height,
                                     AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
  if (!scaler_) throw Error("the film has unknown colours");
  film::Check(sws_scale(scaler_.get(), seen->data, seen->linesize, 0, seen->height, plain->data, plain->linesize),
              "the film has unknown colours");

  picture.width = plain->width;
  picture.height = plain->height;
  if (turns % 2 == 1) std::swap(picture.width, picture.height);
  picture.colors.resize(std::size_t{4} * static_cast<std::size_t>(picture.width) *
                        static_cast<std::size_t>(picture.height));
  CopyTurned(*plain, turns, picture);
  return picture;
}

std::optional<FilmReader::Sound> FilmFile::NextSound() {
  FilmTrack& track = sound_;
  if (!track.codec) return std::nullopt;
  AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
  while (const film::Owned<AVFrame> frame = Next(track)) {
    const float start = TimeOf(track, *frame);
    // Drops sound that ends before the target of a jump. A piece that reaches beyond it is kept
    // whole, so `start` may lie a little before the target.
    if (start + static_cast<float>(frame->nb_samples) / static_cast<float>(frame->sample_rate) <= track.skipsTo) {
      continue;
    }
    if (!resampler_) {
      SwrContext* made = nullptr;
      film::Check(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_FLT, SoundClip::rate, &frame->ch_layout,
                                      static_cast<AVSampleFormat>(frame->format), frame->sample_rate, 0, nullptr),
                  "the film has an unknown sound");
      // Takes ownership before the start of the resampler is checked, so that it is freed if that
      // fails.
      resampler_.reset(made);
      film::Check(swr_init(made), "the film has an unknown sound");
    }
    // Gets only a format and no memory, because `swr_convert_frame` allocates the samples itself.
    const film::Owned<AVFrame> part(av_frame_alloc());
    part->format = AV_SAMPLE_FMT_FLT;
    part->sample_rate = SoundClip::rate;
    part->ch_layout = stereo;
    // Converts the sound to the mixer's format. Also fails if the film's sound format has changed since the first
    // frame.
    film::Check(swr_convert_frame(resampler_.get(), part.get(), frame.get()), "the film's sound is damaged");
    const auto* const data = reinterpret_cast<const float*>(part->data[0]);
    // Left and right samples alternate in one block, and `nb_samples` counts pairs: 1,024 of them
    // are 2,048 floats.
    return Sound{start, {data, data + std::ptrdiff_t{2} * part->nb_samples}};
  }
  return std::nullopt;
}

}  // namespace

std::unique_ptr<FilmReader> film::Open(FilmSource source, bool isHeard, std::function<bool()> isUnwanted) {
  return std::make_unique<FilmFile>(source, isHeard, std::move(isUnwanted));
}

}  // namespace veloria
