/*
 * Packs a film's pictures and sound into one MP4 or WebM file. The constructor opens an encoder
 * for each track and writes the file's header. After that, `AddPicture` converts and encodes each
 * picture at once, while `AddSound` converts samples and queues them until they fill a piece of
 * the encoder's size. Both end in `Encode`, which writes the finished packets to the file they
 * share. `Finish` must be the last call: it sends the rest of the queue, empties both encoders and
 * completes the file.
 */
#include <algorithm>
#include <functional>

#include "engine/sound/SoundClip.h"
#include "ui/pictures/films/FilmLibrary.h"

namespace veloria {

namespace {

class WrittenFilm : public FilmWriter {
 public:
  WrittenFilm(const std::string& path, const Format& format);
  void AddPicture(std::span<const std::uint8_t> colors) override;
  void AddSound(std::span<const float> samples) override;
  void Finish() override;

 private:
  // The file is closed first, because `pb` is a field of the object that is freed next. If the
  // constructor throws before opening the file, `pb` is still null and `avio_closep` does nothing.
  struct Close {
    void operator()(AVFormatContext* format) const {
      avio_closep(&format->pb);
      avformat_free_context(format);
    }
  };
  struct Track {
    // Belongs to `format_`, which frees it.
    AVStream* stream = nullptr;
    film::Owned<AVCodecContext> codec;
    // Also serves as the next frame's `pts`, since a codec's time base here lasts exactly one
    // picture or one sample.
    std::int64_t time = 0;  // how many pictures or sound samples were already written to the film's file
  };

  void Begin(Track& track, const char* encoder, const std::function<void(AVCodecContext&)>& prepare) {
    const AVCodec* const codec = avcodec_find_encoder_by_name(encoder);
    if (!codec) throw Error(std::string("there is no encoder named ") + encoder);
    track.codec.reset(avcodec_alloc_context3(codec));
    prepare(*track.codec);
    // Some containers, such as MP4, keep the encoder's setup data in the file's header instead of
    // in the packets. The encoder must know this before it is opened.
    if (format_->oformat->flags & AVFMT_GLOBALHEADER) track.codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    film::Check(avcodec_open2(track.codec.get(), codec, nullptr), "the film can't be packed");
    track.stream = avformat_new_stream(format_.get(), nullptr);
    track.stream->time_base = track.codec->time_base;
    // Copied only after the encoder is open, because opening it produces the setup data that the
    // header needs.
    film::Check(avcodec_parameters_from_context(track.stream->codecpar, track.codec.get()), "the film can't be packed");
  }

  // Encodes a picture or a piece of sound, and writes the result to the file. A null frame ends the track.
  void Encode(Track& track, AVFrame* frame) {
    film::Check(avcodec_send_frame(track.codec.get(), frame), "the film can't be packed");
    const film::Owned<AVPacket> packet(av_packet_alloc());
    // A frame may yield no packet or several, since an encoder can hold frames back. A negative
    // result ends the loop: the encoder wants more input or, after a null frame, has nothing left.
    while (avcodec_receive_packet(track.codec.get(), packet.get()) >= 0) {
      packet->stream_index = track.stream->index;
      // Writing the header may change the stream's time base. WebM counts milliseconds, so picture
      // 3 at 30 pictures a second gets the time 100.
      av_packet_rescale_ts(packet.get(), track.codec->time_base, track.stream->time_base);
      // Takes over the packet's data and leaves the packet blank, so the loop can fill it again.
      film::Check(av_interleaved_write_frame(format_.get(), packet.get()), "the film can't be written");
    }
  }

  // Encoders need sound in pieces of a fixed size. Only the last piece may be shorter.
  void EncodeSound(int smallest) {
    AVCodecContext& codec = *sound_.codec;
    // With a `frame_size` of 1024 and 2500 samples waiting, a `smallest` of 1024 sends two pieces
    // and keeps 452. A `smallest` of 1 then sends those too.
    while (av_audio_fifo_size(waiting_.get()) >= smallest) {
      const film::Owned<AVFrame> frame(av_frame_alloc());
      frame->nb_samples = std::min(codec.frame_size, av_audio_fifo_size(waiting_.get()));
      frame->format = codec.sample_fmt;
      frame->sample_rate = codec.sample_rate;
      av_channel_layout_copy(&frame->ch_layout, &codec.ch_layout);
      film::Check(av_frame_get_buffer(frame.get(), 0), "no memory for a sound");
      av_audio_fifo_read(waiting_.get(), reinterpret_cast<void**>(frame->extended_data), frame->nb_samples);
      frame->pts = sound_.time;
      sound_.time += frame->nb_samples;
      Encode(sound_, frame.get());
    }
  }

