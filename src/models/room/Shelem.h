#pragma once

#include "models/json/Model.h"
#include "models/room/Types.h"

namespace veloria::models {

VELORIA_ENUM(ShelemGameState, std::int32_t, None, PreObligation, Obligation, AppendTableCards, RemoveHandCards,
             PrePlayCards, PlayCards, ShowRoundResult, ShowGameResult)

// Shelem is the bid for all points, worth 165.
VELORIA_ENUM(ObligateType, std::int32_t, None, Obligate, Pass, Shelem)

// Whether the bidding team made its bid.
VELORIA_ENUM(ShelemScoreType, std::int32_t, None, Positive, Negative, Yasa)

// One bid; also the payload of "OnPlayerObligate".
struct ShelemObligation {
  ObligateType type = ObligateType::None;
  Text owner = nullptr;
  std::int32_t value = 0;

  static const Members members;
};

// The result of one finished round.
struct ShelemScoreData {
  std::int32_t round = 0;
  std::int32_t roundObligateValue = 0;
  ShelemScoreType scoreType = ShelemScoreType::None;
  TeamType roundHakemTeam = TeamType::None;
  std::int32_t teamARoundScore = 0;
  std::int32_t teamBRoundScore = 0;
  std::int32_t roundHakemScore = 0;  // The team's points, or the negative bid when it missed it.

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

  // Forgets the bids and results but keeps the totals.
  void Clear() {
    gameState = ShelemGameState::None;
    currentRoundObligations.clear();
    allRoundsScore.clear();
  }
};

}  // namespace veloria::models
