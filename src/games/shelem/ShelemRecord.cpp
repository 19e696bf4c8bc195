/*
 * Converts a Shelem game to its saved record and back. Finished hands are stored as scores; the
 * current hand is stored as the dealt cards, the winning bid and the cards played so far. Reading
 * doesn't rebuild the table of that hand: it yields a deck in dealing order and a list of moves
 * that lead to the saved position.
 */
#include "games/shelem/ShelemRecord.h"

#include "records/Symbols.h"

namespace veloria {

using models::OfflineRoomRoundData;
using models::ShelemScoreData;
using models::ShelemScoreType;
using models::TeamType;
using namespace rules::shelem;

namespace {

// The position in this list is the number of the rules' ScoreType, so the order must match that
// enum. ScoreOf uses it as an index, and HandOf searches it to get back.
constexpr std::array scoreTypes = {ShelemScoreType::Positive, ShelemScoreType::Negative, ShelemScoreType::Yasa};

ShelemScoreData ScoreOf(const HandEnded& hand, std::size_t place) {
  ShelemScoreData score;
  score.round = static_cast<int>(place);
  score.roundObligateValue = hand.bid;
  score.scoreType = scoreTypes[static_cast<std::size_t>(hand.type)];
  score.roundHakemTeam = hand.team == 0 ? TeamType::TeamA : TeamType::TeamB;
  score.teamARoundScore = hand.taken[0];
  score.teamBRoundScore = hand.taken[1];
  score.roundHakemScore = hand.results[static_cast<std::size_t>(hand.team)];
  return score;
}

// The record holds a separate result only for the hakem's team; the other team's result is set to
// the points it took. With team B as hakem, points 45 and 120 and a hakem score of -125, taken
// becomes {45, 120} and results {45, -125}. An unknown score type stays Positive.
HandEnded HandOf(const ShelemScoreData& score) {
  HandEnded hand{
      score.roundHakemTeam == TeamType::TeamB ? 1 : 0, score.roundObligateValue, ScoreType::Positive, {}, {}};
  hand.taken = hand.results = {score.teamARoundScore, score.teamBRoundScore};
  hand.results[static_cast<std::size_t>(hand.team)] = score.roundHakemScore;
  if (const auto type = std::ranges::find(scoreTypes, score.scoreType); type != scoreTypes.end()) {
    hand.type = static_cast<ScoreType>(type - scoreTypes.begin());
  }
  return hand;
}

}  // namespace

OfflineRoomRoundData ToRecord(const Game& game, const ShelemPast& past) {
  const Table& table = game.table;
  OfflineRoomRoundData round;
  round.round = static_cast<int>(past.hands.size()) + 1;
  round.khalType = models::KhalType::WaitingForHokm;
  models::ShelemData& shelem = round.shelemData.emplace();
  shelem.teamATotalScore = table.totalScores[0];
  shelem.teamBTotalScore = table.totalScores[1];
  for (const HandEnded& hand : past.hands) {
    shelem.allRoundsScore.push_back(ScoreOf(hand, shelem.allRoundsScore.size()));
  }
  // Before there is a hakem to save, the record keeps only the scores. Without a bid in it,
  // FromRecord returns no deck and no moves.
  if (table.phase != Phase::SelectFourCard && table.phase != Phase::PlayCard) return round;

  round.hakemPlayerIndex = *table.hakem;
  round.nextPlayerIndex = table.turn;
  if (table.trump) round.khalType = records::KhalOf(*table.trump);
  shelem.roundObligateValue = table.bid;
  models::ShelemObligation& bid = shelem.currentRoundObligations.emplace_back();
  bid.type = table.bid == shelemBid ? models::ObligateType::Shelem : models::ObligateType::Obligate;
  bid.owner = std::to_string(*table.hakem);
  bid.value = table.bid;

  const auto add = [](auto& list, int seat, rules::Card card) {
    models::OfflinePlayCardData& saved = list.emplace_back();
    saved.playerIndex = seat;
    saved.cardIndex = card.Index();
  };
  round.playerCards.resize(4);
  for (int seat = 0; seat < 4; ++seat) {
    const std::size_t place = static_cast<std::size_t>(seat);
    // The dealt cards are saved, not those still held, because the played cards are applied to
    // them again as moves.
    for (const rules::Card card : past.dealt[place]) add(round.playerCards[place], seat, card);
  }
  for (const rules::Play& play : table.played) add(round.playCards, play.seat, play.card);
  return round;
}

SavedShelem FromRecord(const OfflineRoomRoundData& round, const Settings& settings) {
  SavedShelem saved{.game = Game(settings)};
  const models::ShelemData shelem = round.shelemData.value_or(models::ShelemData());
  saved.game.table.totalScores = {shelem.teamATotalScore, shelem.teamBTotalScore};
  for (const ShelemScoreData& score : shelem.allRoundsScore) saved.past.hands.push_back(HandOf(score));
  const bool hasHakem = round.hakemPlayerIndex >= 0 && round.hakemPlayerIndex < 4;
  if (!hasHakem || shelem.currentRoundObligations.empty() || round.playerCards.size() != 4) return saved;

  // Twelve cards to each seat, the hakem first, then the four that he took.
  saved.hakem = round.hakemPlayerIndex;
  // If the hakem is seat 2, seats 2, 3, 0 and 1 give their first twelve cards, then the fifth turn
  // comes back to seat 2 for its cards from index 12 on.
  for (std::size_t turn = 0; turn < 5; ++turn) {
    const auto& cards = round.playerCards[(static_cast<std::size_t>(saved.hakem) + turn) % 4];
    const std::size_t first = turn == 4 ? 12 : 0;
    for (std::size_t i = first; i < std::min(cards.size(), first + 12); ++i) {
      saved.deck.push_back(rules::Card::At(cards[i].cardIndex));
    }
  }
  // Missing or repeated cards make the hand unusable, so it is dropped, but the total scores and
  // past hands are kept.
  if (!rules::IsWholeDeck(saved.deck)) {
    saved.deck.clear();
    return saved;
  }
  // It doesn't matter any more who bid what before: he bids, and the others pass.
  saved.moves.emplace_back(saved.hakem, Obligate{shelem.currentRoundObligations.back().value});
  for (int other = 1; other < 4; ++other) saved.moves.emplace_back((saved.hakem + other) % 4, Obligate{0});
  for (std::size_t i = 0; i < round.playCards.size(); ++i) {
    const rules::Card card = rules::Card::At(round.playCards[i].cardIndex);
    // The first four saved cards are those the hakem put aside, so their order in the record must
    // not change.
    saved.moves.emplace_back(round.playCards[i].playerIndex, i < 4 ? Move(RemoveCard{card}) : Move(PlayCard{card}));
  }
  return saved;
}

}  // namespace veloria