  Track pictures_, sound_;
  film::Owned<SwsContext> scaler_;
  film::Owned<SwrContext> resampler_;
  // Holds samples already converted to the encoder's format and rate.
  film::Owned<AVAudioFifo> waiting_;
  std::unique_ptr<AVFormatContext, Close> format_;
};

WrittenFilm::WrittenFilm(const std::string& path, const Format& format) {
  film::BeQuiet();
  const bool isMp4 = path.ends_with(".mp4");
  // Sound samples in a second; the only rate that all audio encoders used here support.
  constexpr int soundRate = 48000;
  AVFormatContext* made = nullptr;
  film::Check(avformat_alloc_output_context2(&made, nullptr, isMp4 ? "mp4" : "webm", path.c_str()),
              "the film can't be written");
  format_.reset(made);
  Begin(pictures_, isMp4 ? "libx264" : "libvpx", [&](AVCodecContext& codec) {
    codec.width = format.width;
    codec.height = format.height;
    codec.pix_fmt = AV_PIX_FMT_YUV420P;
    codec.time_base = {1, format.rate};
    codec.framerate = {format.rate, 1};
    // 640 by 360 at 30 pictures a second gives 384,000 bits a second; 1280 by 720 would give
    // 1,536,000 and is capped. The product is computed in 64 bits so that it doesn't overflow an
    // `int`.
    codec.bit_rate = std::min<std::int64_t>(1'200'000, std::int64_t{format.width} * format.height * format.rate / 18);
    codec.gop_size = 2 * format.rate;
    if (isMp4) {
      av_opt_set(codec.priv_data, "preset", "veryfast", 0);
    } else {
      // Sets the video encoder's speed. If the encoder were quicker, or didn't look ahead, moving parts of the picture
      // would turn into blocks.
      av_opt_set(codec.priv_data, "deadline", "good", 0);
      av_opt_set_int(codec.priv_data, "cpu-used", 2, 0);
      av_opt_set_int(codec.priv_data, "lag-in-frames", 25, 0);
    }
  });
  pictures_.stream->avg_frame_rate = {format.rate, 1};
  // The pixels stay as they are, and the player turns them. The matrix must be set before the
  // header is written.
  if (format.turns != 0) film::SetTurn(*pictures_.stream, 90.0 * format.turns);
  Begin(sound_, isMp4 ? "aac" : "libopus", [&](AVCodecContext& codec) {
    // The sample format that each audio encoder prefers.
    codec.sample_fmt = isMp4 ? AV_SAMPLE_FMT_FLTP : AV_SAMPLE_FMT_S16;
    codec.sample_rate = soundRate;
    codec.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    codec.time_base = {1, soundRate};
    codec.bit_rate = 96'000;
  });
  AVCodecContext& heard = *sound_.codec;
  SwrContext* resampler = nullptr;
  // The output's layout, format and rate come first, then the input's: interleaved stereo floats
  // at the clip's rate.
  film::Check(swr_alloc_set_opts2(&resampler, &heard.ch_layout, heard.sample_fmt, soundRate, &heard.ch_layout,
                                  AV_SAMPLE_FMT_FLT, SoundClip::rate, 0, nullptr),
              "the film's sound can't be packed");
  resampler_.reset(resampler);
  film::Check(swr_init(resampler), "the film's sound can't be packed");
  waiting_.reset(av_audio_fifo_alloc(heard.sample_fmt, 2, soundRate));
  // Opened only after both encoders, so that a failure there leaves an existing file untouched.
  film::Check(avio_open(&format_->pb, path.c_str(), AVIO_FLAG_WRITE), "the film can't be written");
  // A browser begins with what tells where the pictures lie, and would have to ask for the end of the file first.
  if (isMp4) av_opt_set(format_->priv_data, "movflags", "+faststart", 0);
  film::Check(avformat_write_header(format_.get(), nullptr), "the film can't be written");
}

void WrittenFilm::AddPicture(std::span<const std::uint8_t> colors) {
  const AVCodecContext& codec = *pictures_.codec;
  // `sws_scale` trusts the sizes it is given and would read past the end of a shorter buffer.
  if (colors.size() !=
      std::size_t{4} * static_cast<std::size_t>(codec.width) * static_cast<std::size_t>(codec.height)) {
    throw Error("the film's pictures have another size");
  }
  const film::Owned<AVFrame> frame(av_frame_alloc());
  frame->format = codec.pix_fmt;
  frame->width = codec.width;
  frame->height = codec.height;
  film::Check(av_frame_get_buffer(frame.get(), 0), "no memory for a picture");
  // Reuses the old scaler if its settings still fit, and otherwise frees it. Hence `release`:
  // `reset` must not free it a second time.
  scaler_.reset(sws_getCachedContext(scaler_.release(), codec.width, codec.height, AV_PIX_FMT_RGBA, codec.width,
                                     codec.height, codec.pix_fmt, SWS_BILINEAR, nullptr, nullptr, nullptr));
  const std::uint8_t* const from[] = {colors.data()};
  const int rowSize[] = {4 * codec.width};
  film::Check(sws_scale(scaler_.get(), from, rowSize, 0, codec.height, frame->data, frame->linesize),
              "the film's picture can't be packed");
  frame->pts = pictures_.time++;
  Encode(pictures_, frame.get());
}

void WrittenFilm::AddSound(std::span<const float> samples) {
  const auto count = static_cast<int>(samples.size() / 2);
  const film::Owned<AVFrame> part(av_frame_alloc());
  // An upper limit that includes samples the resampler still holds; `made` is the true number.
  part->nb_samples = swr_get_out_samples(resampler_.get(), count);
  part->format = sound_.codec->sample_fmt;
  av_channel_layout_copy(&part->ch_layout, &sound_.codec->ch_layout);
  if (count == 0 || part->nb_samples <= 0) return;
  film::Check(av_frame_get_buffer(part.get(), 0), "no memory for a sound");
  const auto* from = reinterpret_cast<const std::uint8_t*>(samples.data());
  const int made = film::Check(swr_convert(resampler_.get(), part->extended_data, part->nb_samples, &from, count),
                               "no sound can be made");
  av_audio_fifo_write(waiting_.get(), reinterpret_cast<void**>(part->extended_data), made);
  EncodeSound(sound_.codec->frame_size);
}

void WrittenFilm::Finish() {
  // Must precede the null frames, after which an encoder accepts no more input.
  EncodeSound(1);
  Encode(pictures_, nullptr);
  Encode(sound_, nullptr);
  film::Check(av_write_trailer(format_.get()), "the film can't be written");
}

}  // namespace

std::unique_ptr<FilmWriter> film::Write(const std::string& path, const FilmWriter::Format& format) {
  return std::make_unique<WrittenFilm>(path, format);
}

}  // namespace veloria
