/*
 * Loads songs from a local server into a player and compares the events it reports, in their
 * order, with the expected text. Load waits until the loading is over, and Listen then moves the
 * sound and the world forward in steps of 0.05 seconds. Each callback adds a word to told, so an
 * event that is missing, repeated or out of order changes the text.
 */
#include "ui/music/MusicPlayerHelper.h"

#include "engine/platform/Files.h"
#include "tests/services/Fixture.h"

namespace veloria {
namespace {

class MusicPlayerTest : public ServicesTest {
 protected:
  void SetUp() override {
    ServicesTest::SetUp();
    Serve([](const Received& request, Line& line) {
      if (request.path == "/song") {
        line.Answer(200, *ReadFile(Application::AssetsFolder() + "/sounds/snap.wav"));
      } else {
        line.Answer(request.path == "/none" ? 404 : 200, "no song");
      }
    });
    player = &Object::Create("player").Add<MusicPlayerHelper>();
    source = &Object::Create("source").Add<AudioSource>();
    player->SetAudioSource(*source);
    player->OnLoaded.Add([this] { told += "loaded "; });
    player->OnPlayStarted.Add([this] { told += "started "; });
    player->OnPaused.Add([this] { told += "paused "; });
    player->OnEnded.Add([this] { told += "ended "; });
    player->OnError.Add([this](const std::string&) { told += "error "; });
  }
  void Load(const char* path) {
    player->Load(server->Url(path));
    // A failed load must also reset isLoading, because this wait ends in no other way.
    StepUntil([this] { return !player->isLoading; });
  }
  void Listen(double seconds) {
    for (double now = 0; now < seconds; now += 0.05) {
      // The mixer moves on only when it is told to, so the song can't end without this call.
      Mixer::Get().Advance(0.05);
      world.Step(0.05);
    }
  }

  MusicPlayerHelper* player = nullptr;
  AudioSource* source = nullptr;
  std::string told;
};

TEST_F(MusicPlayerTest, ASongEndsOnceButNotWhenItLoops) {
  player->Pause();
  EXPECT_EQ(told, "") << "nothing plays yet";
  Load("/song");
  player->Play();
  Listen(1);
  // The sound is shorter than a second, so it ends while Listen runs. With loop set, the same
  // second passes without "ended".
  EXPECT_EQ(told, "loaded started ended ");
  told.clear();
  player->Dispose();
  player->loop = true;
  Load("/song");
  player->Play();
  Listen(1);
  EXPECT_TRUE(source->IsPlaying());
  player->Pause();
  EXPECT_EQ(told, "loaded started paused ");
}

TEST_F(MusicPlayerTest, WhatIsDisposedWhileItLoadsIsNeverHeardOf) {
  for (const char* path : {"/song", "/none"}) {
    player->Load(server->Url(path));
    player->Dispose();
    Listen(0.2);
  }
  // A new load replaces the one that is still running, so the error of "/none" is not reported.
  player->Load(server->Url("/none"));
  Load("/song");
  Listen(0.2);
  EXPECT_EQ(told, "loaded ") << "only the last one counts";
}

TEST_F(MusicPlayerTest, WhatIsNoSongIsTold) {
  for (const char* path : {"/none", "/words"}) Load(path);
  // The third error comes from playing without a song. The first two come from a missing page and
  // from an answer that is no sound.
  player->Play();
  EXPECT_EQ(told, "error error error ");
}

}  // namespace
}  // namespace veloria
