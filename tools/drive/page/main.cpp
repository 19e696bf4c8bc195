// The game for browsers, played by a test script under Node.js: much faster than in reality, and without drawing. The
// test driver starts this program in place of a desktop's game, with the player's settings as JSON.

#include "base/Json.h"
#include "base/SharedTime.h"
#include "tools/drive/Playing.h"

int main(int count, char** words) {
  using namespace veloria;
  const Json given = Json::Parse(count > 1 ? words[1] : "{}");
  PersonSettings settings;
  settings.data = given["data"].As<std::string>();
  settings.size = given["size"].As<std::string>();
  settings.language = given["language"].As<std::string>();
  settings.scene = given["scene"].As<std::string>();
  settings.seed = given["seed"].As<std::uint64_t>();
  settings.isDebug = given["debug"].As<bool>();
  SharedTime::MoveOn({});  // from now on the clock is simulated
  Channel driver = Channel::ToDriver();
  return PlayAs(settings, driver);
}
