/*
 * Works out from the room's records whether a spectator may guess the winner, and what the guess
 * costs and brings. Ask checks the room's state first, then the limits of the game being played,
 * and last whether the local player has a seat; the first obstacle decides the answer. Nothing is
 * stored here: each call reads the RoomView again, so that view has to outlive this object.
 */
#include "online/room/Predictions.h"

#include "base/FindBy.h"
#include "rules/ludo/Board.h"

namespace veloria {

using models::MapType;
using models::RoomRoundData;

namespace {

constexpr int tricksThatWin = 7;

bool IsHokm(MapType game) { return game == MapType::Hokm || game == MapType::HokmThree; }

}  // namespace

const models::RoomPlayerPrediction* Predictions::Own() const {
  return FindBy(room_.predictions.roomPlayerPredictions, &models::RoomPlayerPrediction::playerId,
                room_.now.localPlayerId);
}

MapType Predictions::Game() const { return static_cast<MapType>(room_.now.records.NumberOf("category_type", 0)); }

Predictions::Answer Predictions::Ask() const {
  const models::RoomMetaData& meta = room_.meta;
  const MapType game = Game();
  if (meta.roomState != models::RoomState::Started) return Answer::NotNow;
  if (IsHokm(game) || game == MapType::FourBarg) {
    const auto& round = room_.now.records.Get<RoomRoundData>();
    if (meta.lastPredictRound == 0 || !meta.haveVisitor) return Answer::NotAvailable;
    const bool isChosen = IsHokm(game) ? round.GetKhalType() > models::KhalType::WaitingForHokm
                                       : round.GetStoneType() > models::StoneType::Waiting;
    // Until the choice is made, even a player who has already guessed gets NotNow. After it, an
    // own guess skips the round limits, so that it can still be looked at. The last round itself
    // is open here: with lastPredictRound 3, a first guess is accepted in round 3 and refused in
    // round 4.
    if (!isChosen || (!Own() && (round.round > meta.lastPredictRound || (IsHokm(game) && IsDecided(round))))) {
      return Answer::NotNow;
    }
  } else if (game == MapType::Shelem || game == MapType::Mench) {
    if (meta.predictAmount < 1 || !meta.haveVisitor) return Answer::NotAvailable;
    if (game == MapType::Mench && IsAnyPieceHome()) return Answer::NotNow;
    // Spectators of Shelem can't guess the winner any more after a certain round. The room's records count the rounds
    // from 0.
    if (game == MapType::Shelem && !Own() && room_.now.records.Get<RoomRoundData>().round >= meta.lastPredictRound) {
      return Answer::NotNow;
    }
  } else {
    return Answer::NotAvailable;
  }
  const bool isSeated =
      std::ranges::any_of(meta.orderedRoomOnlinePlayers, [&](const auto& player) { return room_.IsLocal(player); });
  return isSeated ? Answer::NotNow : Answer::Open;
}

bool Predictions::IsDecided(const RoomRoundData& round) const {
  // The + 1 ends the guessing one round point before the match can be won: with a roomCondition of
  // 7, a round score of 6 is enough.
  return std::max(round.teamASetScore, round.teamBSetScore) >= tricksThatWin ||
         std::max(round.teamARoundScore, round.teamBRoundScore) + 1 >= room_.meta.roomCondition;
}

bool Predictions::IsAnyPieceHome() const {
  const rules::ludo::Board board{.seats = room_.meta.playersCount > 4 ? 6 : 4};
  return std::ranges::any_of(room_.now.records.Get<models::ludo::RoomDynamicData>().playersNuts,
                             [&](const auto& nut) { return nut.nutPlacePosition >= board.GetRingSize(); });
}

bool Predictions::IsOnPlayers() const {
  return Game() == MapType::Mench && room_.meta.ludoGameType != models::LudoGameType::Friendly;
}

// A factor below 1 makes the guess free and keeps the division from failing on zero. The division
// rounds down: 500 / 3 gives 166.
int Predictions::Fee(int factor) const { return factor < 1 ? 0 : room_.meta.roomFee / factor; }

int Predictions::Reward(models::TeamType team, const OnlineGameModeInfo& map, int fee) const {
  const models::RoomMetaData& meta = room_.meta;
  if (Game() == MapType::Shelem || Game() == MapType::Mench) return meta.predictAmount;
  // The prize for a spectator's right guess grows with the table's entry fee: if the fee is twice the lowest one, the
  // prize is doubled.
  const auto preset =
      std::ranges::find(map.customOnlineGameModeInfos, meta.roomCondition, &CustomOnlineGameModeInfo::rounds);
  const int leastFee = preset == map.customOnlineGameModeInfos.end() ? meta.roomFee : preset->minFee;
  if (leastFee == 0) return 0;
  const auto& round = room_.now.records.Get<RoomRoundData>();
  const int lead = round.teamARoundScore - round.teamBRoundScore;
  const int missing = meta.roomCondition + (team == models::TeamType::TeamA ? -lead : lead);
  // With roomFee 200, leastFee 100, predictionFactor 5, roomCondition 7 and a score of 3 to 1,
  // team A misses 5 and brings 2 * 5 * 5 = 50, while team B misses 9 and brings 90. The fee ratio
  // is a whole number, so 250 / 100 also counts as 2.
  return std::max(fee, meta.roomFee / leastFee * meta.predictionFactor * missing);
}

}  // namespace veloria
