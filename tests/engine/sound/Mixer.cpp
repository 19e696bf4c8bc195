#include "engine/sound/Mixer.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace veloria {
namespace {

// Tests of a sound server that begins late or ends. The sound library SDL writes all sound into a file here; if that
// file can't be written, this counts as a missing sound server.
class MixerTest : public testing::TestWithParam<const char*> {};

TEST_P(MixerTest, IsHeardAsSoonAsThereIsASoundServer) {
  const std::string heard = testing::TempDir() + "heard";
  std::filesystem::remove(heard);
  const std::filesystem::path sockets = testing::TempDir() + "sockets";
  std::filesystem::remove_all(sockets);
  std::filesystem::create_directories(sockets / "pulse");
  setenv("XDG_RUNTIME_DIR", sockets.c_str(), 1);
  setenv("SDL_AUDIODRIVER", "disk", 1);
  const auto playInto = [](const char* file) {
    // Sets the file into which the sound library SDL writes. Its versions 2 and 3 read this from different variables.
    for (const char* name : {"SDL_DISKAUDIOFILE", "SDL_AUDIO_DISK_OUTPUT_FILE"}) setenv(name, file, 1);
  };
  playInto(GetParam());
  Mixer::Get().Open();
  playInto("/missing/server");
  const auto wait = [&](int steps) {
    for (int i = 0; i < steps && !std::filesystem::exists(heard); ++i) {
      Mixer::Get().Advance(0.01);
      usleep(10'000);
    }
  };
  wait(120);  // waits long enough for the game to look for a sound server once; there is none yet
  playInto(heard.c_str());
  // Creates the file by which the game sees that a sound server has started.
  std::ofstream(sockets / "pulse/native").put(' ');
  wait(500);
  usleep(100'000);
  Mixer::Get().Close();
  while (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  unsetenv("XDG_RUNTIME_DIR");
  EXPECT_TRUE(std::filesystem::exists(heard) && std::filesystem::file_size(heard) > 0);
}

INSTANTIATE_TEST_SUITE_P(Start, MixerTest, testing::Values("/proc/self/oom_score_adj", "/missing/server"));

}  // namespace
}  // namespace veloria
