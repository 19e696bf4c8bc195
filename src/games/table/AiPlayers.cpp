#include "games/table/AiPlayers.h"

#include "base/Error.h"
#include "base/Json.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"

namespace veloria {

const std::vector<AiPlayer>& AiPlayers() {
  static const std::vector<AiPlayer> players = [] {
    std::vector<AiPlayer> read;
    const std::optional<std::string> text = ReadFile(Application::AssetsFolder() + "/settings/AiPlayers.json");
    if (!text) throw Error("the catalogue of computer players is missing");
    for (const Json& entry : Json::Parse(*text).Entries()) {
      read.push_back({entry["en"].As<std::string>(), entry["fa"].As<std::string>(),
                      Picture::Named("avatars/" + entry["avatar"].As<std::string>())});
    }
    return read;
  }();
  return players;
}

}  // namespace veloria
