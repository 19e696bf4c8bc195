/*
 * Fills a notice about a running game with its players and map, and opens that game when the
 * player presses the button. SetData keeps the room's id and the game mode, which Act later hands
 * to the table.
 */
#include "chat/pins/LiveGamePin.h"

#include "engine/Describe.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/PresentRoom.h"
#include "models/json/Model.h"
#include "services/settings/GameSettings.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(LiveGamePin)

void LiveGamePin::Describe(Type& type) {
  PinRow::Describe(type);
  VELORIA_FIELDS(LiveGamePin, players_);
}

bool LiveGamePin::SetData(const PinData& pin) {
  const Json::List& players = pin.content["players"].Entries();
  // Checked before anything is set: each place in the notice needs exactly one player.
  if (players.size() != players_.size()) return false;
  for (std::size_t i = 0; i < players.size(); ++i) {
    players_[i]->PlayerSetup(models::FromJson<models::RoomOnlinePlayer>(players[i].Write()).value(), {});
  }
  roomId_ = pin.content.GetOr("id", std::string());
  gameMode_ = pin.content.GetOr("game_mode", std::string());
  // For a map that the catalogue doesn't know, the text below shows the game mode itself instead
  // of a table's name.
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(gameMode_);
  words_->Set({.fa = "یک مسابقهٔ خفن در " + (map ? MapCatalogue::TableName(*map).fa : gameMode_) + " در حال برگزاری است",
               .en = "A competition is taking place in " + (map ? MapCatalogue::TableName(*map).en : gameMode_)});
  GetObject().Get("prediction").SetActive(GameSettings::CanPredict());
  return true;
}

void LiveGamePin::Act() {
  // The id is empty if the notice's content came without one.
  if (roomId_.empty()) return Tell({.fa = "بازی تمام شده است!", .en = "The game is over!"});
  if (PresentRoom::IsIn()) {
    return Tell({.fa = "امکان نمایش بازی زنده در صفحهٔ جستجوی بازی وجود ندارد",
                 .en = "You can't watch live games during matchmaking"});
  }
  if (!TableDoor::instance || !TableDoor::instance->Watch(roomId_, gameMode_)) TellOfBadLink();
}

}  // namespace veloria
