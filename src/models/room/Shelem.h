#pragma once

#include "models/json/Model.h"
#include "models/room/Types.h"

namespace veloria::models {

VELORIA_ENUM(ShelemGameState, std::int32_t, None, PreObligation, Obligation, AppendTableCards, RemoveHandCards,
             PrePlayCards, PlayCards, ShowRoundResult, ShowGameResult)

// What a player can do when it is their turn to bid in the game Shelem. The bid `Shelem` promises all 165 points.
VELORIA_ENUM(ObligateType, std::int32_t, None, Obligate, Pass, Shelem)

// Whether the team with the highest bid has won as many points as it had promised.
VELORIA_ENUM(ShelemScoreType, std::int32_t, None, Positive, Negative, Yasa)

// A player's bid. Also the content of the network message "OnPlayerObligate".
struct ShelemObligation {
  ObligateType type = ObligateType::None;
  Text owner = nullptr;
  std::int32_t value = 0;

  static const Members members;
};

// The result of a finished round of the game Shelem.
struct ShelemScoreData {
  std::int32_t round = 0;
  std::int32_t roundObligateValue = 0;
  ShelemScoreType scoreType = ShelemScoreType::None;
  TeamType roundHakemTeam = TeamType::None;
  std::int32_t teamARoundScore = 0;
  std::int32_t teamBRoundScore = 0;
  // The points of the team that has won the bidding in this round, or minus its bid if it has missed the bid.
  std::int32_t roundHakemScore = 0;

  static const Members members;
};

struct ShelemData {
  ShelemGameState gameState = ShelemGameState::None;
  std::int32_t roundObligateValue = 0;
  std::int32_t teamATotalScore = 0;
  std::int32_t teamBTotalScore = 0;
  List<ShelemObligation> currentRoundObligations;
  List<ShelemScoreData> allRoundsScore;
  Text firstShufflePlayer = nullptr;

  static const Members members;

  // Removes the round's bids and results, but keeps the total points of the game.
  void Clear() {
    gameState = ShelemGameState::None;
    currentRoundObligations.clear();
    allRoundsScore.clear();
  }
};

}  // namespace veloria::models
