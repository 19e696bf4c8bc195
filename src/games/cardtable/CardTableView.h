#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "base/Words.h"
#include "games/cardtable/CardFaces.h"
#include "games/cardtable/CardPlayer.h"
#include "games/table/TableView.h"

namespace veloria {

class Card;

// A table with cards: hands, a deck, and cards on their way between them. It knows no rules, and cards only by their
// index. Routines last as long as what they show.
class CardTableView : public TableView {
 public:
  Ref<Object> mainDeckTable;  // cards come from here
  Ref<Text> mainDeckCount;
  Ref<Object> tmpPlaces;  // cards that only pass
  Ref<Object> yourTurn;   // what the player is told while it is his turn
  Ref<Text> cardsUpTimer;
  // For the first seat's cards while somebody only watches: as small as the others.
  Ref<SortCardRotation> coveredHand;
  CardDeck deck = StandardDeck();
  std::string cardTemplate = "main/table-card";

  // --- The player's taps, told to whoever plays here: a game at home, or an online one ---
  // Whether cards may be raised and played now.
  bool takesCards = false;
  // A raised card of his hand was tapped again. False when it is not his turn.
  std::function<bool(Card&)> playCard;
  int playedCard = -1;  // the last one that he has played so, by its index; the computer may play others for him
  // Optional: takes a tap on any card in its own way; false leaves it to the usual two taps.
  std::function<bool(Card&)> tapCard;

  CardPlayer& Seat(int seat) const { return static_cast<CardPlayer&>(TableView::Seat(seat)); }
  // Whether the player sees his own hand; a spectator sees none.
  bool ShowsHand() const { return showsHand_; }
  void SetWatched(bool isWatched) override;
  // The player's own hand.
  SortCardRotation& Hand() const { return *static_cast<CardPlayer&>(*players.at(0)).hand; }
  void ShowTurn(std::optional<int> seat) override;
  void ShowTableNews(const Words& news) override;

  // The backs of all cards, by their number in the shop. They are the player's own unless somebody says otherwise.
  void SetBackCards(int id);
  void WearCards(int front, int back) override;
  void OnEnable() override;

  // Deals cards to a seat. Only the player's own are seen.
  Routine SetupCards(int seat, std::vector<int> cards);
  void ShowDeck(int cards);
  // The deck is shuffled before all eyes, in less than a second.
  Routine Shuffle();
  // Whatever lies on the table or is left in a hand goes back to the deck, in a third of a second.
  Routine GatherCards();
  // Sorts the player's hand as the deck wants it.
  void Sort(bool flips);
  // The other hands leave the table free.
  void TuckHands();
  // A card that has just been sent on its way is heard, and lands when the picture's does.
  void HearCard(const Card& card);
  // It is the player's turn; he hears it once the last card has landed, unless he has played by then.
  void HearTurn();
  // Lifts the cards of the player's hand that may be played and veils the others.
  void CheckAvailableCards(const std::vector<int>& playable);
  void SetCardsColor();
  // Tells the player that his card can't be played, and points to the one it has to fit.
  void RefuseCard();
  // Takes a card out of a seat's hand, open and with its face, and puts it below another object of the table. Where it
  // goes there is up to the caller.
  Card& TakeFromHand(int seat, int index, Object& parent);
  // A new card, below an object of the table.
  Card& NewCard(Object& parent, int index, bool isOpen) const;
  // The same, but it comes out of the deck: as large as that, closed, and turning over on its way if it is to be open.
  // Where it goes is up to the caller.
  Card& DealCard(Object& parent, int index, bool isOpen) const;
  // The number on a seat's plate.
  void ShowTricks(int seat, int tricks);

  // Counts the seconds for which all hands lie open at the end.
  Routine CountCardsUp();

  // A saved game has caught up: everything lies where it belongs.
  void EndSyncing();
  void ClearHands();
  // No card shines through what comes over the table.
  Routine ShowFinalScore(std::array<int, 2> points) override;
  void Clear() override;
  static void Describe(Type& type);

 protected:
  // Where cards gather on the felt, from the middle of the page.
  static constexpr Vec2 feltMiddle{0, 95};

  // How far a card turns, in degrees, on its way from the deck to this seat.
  virtual float DealtTurn(int seat) const { return 0; }
  // Whether the player's own card lies in the middle of the table.
  virtual bool HasPlayed() const { return false; }
  // Whether others lie where news would stand.
  virtual bool IsFull() const { return false; }
  // The card on the table that the next one has to fit, if any.
  virtual Card* CardToFit() const { return nullptr; }
  // Why a card that doesn't fit is refused.
  virtual Words Refusal() const;

 private:
  // Of a card that lies on the deck.
  Vec2 DeckScale(const Card& card) const;

  Picture back_;
  std::optional<float> newsHeight_;  // as the scene has it
  int deckCount_ = 0;
  Words refusal_;           // of the last card that was refused
  double landsAt_ = 0;      // the last card that was heard
  RoutineHandle turnCall_;  // on its way to the player's ear
  bool showsHand_ = true;
};

// The indexes by which tables know the cards of the rules.
template <typename Cards>
std::vector<int> IndexesOf(const Cards& cards) {
  std::vector<int> indexes;
  for (const auto& card : cards) indexes.push_back(card.Index());
  return indexes;
}

}  // namespace veloria
