/*
 * Writes small films, reads them back and checks what is seen and heard. SmallFilm supplies areas
 * of known brightness, and LightAt measures them well away from their edges, with limits that
 * leave room for the loss in compression. The reader is tested by itself, also with turned, broken
 * and foreign bytes. The player is then driven by steps of the world and of the mixer, whose clock
 * has to be moved by hand.
 */
#include <cmath>
#include <filesystem>

#include "engine/draw/Image.h"
#include "engine/platform/Files.h"
#include "engine/sound/AudioSource.h"
#include "pictures/FilmPlayer.h"
#include "pictures/FilmWriter.h"
#include "tests/services/Fixture.h"

namespace veloria {
namespace {

// The sides differ so that a picture turned by a quarter can be told by its width.
constexpr int width = 64, height = 48, rate = 10;

// A second that is bright and then dark, with a dark left half throughout, and a tone as long.
FilmFile SmallFilm(const std::string& ending, int turns = 0) {
  // The process id keeps tests that run side by side from writing to the same file. The ending is
  // all that tells the writer which kind of film is wanted.
  const std::string path = std::filesystem::temp_directory_path() / ("small-film-" + std::to_string(getpid()) + ending);
  FilmWriter writer(path, {width, height, rate, turns});
  for (int i = 0; i < rate; ++i) {
    std::vector<std::uint8_t> colors(std::size_t{4} * width * height, 0);
    for (std::size_t at = 0; at < colors.size(); ++at) {
      // Four bytes make a pixel: byte 164 belongs to pixel 41 of the first row, which is in the
      // right half. Pictures 0 to 4 are bright there, 5 to 9 wholly dark.
      if (i < rate / 2 && at / 4 % width >= width / 2) colors[at] = 255;
    }
    writer.AddPicture(colors);
    std::vector<float> tone(std::size_t{2} * SoundClip::rate / rate);
    // Two neighbouring values are the two channels of one moment; halving the index gives both the
    // same height. The wave starts afresh with each picture.
    for (std::size_t at = 0; at < tone.size(); ++at) tone[at] = 0.5f * std::sin(static_cast<float>(at / 2) * 0.06f);
    writer.AddSound(tone);
  }
  writer.Finish();
  // Finish has to come first, or the end of the film would be missing. The bytes are held in
  // memory from here on, so the file can go at once.
  const std::string bytes = ReadFile(path).value();
  std::filesystem::remove(path);
  return std::make_shared<const std::string>(bytes);
}

// One channel is enough, because the pictures are grey. In a picture 64 wide, the point (56, 24)
// is at 4 * (24 * 64 + 56) = 6368.
int LightAt(const FilmReader::Picture& picture, int x, int y) {
  return picture.colors.at(static_cast<std::size_t>(4 * (y * picture.width + x)));
}

// An MP4 has its index at the end.
TEST(Film, IsSeenAndHeard) {
  for (const char* const ending : {".webm", ".mp4"}) {
    SCOPED_TRACE(ending);
    const FilmFile file = SmallFilm(ending);
    const Sound sound = FilmReader::ReadSound(file);
    EXPECT_NEAR(sound.Clip()->Length(), 1, 0.1f);
    EXPECT_GT(*std::ranges::max_element(sound.Clip()->samples), 0.3f);

    FilmReader reader(file);
    // The second round shows that Rewind makes a reader usable again after it has reached the last
    // picture.
    for (int round = 0; round < 2; ++round) {
      const FilmReader::Picture bright = reader.PictureAt(0.2f);
      EXPECT_EQ(bright.width, width);
      EXPECT_EQ(bright.height, height);
      // At ten pictures a second the one shown at 0.2 lasts until 0.3.
      EXPECT_NEAR(bright.end, 0.3f, 0.02f);
      EXPECT_LT(LightAt(bright, 8, 24), 40);
      EXPECT_GT(LightAt(bright, 56, 24), 215);
      // A time far behind the end gives the last picture, whose end is that of the film.
      const FilmReader::Picture dark = reader.PictureAt(5);
      EXPECT_TRUE(dark.isLast);
      EXPECT_NEAR(dark.end, 1, 0.02f);
      EXPECT_LT(LightAt(dark, 56, 24), 40);
      reader.Rewind();
    }
  }
}

TEST(Film, OneThatWasStoredLyingStandsUpright) {
  // The bright half is at the right: a quarter to the right brings it to the foot, and so on.
  struct Case {
    int turns, x, y;
  };
  for (const auto& [turns, x, y] : {Case{1, 24, 56}, Case{2, 8, 24}, Case{3, 24, 8}}) {
    SCOPED_TRACE(turns);
    const FilmReader::Picture picture = FilmReader(SmallFilm(".mp4", turns)).PictureAt(0);
    ASSERT_EQ(picture.width, turns == 2 ? width : height);
    EXPECT_GT(LightAt(picture, x, y), 215);
    // The point opposite through the middle must be dark: (24, 56) in a picture of 48 x 64 has
    // (23, 7) as its counterpart.
    EXPECT_LT(LightAt(picture, picture.width - 1 - x, picture.height - 1 - y), 40);
  }
}

TEST(Film, WhatIsNoneIsRefused) {
  const std::string film = *SmallFilm(".webm");
  const auto open = [](const std::string& bytes) { return FilmReader(std::make_shared<const std::string>(bytes)); };
  EXPECT_THROW(open(""), Error);
  EXPECT_THROW(open("<html>not here</html>"), Error);
  // A playlist names other files to be played, but a film has to consist of the bytes that were
  // handed over.
  EXPECT_THROW(open("#EXTM3U\n#EXT-X-TARGETDURATION:5\n#EXTINF:5,\nfile:///etc/hostname\n"), Error);
  // Sixty bytes are too few to open, unlike the half of a film below.
  EXPECT_THROW(open(film.substr(0, 60)), Error);
  // One that breaks off is seen as far as it goes.
  EXPECT_GT(LightAt(open(film.substr(0, film.size() / 2)).PictureAt(0), 56, 24), 215);
}

class FilmPlayerTest : public ServicesTest {
 protected:
  void SetUp() override {
    ServicesTest::SetUp();
    Object& object = Object::Create("film");
    object.SetSize({width, height});
    player = &object.Add<FilmPlayer>();
    player->screen = object.Add<RawImage>();
    player->speaker = object.Add<AudioSource>();
  }
  FilmPlayer* player = nullptr;
};

TEST_F(FilmPlayerTest, GoesOnWithItsSoundAfterItWasHidden) {
  const AudioSource& speaker = *player->speaker;
  // Moves the mixer by 0.01 seconds whenever the condition is asked. The window of 0.05 to either
  // side is wider than that step, so the wanted position can't be jumped over.
  const auto reaches = [&](float seconds) {
    StepUntil([&] {
      Mixer::Get().Advance(0.01);
      return speaker.IsPlaying() && std::abs(speaker.Position() - seconds) < 0.05f;
    });
  };
  player->Open(SmallFilm(".webm"));
  reaches(0.4f);
  player->GetObject().SetActive(false);
  // A second goes by while the film is hidden. The sound has to go on near 0.4 afterwards, neither
  // from the start nor a second further.
  for (int i = 0; i < 10; ++i) world.Step(0.1);
  EXPECT_FALSE(speaker.IsPlaying());
  player->GetObject().SetActive(true);
  world.Step(0.01);
  EXPECT_TRUE(speaker.IsPlaying());
  EXPECT_NEAR(speaker.Position(), 0.4f, 0.1f);
  // After its end it begins again.
  reaches(0.9f);
  reaches(0.2f);
}

TEST_F(FilmPlayerTest, TellsThatAFilmIsDamaged) {
  int failures = 0;
  player->failed.Add(*player, [&] { ++failures; });
  player->Open(std::make_shared<const std::string>("no film"));
  // Damage is reported through the event during a later step and not thrown by Open, so the
  // listener is added first and the world is stepped until it is called.
  StepUntil([&] { return failures == 1; });
  EXPECT_FALSE(player->File());
}

}  // namespace
}  // namespace veloria
