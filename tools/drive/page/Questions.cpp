// Lets a test that leads a browser ask the game in its page what is shown, and where to touch it.

#include <emscripten/emscripten.h>

#include "base/Error.h"
#include "base/Json.h"
#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "tools/drive/ScriptedPlayer.h"

namespace veloria {

namespace {

// Where an object can be touched, in parts of the page's width and height from its upper left corner, and how many
// canvas units the page is wide; null while nothing can be touched there yet.
Json Place(const ScriptedPlayer& player, const std::string& paths) {
  const std::optional<Vec2> point = player.FirstReachable(paths);
  if (!point || Input::Get().IsLeftOver(*point)) return {};
  const Vec2 view = World::Get().view;
  return Json::Record{{"x", point->x / view.x + 0.5f}, {"y", 0.5f - point->y / view.y}, {"width", view.x}};
}

Json Answer(const std::string& question, const std::string& about) {
  const ScriptedPlayer player(World::Get(), *Window::Find(), {});
  if (question == "shown") return player.IsShown(about);
  if (question == "place") return Place(player, about);
  if (question == "last tap") return Input::Get().LastTap();
  if (question == "text") return player.TextOf(about);
  if (question == "preference") return Preferences::GetString(about);
  if (question == "set") {
    const std::size_t blank = about.find(' ');
    Preferences::SetString(about.substr(0, blank), about.substr(blank + 1));
    Preferences::Save();
    return {};
  }
  if (question == "tree") return player.Tree();
  if (question == "contents") return player.Contents(about);
  throw Error("nobody knows " + question);
}

}  // namespace

}  // namespace veloria

extern "C" EMSCRIPTEN_KEEPALIVE const char* AskVeloria(const char* question, const char* about) {
  static std::string answer;
  try {
    answer = veloria::Json(veloria::Json::Record{{"answer", veloria::Answer(question, about)}}).Write();
  } catch (const std::exception& error) {
    answer = veloria::Json(veloria::Json::Record{{"problem", error.what()}}).Write();
  }
  return answer.c_str();
}
