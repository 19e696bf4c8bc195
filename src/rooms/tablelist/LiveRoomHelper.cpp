/*
 * Fills one row of the list of running games. `LiveRoomRows` sets `pin` and `join` before it calls
 * `SetData`, which shows the room and keeps a copy; `JoinRoom` and `OnClickPinLive` later pass on
 * that copy.
 */
#include "rooms/tablelist/LiveRoomHelper.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

using models::TeamType;

VELORIA_COMPONENT(LiveRoomHelper)

void LiveRoomHelper::Describe(Type& type) {
  VELORIA_FIELDS(LiveRoomHelper, currentRoundPanel, currentRound, visitorCount, yourPredictPanel, yourPredictTeam,
                 players, adminBtn, roomFeeObj, roomFee);
  // `ShowSides` only tests `versusObj`, so a template that has it needs the other six parts, too.
  VELORIA_OPTIONAL_FIELDS(LiveRoomHelper, teamA, teamAscore, teamB, teamBscore, versusObj, shelemSettings,
                          sarasNarasIconObj);
  VELORIA_OPERATIONS(LiveRoomHelper, JoinRoom, OnClickPinLive);
}

void LiveRoomHelper::SetData(const ListedRoom& room) {
  // Must come before `ShowSides`, which reads the room from here.
  room_ = room;
  adminBtn->SetActive(pin != nullptr);
  const auto& seated = room.meta.orderedRoomOnlinePlayers;
  // Pictures without a player are hidden: with three players and four pictures, the last one goes.
  for (std::size_t i = 0; i < players.size(); ++i) {
    players[i]->GetObject().SetActive(i < seated.size());
    if (i >= seated.size()) continue;
    const bool isCreator = room.meta.startRoomManually && seated[i].firstJoinOrder == 1;
    players[i]->PlayerSetup(seated[i], {.creator = isCreator});
  }
  visitorCount->text = std::to_string(room.visitors);
  currentRoundPanel->SetActive(room.scores.has_value());
  if (room.scores) {
    const std::string round = std::to_string(room.scores->round);
    currentRound->Set({.fa = "دور " + round, .en = "Round " + round});
  }
  roomFeeObj->SetActive(room.meta.roomType == models::RoomType::Custom);
  roomFee->text = FormatInteger(room.meta.roomFee);
  if (versusObj) ShowSides();
  // With any other value, such as `None`, the panel is hidden.
  const bool hasGuessed = room.prediction == TeamType::TeamA || room.prediction == TeamType::TeamB;
  yourPredictPanel->SetActive(hasGuessed);
  if (hasGuessed) yourPredictTeam->text = room.prediction == TeamType::TeamA ? "A" : "B";
}

void LiveRoomHelper::ShowSides() {
  const models::RoomMetaData& meta = room_.meta;
  const ListedRoom::Scores scores = room_.scores.value_or(ListedRoom::Scores());
  for (const auto& [side, points, score] :
       {std::tuple(&teamA, &teamAscore, scores.teamA), std::tuple(&teamB, &teamBscore, scores.teamB)}) {
    (*side)->SetActive(room_.scores.has_value());
    (*points)->text = std::to_string(score);
  }
  // At Mench, four players only form two teams if the type is `Friendly`. Without scores, “VS”
  // therefore appears at a table for four with partners, but not at a table for two. Once there
  // are scores, a colon stands between them in any case.
  const bool havePartners = room_.game != models::MapType::Mench || meta.ludoGameType == models::LudoGameType::Friendly;
  versusObj->GetObject().SetActive(room_.scores || (meta.playersCount == 4 && havePartners));
  versusObj->text = room_.scores ? ":" : "VS";
  const Words settings = room_.ShelemSettings();
  // Only the English text decides whether the rules are shown.
  shelemSettings->GetObject().SetActive(!settings.en.empty());
  shelemSettings->Set(settings);
  sarasNarasIconObj->SetActive(meta.haveSarasAndNaras);
}

}  // namespace veloria
