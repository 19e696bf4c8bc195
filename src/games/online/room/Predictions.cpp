/*
 * Works out from one RoomView whether a spectator may guess the winner, and what the guess costs
 * and brings. Ask first looks at whether the table offers guesses at all, then at whether the game
 * has gone too far, by limits that differ from game to game. Reward reads the same view. The view
 * is held only by reference, so it must outlive this object.
 */
#include "games/online/room/Predictions.h"

#include "base/FindBy.h"
#include "games/ludo/rules/Game.h"
#include "games/rules/Guesses.h"

namespace veloria {

using models::MapType;
using models::RoomRoundData;
namespace guesses = rules::guesses;

namespace {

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
    // Either setting turns guesses off for the whole table, so the answer is NotAvailable, even
    // for somebody who has a seat.
    if (meta.lastPredictRound == 0 || !meta.haveVisitor) return Answer::NotAvailable;
    const bool isChosen = IsHokm(game) ? round.GetKhalType() > models::KhalType::WaitingForHokm
                                       : round.GetStoneType() > models::StoneType::Waiting;
    if (!isChosen) return Answer::NotNow;
    const bool isFar = IsHokm(game) ? IsDecided(round) : AreStonesFar(round);
    // The limits hold only for new guesses. A player who has already guessed passes them and can
    // still look at the guess.
    if (!Own() && (round.round > meta.lastPredictRound || isFar)) return Answer::NotNow;
  } else if (game == MapType::Shelem || game == MapType::Mench) {
    if (meta.predictAmount < 1 || !meta.haveVisitor) return Answer::NotAvailable;
    if (!Own() && (game == MapType::Mench ? IsAnyPieceFar() : IsShelemFar())) return Answer::NotNow;
  } else {
    return Answer::NotAvailable;
  }
  // Players in the room's list can't guess. This comes last, so that they too get NotAvailable
  // where the table has no guesses.
  const bool isSeated =
      std::ranges::any_of(meta.orderedRoomOnlinePlayers, [&](const auto& player) { return room_.IsLocal(player); });
  return isSeated ? Answer::NotNow : Answer::Open;
}

bool Predictions::IsDecided(const RoomRoundData& round) const {
  // The second test closes guesses when a team is one round short of the goal: with a
  // roomCondition of 7, a score of 6 is enough, as 6 + 1 >= 7.
  return std::max(round.teamASetScore, round.teamBSetScore) >= guesses::hokmTricks ||
         std::max(round.teamARoundScore, round.teamBRoundScore) + 1 >= room_.meta.roomCondition;
}

bool Predictions::AreStonesFar(const RoomRoundData& round) {
  const auto isSweep = [](const auto& team) { return team.second.clearTableCount > 0; };
  // A single cleared table by anybody is enough, whatever the points are.
  return round.teamASetScore > guesses::stonesSet ||
         (round.fourStoneData && std::ranges::any_of(round.fourStoneData->fourStoneRoundScores, isSweep));
}

bool Predictions::IsShelemFar() const {
  // The room's records count the rounds from 0.
  const auto& round = room_.now.records.Get<RoomRoundData>();
  constexpr std::size_t cards = 4 * guesses::shelemTricks;
  // With a lastPredictRound of 2, rounds 0 and 1 are open and round 2 is closed. Within a round,
  // guesses end after shelemTricks full tricks of four cards.
  return round.round >= room_.meta.lastPredictRound || round.playCards.size() >= cards;
}

bool Predictions::IsAnyPieceFar() const {
  const auto& seats = room_.meta.orderedRoomOnlinePlayers;
  // This game is never played. It is only needed to turn a piece's place on the board into the
  // steps made from its owner's side, which depend on the seat and the number of seats.
  const rules::ludo::Game game({.seats = static_cast<int>(seats.size()), .online = true});
  return std::ranges::any_of(room_.now.records.Get<models::ludo::RoomDynamicData>().playersNuts, [&](const auto& nut) {
    const auto owner = std::ranges::find(seats, nut.ownerId, &models::RoomOnlinePlayer::playerId);
    return game.CountSteps(static_cast<int>(owner - seats.begin()), nut.nutPlacePosition) >= guesses::ludoSteps;
  });
}

bool Predictions::IsOnPlayers() const {
  return Game() == MapType::Mench && room_.meta.ludoGameType != models::LudoGameType::Friendly;
}

int Predictions::Fee(int factor) const { return factor < 1 ? 0 : room_.meta.roomFee / factor; }

int Predictions::Reward(models::TeamType team, const OnlineGameModeInfo& map, int fee) const {
  const models::RoomMetaData& meta = room_.meta;
  if (Game() == MapType::Shelem || Game() == MapType::Mench) return meta.predictAmount;
  // The prize for a spectator's right guess grows with the table's entry fee: if the fee is twice the lowest one, the
  // prize is doubled.
  const auto preset =
      std::ranges::find(map.customOnlineGameModeInfos, meta.roomCondition, &CustomOnlineGameModeInfo::rounds);
  // Without a preset for this number of rounds, the table's own fee counts as the lowest one,
  // which makes the ratio below 1.
  const int leastFee = preset == map.customOnlineGameModeInfos.end() ? meta.roomFee : preset->minFee;
  // A fee of 0 can't be divided by.
  if (leastFee == 0) return 0;
  const auto& round = room_.now.records.Get<RoomRoundData>();
  const int lead = round.teamARoundScore - round.teamBRoundScore;
  // The lead is seen from the guessed team: at 3 to 5 it is -2 for TeamA and 2 for the other team.
  return guesses::Prize(fee, meta.roomFee / leastFee * meta.predictionFactor, meta.roomCondition,
                        team == models::TeamType::TeamA ? lead : -lead);
}

}  // namespace veloria
