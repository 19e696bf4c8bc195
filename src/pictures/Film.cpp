/*
 * Takes a WebM file apart and decodes it with libvpx and libopus. Film::Read runs the parser over
 * the bytes, which it pulls through Bytes while Tracks gathers the packets by track. The sound is
 * then unpacked whole, but the pictures stay packed until a FilmDecoder gets them. Its Read and
 * Show share one codec context: frames have to go in by their order in the film, since later ones
 * build on earlier ones, and Show turns what the codec has ready into RGBA.
 */
#include "pictures/Film.h"

#include <opus/opus.h>
#include <vpx/vp8dx.h>
#include <vpx/vpx_decoder.h>
#include <webm/callback.h>
#include <webm/reader.h>
#include <webm/webm_parser.h>

#include <algorithm>

#include "base/Error.h"

namespace veloria {

namespace {

constexpr int opusRate = 48000;

// Feeds the parser from memory. The bytes are only viewed, so they must stay alive until the
// parser is done.
class Bytes : public webm::Reader {
 public:
  explicit Bytes(std::string_view bytes) : bytes_(bytes) {}

  webm::Status Read(std::size_t count, std::uint8_t* buffer, std::uint64_t* done) override {
    const std::size_t part = std::min(count, bytes_.size() - at_);
    std::copy_n(bytes_.data() + at_, part, buffer);
    return Advance(part, count, done);
  }
  webm::Status Skip(std::uint64_t count, std::uint64_t* done) override {
    return Advance(std::min<std::uint64_t>(count, bytes_.size() - at_), count, done);
  }
  std::uint64_t Position() const override { return at_; }

 private:
  // With 10 bytes left and 16 wanted, part is 10 and the answer is kOkPartial; the next call finds
  // nothing left and answers kEndOfFile.
  webm::Status Advance(std::uint64_t part, std::uint64_t wanted, std::uint64_t* done) {
    using Code = webm::Status::Code;
    at_ += static_cast<std::size_t>(part);
    *done = part;
    return webm::Status(part == wanted ? Code::kOkCompleted : part > 0 ? Code::kOkPartial : Code::kEndOfFile);
  }

  std::string_view bytes_;
  std::size_t at_ = 0;
};

// Takes the packets of the first film track and the first Opus track out of the file.
class Tracks : public webm::Callback {
 public:
  Film film;
  std::vector<std::string> sounds;

 private:
  using Status = webm::Status;
  static Status Go() { return Status(Status::kOkCompleted); }

  Status OnInfo(const webm::ElementMetadata&, const webm::Info& info) override {
    // The scale is in nanoseconds: 1000000 makes a tick of 0.001 seconds, which tick_ also holds
    // when the file says nothing.
    tick_ = static_cast<double>(info.timecode_scale.value()) / 1e9;
    return Go();
  }
  Status OnTrackEntry(const webm::ElementMetadata&, const webm::TrackEntry& track) override {
    const std::string& codec = track.codec_id.value();
    const std::uint64_t number = track.track_number.value();
    // Zero stands for a track that hasn't been found, so the first fitting one is kept and later
    // ones are passed over.
    if (filmTrack_ == 0 && (codec == "V_VP8" || codec == "V_VP9")) {
      filmTrack_ = number;
      film.isVp9 = codec == "V_VP9";
    }
    if (soundTrack_ == 0 && codec == "A_OPUS") soundTrack_ = number;
    return Go();
  }
  Status OnClusterBegin(const webm::ElementMetadata&, const webm::Cluster& cluster, webm::Action* action) override {
    clusterTime_ = cluster.timecode.value();
    *action = webm::Action::kRead;
    return Go();
  }
  Status OnSimpleBlockBegin(const webm::ElementMetadata&, const webm::SimpleBlock& block,
                            webm::Action* action) override {
    return Begin(block, action);
  }
  Status OnBlockBegin(const webm::ElementMetadata&, const webm::Block& block, webm::Action* action) override {
    return Begin(block, action);
  }
  Status Begin(const webm::Block& block, webm::Action* action) {
    track_ = block.track_number;
    // A block's timecode counts from its cluster and may be negative: cluster 5000 and block -20
    // make 4.98 seconds at 0.001 a tick. Track 0 is skipped below, as it would match a track that
    // hasn't been found.
    time_ = (static_cast<double>(clusterTime_) + block.timecode) * tick_;
    *action =
        track_ != 0 && (track_ == filmTrack_ || track_ == soundTrack_) ? webm::Action::kRead : webm::Action::kSkip;
    return Go();
  }
  Status OnFrame(const webm::FrameMetadata&, webm::Reader* reader, std::uint64_t* left) override {
    // The file itself states this size, so no more than largestFrame is reserved for it. A larger
    // frame then fails the next check, as an empty one does, and Film::Read throws.
    std::string data(static_cast<std::size_t>(std::min<std::uint64_t>(*left, largestFrame)), '\0');
    std::uint64_t done = 0;
    if (data.empty() || data.size() < *left) return Status(Status::kNotEnoughMemory);
    const Status status = reader->Read(data.size(), reinterpret_cast<std::uint8_t*>(data.data()), &done);
    *left -= done;
    // A frame that the end of the file cuts off is dropped. Film::Read accepts this status and
    // keeps the frames before it.
    if (!status.completed_ok()) return Status(Status::kEndOfFile);
    if (track_ == soundTrack_) {
      sounds.push_back(std::move(data));
    } else {
      film.frames.push_back({static_cast<float>(time_), std::move(data)});
    }
    return Go();
  }

