#include "games/shelem/table/ShelemRecord.h"

#include "games/records/Shelem.h"
#include "games/records/Symbols.h"

namespace veloria {

using models::OfflineRoomRoundData;
using namespace rules::shelem;

OfflineRoomRoundData ToRecord(const Game& game, const ShelemPast& past) {
  const Table& table = game.table;
  OfflineRoomRoundData round;
  round.round = static_cast<int>(past.hands.size()) + 1;
  round.khalType = models::KhalType::WaitingForHokm;
  models::ShelemData& shelem = round.shelemData.emplace();
  shelem.teamATotalScore = table.totalScores[0];
  shelem.teamBTotalScore = table.totalScores[1];
  for (const HandEnded& hand : past.hands) {
    shelem.allRoundsScore.push_back(records::ToRecord(hand, static_cast<int>(shelem.allRoundsScore.size())));
  }
  if (table.phase != Phase::SelectFourCard && table.phase != Phase::PlayCard) return round;

  round.hakemPlayerIndex = *table.hakem;
  round.nextPlayerIndex = table.turn;
  if (table.trump) round.khalType = records::KhalOf(*table.trump);
  shelem.roundObligateValue = table.bid;
  shelem.currentRoundObligations.push_back(records::BidOf(std::to_string(*table.hakem), table.bid));

  const auto add = [](auto& list, int seat, rules::Card card) {
    models::OfflinePlayCardData& saved = list.emplace_back();
    saved.playerIndex = seat;
    saved.cardIndex = card.Index();
  };
  round.playerCards.resize(4);
  for (int seat = 0; seat < 4; ++seat) {
    const std::size_t place = static_cast<std::size_t>(seat);
    for (const rules::Card card : past.dealt[place]) add(round.playerCards[place], seat, card);
  }
  for (const rules::Play& play : table.played) add(round.playCards, play.seat, play.card);
  return round;
}

SavedShelem FromRecord(const OfflineRoomRoundData& round, const Settings& settings) {
  SavedShelem saved{.game = Game(settings)};
  const models::ShelemData shelem = round.shelemData.value_or(models::ShelemData());
  saved.game.table.totalScores = {shelem.teamATotalScore, shelem.teamBTotalScore};
  for (const auto& score : shelem.allRoundsScore) saved.past.hands.push_back(records::HandOf(score));
  const bool hasHakem = round.hakemPlayerIndex >= 0 && round.hakemPlayerIndex < 4;
  if (!hasHakem || shelem.currentRoundObligations.empty() || round.playerCards.size() != 4) return saved;

  // Restores the order in which the cards were dealt. The saved game has twelve cards for each player, beginning with
  // the hakem, who won the bidding. The last four cards are those that the hakem took from the table.
  saved.hakem = round.hakemPlayerIndex;
  for (std::size_t turn = 0; turn < 5; ++turn) {
    const auto& cards = round.playerCards[(static_cast<std::size_t>(saved.hakem) + turn) % 4];
    const std::size_t first = turn == 4 ? 12 : 0;
    for (std::size_t i = first; i < std::min(cards.size(), first + 12); ++i) {
      saved.deck.push_back(rules::Card::At(cards[i].cardIndex));
    }
  }
  if (!rules::IsWholeDeck(saved.deck)) {
    saved.deck.clear();
    return saved;
  }
  // Only the highest bid matters for a saved game. So when the game is restored, the winner of the bidding makes this
  // bid again, and the other players pass.
  saved.moves.emplace_back(saved.hakem, Obligate{shelem.currentRoundObligations.back().value});
  for (int other = 1; other < 4; ++other) saved.moves.emplace_back((saved.hakem + other) % 4, Obligate{0});
  for (std::size_t i = 0; i < round.playCards.size(); ++i) {
    const rules::Card card = rules::Card::At(round.playCards[i].cardIndex);
    saved.moves.emplace_back(round.playCards[i].playerIndex, i < 4 ? Move(RemoveCard{card}) : Move(PlayCard{card}));
  }
  return saved;
}

}  // namespace veloria
