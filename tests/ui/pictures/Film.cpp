/*
 * Decodes small generated films with FilmReader and plays them with FilmPlayer. The reader's tests
 * ask for pictures and sound one after the other and compare times, sizes and brightness. The
 * player's tests move time forward themselves through PlayUntil and watch the position, the
 * loudness and the count of ends and failures. The films are 64 x 48 pixels with a dark left half,
 * while the right half is bright during the first half of each second.
 */
#include "engine/draw/Image.h"
#include "engine/sound/AudioSource.h"
#include "tests/services/Fixture.h"
#include "tests/ui/pictures/SmallFilm.h"
#include "ui/pictures/FilmPlayer.h"

namespace veloria {
namespace {

using namespace smallfilm;

std::unique_ptr<FilmReader> Read(FilmBytes film) { return FilmReader::Open({.bytes = std::move(film)}, true); }

// A pixel takes four bytes, and the first one stands for its brightness. In a picture 64 wide, the
// point 8, 24 is at 4 * (24 * 64 + 8) = 6176. A point beyond the last row throws instead of
// reading past the end.
int LightAt(const FilmReader::Picture& picture, int x, int y) {
  return picture.colors.at(static_cast<std::size_t>(4 * (y * picture.width + x)));
}

// Reads two films, a WebM and an MP4 file. The MP4 file has its index at the end, and not at the beginning.
TEST(Film, IsSeenAndHeard) {
  for (const char* const ending : {".webm", ".mp4"}) {
    SCOPED_TRACE(ending);
    const auto reader = Read(Make(ending, 0, 3));
    EXPECT_NEAR(reader->Length(), 3, 0.1f);
    // The order includes a jump back, from 2 to 1, after the film was read to its end.
    for (const float from : {0.0f, 2.0f, 1.0f}) {
      reader->Seek(from);
      int number = -1;
      while (const auto picture = reader->NextPicture({})) {
        // The start time becomes the picture's number, which must then grow by one, so that no
        // picture is lost or repeated.
        const int next = static_cast<int>(std::lround(picture->start * rate));
        if (number < 0) EXPECT_NEAR(picture->start, from, 0.1f);
        if (number >= 0) EXPECT_EQ(next, number + 1);
        number = next;
        EXPECT_LT(LightAt(*picture, 8, 24), 40);
        EXPECT_EQ(LightAt(*picture, 56, 24) > 128, number % rate < rate / 2) << number;
      }
      EXPECT_EQ(number, 3 * rate - 1);
      std::size_t samples = 0;
      float loudest = 0, begins = -1;
      // The sound is read after all pictures and must still begin at the place of the last Seek.
      // Reading pictures must therefore not drop the sound that lies between them.
      while (const auto sound = reader->NextSound()) {
        if (begins < 0) begins = sound->start;
        samples += sound->samples.size();
        loudest = std::max(loudest, *std::ranges::max_element(sound->samples));
      }
      EXPECT_NEAR(begins, from, 0.05f);
      // The samples of two channels alternate, hence the division by 2. From second 2 on, one
      // second is left, which is 2 * SoundClip::rate samples.
      EXPECT_NEAR(static_cast<float>(samples) / 2 / SoundClip::rate, 3 - from, 0.1f);
      EXPECT_GT(loudest, 0.3f);
    }
    // Seeking to the very end still gives one picture, so that there is something to show.
    reader->Seek(3);
    EXPECT_TRUE(reader->NextPicture({})) << "the last picture";
    EXPECT_FALSE(reader->NextPicture({}));
  }
}

TEST(Film, OneThatWasStoredLyingStandsUpright) {
  // The right half of this film is bright. Each case turns the film to the right by so many quarter turns, and names a
  // point of the picture that must be bright then.
  struct Case {
    int turns, x, y;
  };
  for (const auto& [turns, x, y] : {Case{1, 24, 56}, Case{2, 8, 24}, Case{3, 24, 8}}) {
    SCOPED_TRACE(turns);
    const FilmReader::Picture picture = Read(Make(".mp4", turns))->NextPicture({}).value();
    // One or three quarter turns swap the sides, so the picture is 48 wide and 64 high. After one
    // turn the bright half is at the bottom: 24, 56 is bright and the opposite point 23, 7 is
    // dark.
    ASSERT_EQ(picture.width, turns == 2 ? width : height);
    EXPECT_GT(LightAt(picture, x, y), 215);
    EXPECT_LT(LightAt(picture, picture.width - 1 - x, picture.height - 1 - y), 40);
  }
}

TEST(Film, ComesAsLargeAsItIsShown) {
  const FilmBytes film = Make(".mp4");
  const auto size = [&](const FilmReader::View& view) {
    const FilmReader::Picture picture = Read(film)->NextPicture(view).value();
    return std::pair(picture.width, picture.height);
  };
  // Without the third value the whole picture must fit: 64 x 48 is halved to 32 x 24. With it the
  // space is filled and the rest is cut off. A picture is not enlarged, so 640 x 320 gives only
  // its shape, 2 to 1, which is 64 x 32.
  EXPECT_EQ(size({32, 32}), std::pair(32, 24));
  EXPECT_EQ(size({32, 32, true}), std::pair(32, 32));
  EXPECT_EQ(size({640, 320, true}), std::pair(64, 32));
  // If a wide film fills a narrow space, only the middle of its picture is visible. In this film that is half dark and
  // half bright.
  const FilmReader::Picture middle = Read(film)->NextPicture({16, 48, true}).value();
  // The columns 24 to 39 remain of 64, and the bright half begins at column 32. So 2 is the dark
  // column 26 and 13 is the bright column 37.
  EXPECT_LT(LightAt(middle, 2, 24), 40);
  EXPECT_GT(LightAt(middle, 13, 24), 215);
}

TEST(Film, WhatIsNoneIsRefused) {
  const std::string film = *Make(".webm");
  const auto open = [](const std::string& bytes) { return Read(std::make_shared<const std::string>(bytes)); };
  EXPECT_THROW(open(""), Error);
  EXPECT_THROW(open("<html>not here</html>"), Error);
  // A playlist is no film itself but names other files, here a local one, and must not be
  // followed.
  EXPECT_THROW(open("#EXTM3U\n#EXT-X-TARGETDURATION:5\n#EXTINF:5,\nfile:///etc/hostname\n"), Error);
  EXPECT_THROW(open(film.substr(0, 60)), Error);
  EXPECT_THROW(FilmReader::Open({.address = "file:///etc/hostname"}, true), Error);
  // If a part of the film's file is missing, the film is shown up to the last complete picture.
  EXPECT_GT(LightAt(open(film.substr(0, film.size() / 2))->NextPicture({}).value(), 56, 24), 215);
}

TEST(Film, IsReadFromItsServerWhileItPlays) {
  for (const char* const ending : {".webm", ".mp4"}) {
    SCOPED_TRACE(ending);
    const FilmBytes film = Make(ending, 0, 20);
    ASSERT_GT(film->size(), 100'000u);
    ScriptedServer server([&](const auto& request, auto& line) { Answer(request, line, *film, 20'000); });
    const auto reader = FilmReader::Open({.address = server.Url("/film")}, true);
    int pictures = 0;
    while (reader->NextPicture({})) ++pictures;
    EXPECT_EQ(pictures, 20 * rate);
    // The reader has reached the end by now, so this seek must go back and make it deliver
    // pictures again.
    reader->Seek(12);
    EXPECT_NEAR(reader->NextPicture({})->start, 12, 0.1f);
  }
}

TEST(Film, NobodyWaitsForASilentServer) {
  ScriptedServer server([](const auto&, auto& line) { line.Wait(60'000); });
  const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(50);
  // The reader asks this while it waits. It becomes true after 50 milliseconds, so opening must
  // fail long before the server's 60 seconds are over.
  const auto isUnwanted = [&] { return std::chrono::steady_clock::now() > end; };
  EXPECT_THROW(FilmReader::Open({.address = server.Url()}, true, isUnwanted), Error);
  EXPECT_LT(std::chrono::steady_clock::now(), end + std::chrono::seconds(5));
}

class FilmPlayerTest : public ServicesTest {
 protected:
  void SetUp() override {
    ServicesTest::SetUp();
    Object& object = Object::Create("film");
    object.SetSize({width, height});
    player = &object.Add<FilmPlayer>();
    player->screen = object.Add<RawImage>();
    player->finished.Add(*player, [&] { ++ends; });
    player->failed.Add(*player, [&] { ++failures; });
    // Keeps the loudest sample of the latest block, not of the whole film, so it falls back to 0
    // in silence. An empty block has no largest element to read and counts as silence.
    Mixer::Get().SetListener(
        [this](std::span<const float> heard) { loudest = heard.empty() ? 0 : *std::ranges::max_element(heard); });
  }
  void TearDown() override {
    // The listener refers to this fixture, while the mixer is shared, so it must be removed before
    // the fixture is gone.
    Mixer::Get().SetListener({});
    ServicesTest::TearDown();
  }
  // Plays the film at its normal speed until the condition is true.
  template <typename Condition>
  void PlayUntil(Condition isReached) {
    StepUntil([&] {
      Mixer::Get().Advance(0.01);
      return isReached();
    });
  }
  void Reach(float seconds) {
    // The position may lie on either side of the goal, so this also works after a jump or when a
    // repeated film begins again.
    PlayUntil([&] { return std::abs(player->Position() - seconds) < 0.05f; });
  }

  FilmPlayer* player = nullptr;
  int ends = 0;
  int failures = 0;
  std::atomic<float> loudest = 0;
};

TEST_F(FilmPlayerTest, GoesOnWithItsSoundAfterItWasHidden) {
  player->Open(Make(".webm"));
  Reach(0.4f);
  EXPECT_GT(loudest, 0.1f);
  player->GetObject().SetActive(false);
  // A second passes while the film is hidden. It must be silent and go on later from where it
  // stopped.
  for (int i = 0; i < 10; ++i) {
    world.Step(0.1);
    Mixer::Get().Advance(0.1);
  }
  EXPECT_EQ(loudest, 0);
  EXPECT_NEAR(player->Position(), 0.4f, 0.1f);
  player->GetObject().SetActive(true);
  PlayUntil([&] { return loudest > 0.1f; });
  EXPECT_NEAR(player->Position(), 0.4f, 0.1f);
  // Checks that a film which is repeated begins again at its end, and doesn't report that it has ended.
  Reach(0.9f);
  Reach(0.2f);
  EXPECT_EQ(ends, 0);
}

TEST_F(FilmPlayerTest, PlaysOnceAndGoesWhereOneWants) {
  player->loops = false;
  for (const bool isMuted : {false, true}) {
    ends = 0;
    player->isMuted = isMuted;
    player->Open(Make(".mp4", 0, 6));
    Reach(0.3f);
    player->Seek(4.5f);
    player->Pause(true);
    // Each call moves the mixer by 0.01 seconds and returns. If the pause didn't hold, these 0.2
    // seconds would carry the film past the margin of 0.1.
    for (int i = 0; i < 20; ++i) PlayUntil([] { return true; });
    EXPECT_NEAR(player->Position(), 4.5f, 0.1f);
    player->Pause(false);
    player->Seek(2);
    Reach(2.2f);
    EXPECT_EQ(loudest > 0.1f, !isMuted);
    player->Seek(5.5f);
    PlayUntil([&] { return ends > 0; });
    // The time after the end must not report it a second time.
    for (int i = 0; i < 20; ++i) PlayUntil([] { return true; });
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(loudest, 0);
  }
}

TEST_F(FilmPlayerTest, MusicRestsWhileAFilmIsHeard) {
  auto& music = player->GetObject().Add<AudioSource>();
  music.group = SoundGroup::Music;
  // A minute of silence, so that only the film can be heard and the music is followed by its
  // position.
  music.clip = SoundClip::FromSamples(std::vector<float>(std::size_t{60} * SoundClip::rate), 1, SoundClip::rate);
  music.Play();
  PlayUntil([&] { return music.Position() > 0.1f; });
  player->Open(Make(".webm", 0, 3));
  Reach(0.2f);
  const float stopped = music.Position();
  Reach(0.8f);
  player->Pause(true);
  for (int i = 0; i < 20; ++i) PlayUntil([] { return true; });
  // A paused film still holds the music back. It goes on only after Stop.
  EXPECT_EQ(music.Position(), stopped);
  player->Stop();
  PlayUntil([&] { return music.Position() > stopped + 0.1f; });
}

TEST_F(FilmPlayerTest, TellsThatAFilmIsDamaged) {
  const std::string whole = *Make(".webm");
  // Keeps the beginning of the film up to 100 bytes after this mark, so the file is recognisable
  // but ends before a complete picture.
  const std::string withoutPictures = whole.substr(0, whole.find("\x1f\x43\xb6\x75") + 100);
  for (const std::string& film : {std::string("no film"), withoutPictures}) {
    failures = 0;
    player->Open(std::make_shared<const std::string>(film), "http://films/rain.webm?key=secret");
    StepUntil([&] { return failures == 1; });
    EXPECT_FALSE(player->Source().bytes);
    // The colon must follow the file's name directly, so the complaint leaves out the part of the
    // address from the question mark on.
    EXPECT_THAT(complaints.back(), testing::HasSubstr("http://films/rain.webm: "));
  }
}

}  // namespace
}  // namespace veloria
