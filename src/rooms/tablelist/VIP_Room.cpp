#include "rooms/tablelist/VIP_Room.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

using models::LudoGameType;
using models::MapType;
using models::TeamType;

VELORIA_COMPONENT(VIP_Room)

namespace {

constexpr Color quiet{0.84f, 0.86f, 0.97f};
constexpr Color gold{1, 0.91f, 0.66f};

// The number of the round that is being played at this table, counted from 1; 0 if it isn't known.
int PresentRound(const ListedRoom& room) {
  if (!room.scores || room.game == MapType::Shelem) return 0;
  return room.game == MapType::FourBarg ? room.scores->round : room.scores->teamA + room.scores->teamB + 1;
}

}  // namespace

void VIP_Room::Describe(Type& type) {
  VELORIA_FIELDS(VIP_Room, roomNameTxt, passwordLock, ownGame, stateIcon, stateText, shelemSettings, friendlyIcon,
                 sarasNarasIconObj, predictPanel, predictTeamName, places, players);
  VELORIA_OPERATIONS(VIP_Room, JoinRoom);
}

void VIP_Room::SetData(const ListedRoom& room) {
  room_ = room;
  // Friends who have gone on together haven't named their table.
  const bool isNamed = !room.meta.roomName.empty() || room.people.empty();
  roomNameTxt->text = isNamed ? room.meta.roomName : room.people.front().name;
  passwordLock->SetActive(room.NeedsPassword());
  ownGame->SetActive(room.isOwn);
  ShowPeople();
  ShowState();
  ShowRules();
}

// Shows the players who wait at this table, and its free seats. If it is a running game, shows everybody except the
// player who uses this device.
void VIP_Room::ShowPeople() {
  const bool isRunning = room_.IsRunning();
  std::vector<const models::RoomOnlinePlayer*> people;
  for (const auto& player : isRunning ? room_.meta.orderedRoomOnlinePlayers : room_.people) {
    if (!isRunning || player.playerId != OwnId()) people.push_back(&player);
  }
  const std::size_t shown = isRunning ? people.size() : static_cast<std::size_t>(room_.meta.playersCount);
  for (std::size_t i = 0; i < places.size(); ++i) {
    places[i]->SetActive(i < shown);
    const bool isTaken = i < people.size();
    players[i]->GetObject().SetActive(isTaken);
    if (!isTaken) continue;
    const bool isCreator = room_.meta.startRoomManually && people[i]->firstJoinOrder == 1;
    players[i]->PlayerSetup(*people[i], {.name = false, .creator = isCreator});
    players[i]->ShowBot(!isRunning && IsMarkedAsComputer(room_.meta, *people[i]));
  }
}

void VIP_Room::ShowState() {
  const char* icon = "icons/person";
  // The number of people is shown as a text, because the pictures beside it also include computer players.
  const std::string persons = std::to_string(room_.persons), seats = std::to_string(room_.meta.playersCount);
  Words state{.fa = persons + " از " + seats + " نفر", .en = persons + " of " + seats + " players"};
  if (room_.IsRunning()) {
    icon = room_.isOwn ? "icons/again" : "icons/eye";
    const std::string visitors = std::to_string(room_.visitors);
    state.fa = room_.isOwn ? "بازی شما" : visitors + " تماشاگر";
    state.en = room_.isOwn ? "Your game" : visitors + (room_.visitors == 1 ? " spectator" : " spectators");
    if (const int round = PresentRound(room_)) {
      state.fa += "، دور " + std::to_string(round);
      state.en += ", round " + std::to_string(round);
    }
  }
  stateIcon->picture = Picture::Named(icon);
  stateIcon->color = stateText->GetObject().Get<Text>().color = room_.isOwn ? gold : quiet;
  stateText->Set(state);
  const bool hasGuessed = room_.prediction == TeamType::TeamA || room_.prediction == TeamType::TeamB;
  predictPanel->SetActive(hasGuessed);
  if (hasGuessed) predictTeamName->text = room_.prediction == TeamType::TeamA ? "A" : "B";
}

void VIP_Room::ShowRules() {
  const models::RoomMetaData& meta = room_.meta;
  const Words settings = room_.ShelemSettings();
  shelemSettings->GetObject().SetActive(!settings.en.empty());
  shelemSettings->Set(settings);
  friendlyIcon->SetActive(room_.game != MapType::Shelem && meta.ludoGameType == LudoGameType::Friendly);
  sarasNarasIconObj->SetActive(meta.haveSarasAndNaras);
}

}  // namespace veloria
