#include <gtest/gtest.h>
#include <opus/opus.h>
#include <vpx/vp8cx.h>
#include <vpx/vpx_encoder.h>

#include "base/Error.h"
#include "pictures/Film.h"

namespace veloria {
namespace {

constexpr int width = 64, height = 48;

// The format's elements: what it is, how long, and what is in it.
std::string Number(std::uint32_t number) {
  std::string bytes;
  for (int i = 3; i >= 0; --i) bytes += static_cast<char>(number >> (8 * i));
  return bytes;
}
std::string Element(const std::string& id, const std::string& content) {
  return id + Number(0x10000000u | static_cast<std::uint32_t>(content.size())) + content;
}
std::string Track(int number, int kind, const std::string& codec) {
  return Element("\xAE", Element("\xD7", Number(number)) + Element("\x73\xC5", Number(number)) +
                             Element("\x83", Number(kind)) + Element("\x86", codec));
}
std::string Block(int track, int time, const std::string& data) {
  return Element(
      "\xA3",
      std::string{static_cast<char>(0x80 | track), static_cast<char>(time >> 8), static_cast<char>(time), '\0'} + data);
}

std::string Encoded(int grey) {
  vpx_codec_enc_cfg_t config;
  vpx_codec_enc_config_default(vpx_codec_vp8_cx(), &config, 0);
  config.g_w = width;
  config.g_h = height;
  vpx_codec_ctx_t codec;
  vpx_codec_enc_init(&codec, vpx_codec_vp8_cx(), &config, 0);
  vpx_image_t* const image = vpx_img_alloc(nullptr, VPX_IMG_FMT_I420, width, height, 1);
  for (int plane = 0; plane < 3; ++plane) {
    const int rows = plane == 0 ? height : height / 2;
    std::fill_n(image->planes[plane], image->stride[plane] * rows, static_cast<std::uint8_t>(plane == 0 ? grey : 128));
  }
  vpx_codec_encode(&codec, image, 0, 1, 0, VPX_DL_REALTIME);
  vpx_codec_iter_t place = nullptr;
  const vpx_codec_cx_pkt_t* const packet = vpx_codec_get_cx_data(&codec, &place);
  const std::string data(static_cast<const char*>(packet->data.frame.buf), packet->data.frame.sz);
  vpx_img_free(image);
  vpx_codec_destroy(&codec);
  return data;
}

// A fiftieth of a second.
std::string Tone() {
  constexpr int count = 960;
  std::vector<float> samples(count);
  for (int i = 0; i < count; ++i)
    samples[static_cast<std::size_t>(i)] = 0.5f * std::sin(static_cast<float>(i) * 0.0654f);
  OpusEncoder* const encoder = opus_encoder_create(48000, 1, OPUS_APPLICATION_AUDIO, nullptr);
  std::string data(4000, '\0');
  data.resize(static_cast<std::size_t>(opus_encode_float(
      encoder, samples.data(), count, reinterpret_cast<unsigned char*>(data.data()), static_cast<int>(data.size()))));
  opus_encoder_destroy(encoder);
  return data;
}

// Two pictures, half a second each, and a tone as long.
std::string SmallFilm() {
  std::string blocks = Element("\xE7", Number(0)) + Block(1, 0, Encoded(235)) + Block(1, 500, Encoded(16));
  for (int i = 0; i < 50; ++i) blocks += Block(2, i * 20, Tone());
  const std::string tracks = Track(1, 1, "V_VP8") + Track(2, 2, "A_OPUS");
  return Element("\x1A\x45\xDF\xA3", Element("\x42\x82", "webm")) +
         Element("\x18\x53\x80\x67", Element("\x16\x54\xAE\x6B", tracks) + Element("\x1F\x43\xB6\x75", blocks));
}

TEST(Film, IsSeenAndHeard) {
  const auto film = Film::Read(SmallFilm());
  ASSERT_EQ(film->frames.size(), 2u);
  EXPECT_FLOAT_EQ(film->frames[1].time, 0.5f);
  EXPECT_NEAR(film->length, 0.75f, 0.3f);
  EXPECT_NEAR(film->sound.Clip()->Length(), 1, 0.05f);
  EXPECT_GT(*std::ranges::max_element(film->sound.Clip()->samples), 0.3f);

  FilmDecoder decoder(film->isVp9);
  for (const auto& [frame, light] : {std::pair(0, 255), std::pair(1, 0), std::pair(0, 255)}) {
    decoder.Read(film->frames[static_cast<std::size_t>(frame)]);
    const FilmDecoder::Pixels pixels = decoder.Show();
    EXPECT_EQ(pixels.width, width);
    EXPECT_EQ(pixels.height, height);
    EXPECT_NEAR(pixels.colors.at(0), light, 3);
    EXPECT_EQ(pixels.colors.at(3), 255);
  }
}

TEST(Film, WhatIsNoneIsRefused) {
  const std::string film = SmallFilm();
  EXPECT_THROW(Film::Read(""), Error);
  EXPECT_THROW(Film::Read("<html>not here</html>"), Error);
  EXPECT_THROW(Film::Read(film.substr(0, 60)), Error);
  // One that breaks off is seen as far as it goes.
  EXPECT_EQ(Film::Read(film.substr(0, film.size() / 2))->frames.size(), 2u);
  EXPECT_THROW(FilmDecoder(false).Read({0, "damaged"}), Error);
}

}  // namespace
}  // namespace veloria
