/*
 * Copies bids and hands into records field by field, and reads hands back through the same table
 * of score types.
 */
#include "games/records/Shelem.h"

namespace veloria::records {

using models::ShelemScoreType;
using models::TeamType;
using namespace rules::shelem;

namespace {

// The place of each entry is the number of the rules' ScoreType: ToRecord uses it as an index and
// HandOf searches for it, so the order must follow that enum.
constexpr std::array scoreTypes = {ShelemScoreType::Positive, ShelemScoreType::Negative, ShelemScoreType::Yasa};

}  // namespace

models::ShelemObligation BidOf(const models::Text& owner, int value) {
  using models::ObligateType;
  const ObligateType type = value == 0           ? ObligateType::Pass
                            : value == shelemBid ? ObligateType::Shelem
                                                 : ObligateType::Obligate;
  return {.type = type, .owner = owner, .value = value};
}

models::ShelemScoreData ToRecord(const HandEnded& hand, int place) {
  return {.round = place,
          .roundObligateValue = hand.bid,
          .scoreType = scoreTypes[static_cast<std::size_t>(hand.type)],
          .roundHakemTeam = hand.team == 0 ? TeamType::TeamA : TeamType::TeamB,
          .teamARoundScore = hand.taken[0],
          .teamBRoundScore = hand.taken[1],
          .roundHakemScore = hand.results[static_cast<std::size_t>(hand.team)]};
}

HandEnded HandOf(const models::ShelemScoreData& score) {
  HandEnded hand{.team = score.roundHakemTeam == TeamType::TeamB ? 1 : 0, .bid = score.roundObligateValue};
  // The record has a single result, that of hand.team, so the other team's result is read from its
  // points. With team 0, points of 100 and 65 and a roundHakemScore of -120, the results become
  // -120 and 65.
  hand.taken = hand.results = {score.teamARoundScore, score.teamBRoundScore};
  hand.results[static_cast<std::size_t>(hand.team)] = score.roundHakemScore;
  const auto type = std::ranges::find(scoreTypes, score.scoreType);
  hand.type = type == scoreTypes.end() ? ScoreType::Positive : static_cast<ScoreType>(type - scoreTypes.begin());
  return hand;
}

}  // namespace veloria::records