  static constexpr std::size_t largestFrame = 8u << 20;
  double tick_ = 0.001;
  double time_ = 0;
  std::uint64_t clusterTime_ = 0;
  std::uint64_t track_ = 0, filmTrack_ = 0, soundTrack_ = 0;
};

Sound Unpack(const std::vector<std::string>& packets) {
  // An Opus packet lasts 120 ms at most, so at 48000 Hz part needs room for 5760 samples in each
  // channel.
  constexpr int channels = 2, longest = opusRate * 120 / 1000;
  int problem = OPUS_OK;
  const std::unique_ptr<OpusDecoder, void (*)(OpusDecoder*)> decoder(opus_decoder_create(opusRate, channels, &problem),
                                                                     opus_decoder_destroy);
  if (packets.empty() || problem != OPUS_OK) return {};
  std::vector<float> samples, part(static_cast<std::size_t>(longest * channels));
  for (const std::string& packet : packets) {
    const int count = opus_decode_float(decoder.get(), reinterpret_cast<const unsigned char*>(packet.data()),
                                        static_cast<int>(packet.size()), part.data(), longest, 0);
    // The count is for one channel, hence the factor. It is negative for a damaged packet, which
    // is left out while the others are still heard.
    if (count > 0) samples.insert(samples.end(), part.begin(), part.begin() + count * channels);
  }
  return SoundClip::FromSamples(samples, channels, opusRate);
}

}  // namespace

std::shared_ptr<const Film> Film::Read(std::string_view bytes) {
  Bytes reader(bytes);
  Tracks tracks;
  const webm::Status status = webm::WebmParser().Feed(&tracks, &reader);
  // What a file that breaks off has shown until then can be seen.
  if (!status.completed_ok() && status.code != webm::Status::kEndOfFile) {
    throw Error("the film can't be read: " + std::to_string(status.code));
  }
  const auto film = std::make_shared<Film>(std::move(tracks.film));
  if (film->frames.empty()) throw Error("the film has no pictures");
  const float last = film->frames.back().time;
  // Nothing follows the last picture to tell how long it is seen, so it gets the average distance,
  // but at least 0.04 seconds. With 50 frames and the last at 4.9, the length is 4.9 + 0.098.
  film->length = last + std::max(0.04f, last / static_cast<float>(film->frames.size()));
  film->sound = Unpack(tracks.sounds);
  return film;
}

FilmDecoder::FilmDecoder(bool isVp9) {
  auto* const codec = new vpx_codec_ctx_t();
  // The owner is set before the codec is opened, so the context is also freed when the constructor
  // throws.
  codec_ = {codec, [](vpx_codec_ctx_t* used) {
              vpx_codec_destroy(used);
              delete used;
            }};
  if (vpx_codec_dec_init(codec, isVp9 ? vpx_codec_vp9_dx() : vpx_codec_vp8_dx(), nullptr, 0) != VPX_CODEC_OK) {
    throw Error("there is no decoder for the film");
  }
}

void FilmDecoder::Read(const Film::Frame& frame) {
  const auto* const data = reinterpret_cast<const std::uint8_t*>(frame.data.data());
  if (vpx_codec_decode(codec_.get(), data, static_cast<unsigned>(frame.data.size()), nullptr, 0) != VPX_CODEC_OK) {
    throw Error("a picture of the film is damaged");
  }
}

FilmDecoder::Pixels FilmDecoder::Show() {
  constexpr unsigned largest = 2048;
  vpx_codec_iter_t place = nullptr;
  const vpx_image_t* const image = vpx_codec_get_frame(codec_.get(), &place);
  // A packet may yield no picture to show; the caller then gets a width and height of 0.
  if (!image) return {};
  // The code below reads 8-bit planes with halved colour planes and nothing else. The limit keeps
  // the result within 2048 * 2048 * 4 bytes.
  if (image->fmt != VPX_IMG_FMT_I420 || image->d_w > largest || image->d_h > largest) {
    throw Error("the film's pictures are too large or have unknown colours");
  }
  Pixels pixels{static_cast<int>(image->d_w), static_cast<int>(image->d_h), {}};
  pixels.colors.resize(std::size_t{4} * image->d_w * image->d_h);
  std::uint8_t* out = pixels.colors.data();
  // Rows are found by the stride, which may be larger than the width.
  const auto at = [&](int plane, int x, int y) { return image->planes[plane][y * image->stride[plane] + x]; };
  const auto color = [](int value) { return static_cast<std::uint8_t>(std::clamp(value >> 8, 0, 255)); };
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) {
      // BT.601 in whole numbers with 8 bits of fraction, where 128 rounds. Light of 235 with
      // neutral colours gives (298 * 219 + 128) >> 8 = 255, and light of 16 gives 0.
      const int light = 298 * (at(0, x, y) - 16) + 128;
      // Two by two pixels share one value in each colour plane.
      const int blue = at(1, x / 2, y / 2) - 128, red = at(2, x / 2, y / 2) - 128;
      *out++ = color(light + 409 * red);
      *out++ = color(light - 100 * blue - 208 * red);
      *out++ = color(light + 516 * blue);
      *out++ = 255;
    }
  }
  return pixels;
}

}  // namespace veloria
