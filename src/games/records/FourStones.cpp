/*
 * Sorts won cards into the lists and flags of a record, and gathers them again. Cards that fit
 * none of these groups are dropped on the way, so only the others come back.
 */
#include "games/records/FourStones.h"

#include "games/records/Cards.h"

namespace veloria::records {

using namespace rules::fourstones;

models::FourStoneScoreData ToRecord(const Won& won) {
  models::FourStoneScoreData score;
  score.clearTableCount = won.soors;
  for (const rules::Card card : won.cards) {
    const Kind kind = KindOf(card);
    // The tests are independent: a ruby card of kind A goes into both aCards and rubyCards.
    if (kind == Kind::A) score.aCards.push_back(ToStoneRecord(card));
    if (kind == Kind::Jack) score.jackCards.push_back(ToStoneRecord(card));
    if (StoneOf(card) == Stone::Ruby) score.rubyCards.push_back(ToStoneRecord(card));
    score.haveTwo |= kind == Kind::Two;
    score.haveTen |= kind == Kind::Ten;
  }
  return score;
}

Won WonOf(const models::FourStoneScoreData& score) {
  Won won{.soors = score.clearTableCount};
  const auto add = [&](rules::Card card) {
    // A card that stands in two lists must come back only once.
    if (std::ranges::find(won.cards, card) == won.cards.end()) won.cards.push_back(card);
  };
  for (const auto* cards : {&score.aCards, &score.jackCards, &score.rubyCards}) {
    for (const models::FourStoneCard& card : *cards) {
      if (const auto known = CardAt(card.index)) add(*known);
    }
  }
  if (score.haveTwo) add(twoOfRuby);
  if (score.haveTen) add(tenOfEmerald);
  return won;
}

}  // namespace veloria::records
