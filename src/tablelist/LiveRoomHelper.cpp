/*
 * Fills one row from a ListedRoom and keeps a copy of it, which JoinRoom and OnClickPinLive later
 * pass to their callbacks, so a tap acts on the table shown last. The pin callback has to be set
 * before SetData, because its presence decides there whether the button for it appears.
 */
#include "tablelist/LiveRoomHelper.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "seats/BasePlayer.h"

namespace veloria {

using models::TeamType;

VELORIA_COMPONENT(LiveRoomHelper)

void LiveRoomHelper::Describe(Type& type) {
  VELORIA_FIELDS(LiveRoomHelper, currentRoundPanel, currentRound, visitorCount, yourPredictPanel, yourPredictTeam,
                 players, adminBtn);
  VELORIA_OPTIONAL_FIELDS(LiveRoomHelper, currentScoresPanel, teamAscore, teamBscore);
  VELORIA_OPERATIONS(LiveRoomHelper, JoinRoom, OnClickPinLive);
}

void LiveRoomHelper::SetData(const ListedRoom& room) {
  room_ = room;
  adminBtn->SetActive(pin != nullptr);
  const auto& seated = room.meta.orderedRoomOnlinePlayers;
  // Slots without a seated player are hidden: two players in four slots hide the last two. Players
  // beyond the last slot aren't shown.
  for (std::size_t i = 0; i < players.size(); ++i) {
    players[i]->GetObject().SetActive(i < seated.size());
    if (i >= seated.size()) continue;
    // Being first to join marks a creator only in rooms that are started manually.
    const bool isCreator = room.meta.startRoomManually && seated[i].firstJoinOrder == 1;
    players[i]->PlayerSetup(seated[i], {.creator = isCreator});
  }
  visitorCount->text = std::to_string(room.visitors);
  currentRoundPanel->SetActive(room.scores.has_value());
  if (room.scores) {
    const std::string round = std::to_string(room.scores->round);
    currentRound->Set("دست " + round, "Round " + round);
  }
  if (currentScoresPanel) {
    currentScoresPanel->SetActive(room.scores.has_value());
    const ListedRoom::Scores scores = room.scores.value_or(ListedRoom::Scores());
    teamAscore->text = std::to_string(scores.teamA);
    teamBscore->text = std::to_string(scores.teamB);
  }
  const bool hasGuessed = room.prediction == TeamType::TeamA || room.prediction == TeamType::TeamB;
  yourPredictPanel->SetActive(hasGuessed);
  if (hasGuessed) yourPredictTeam->text = room.prediction == TeamType::TeamA ? "A" : "B";
}

}  // namespace veloria
