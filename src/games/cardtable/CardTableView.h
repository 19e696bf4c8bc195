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

// A table with cards: hands, a deck, and cards on their way between them. The view knows no rules, and cards only by
// their index. Each of its routines lasts as long as what it shows.
class CardTableView : public TableView {
 public:
  Ref<Object> mainDeckTable;  // the deck from which cards come
  Ref<Text> mainDeckCount;
  Ref<Object> tmpPlaces;  // holds cards that only pass over the table
  Ref<Object> yourTurn;   // what the player is told while it is their turn
  Ref<Text> cardsUpTimer;
  // The layout of the first seat's cards for a spectator, for whom they are as small as those of the other seats.
  Ref<SortCardRotation> coveredHand;
  CardDeck deck = StandardDeck();
  std::string cardTemplate = "main/table-card";

  // --- The player's taps, told to whoever runs the game: an offline table or an online one ---
  // Whether the player may raise and play cards now.
  bool takesCards = false;
  // Called when the player taps a raised card of their hand again. Answers false when it is not their turn.
  std::function<bool(Card&)> playCard;
  // The card that the player has played last by a tap, by its index; the computer may play others for them.
  int playedCard = -1;
  // Optional: handles a tap on any card in the game's own way; false leaves the tap to the usual two steps.
  std::function<bool(Card&)> tapCard;

  CardPlayer& Seat(int seat) const { return static_cast<CardPlayer&>(TableView::Seat(seat)); }
  // Whether the table shows a hand of the player's own; spectators have none.
  bool ShowsHand() const { return showsHand_; }
  void SetWatched(bool isWatched) override;
  // The cards of the player's own hand.
  SortCardRotation& Hand() const { return *static_cast<CardPlayer&>(*players.at(0)).hand; }
  void ShowTurn(std::optional<int> seat) override;
  void ShowTableNews(const Words& news) override;

  // Chooses the backs of all cards, by their number in the shop. Until this is called, cards have the back that the
  // player has chosen.
  void SetBackCards(int id);
  void WearCards(int front, int back) override;
  void OnEnable() override;

  // Deals these cards to a seat. Only the player's own are seen.
  Routine SetupCards(int seat, std::vector<int> cards);
  void ShowDeck(int cards);
  // Shuffles the deck before everybody's eyes, in less than a second.
  Routine Shuffle();
  // Sends whatever lies on the table or is left in a hand back to the deck, in a third of a second.
  Routine GatherCards();
  // Sorts the player's hand in the order of the deck.
  void Sort(bool flips);
  // Moves the hands of the other players aside, so that they leave the table free.
  void TuckHands();
  // Plays the sound of a card that has just been sent on its way, so that both land together.
  void HearCard(const Card& card);
  // Plays the sound of the player's turn once the last card has landed, unless they have played by then.
  void HearTurn();
  // Lifts the cards of the player's hand that may be played and veils the others.
  void CheckAvailableCards(const std::vector<int>& playable);
  void SetCardsColor();
  // Tells the player that their card can't be played, and points to the card that it has to fit.
  void RefuseCard();
  // Takes a card out of a seat's hand, face up, and puts it below another object of the table. The caller decides where
  // it goes there.
  Card& TakeFromHand(int seat, int index, Object& parent);
  // Makes a new card below an object of the table.
  Card& NewCard(Object& parent, int index, bool isOpen) const;
  // Makes a new card that comes out of the deck: as large as the deck, closed, and turning over on its way if it is to
  // be open. The caller decides where it goes.
  Card& DealCard(Object& parent, int index, bool isOpen) const;
  // Writes the number of tricks or cards on a seat's plate.
  void ShowTricks(int seat, int tricks);

  // Waits while all hands lie open at the end, and counts down the seconds.
  Routine CountCardsUp();

  // Ends the quick replay of a saved game, and puts every card where it belongs.
  void EndSyncing();
  void ClearHands();
  // Shows the final score, and hides the cards that would shine through it until it has gone.
  Routine ShowFinalScore(std::array<int, 2> points) override;
  void Clear() override;
  static void Describe(Type& type);

 protected:
  // The place on the table where played cards gather, measured from the middle of the page.
  static constexpr Vec2 feltMiddle{0, 95};

  // How far a card turns, in degrees, on its way from the deck to this seat.
  virtual float DealtTurn(int seat) const { return 0; }
  // Whether a card that the player has played lies in the middle of the table.
  virtual bool HasPlayed() const { return false; }
  // Whether cards lie on the table where short news would be shown.
  virtual bool IsFull() const { return false; }
  // The card on the table that the next played card has to match, if any.
  virtual Card* CardToFit() const { return nullptr; }
  // The words that tell the player why a card can't be played now.
  virtual Words Refusal() const;

 private:
  // The scale at which a card is as large as the deck on which it lies.
  Vec2 DeckScale(const Card& card) const;

  Picture back_;
  std::optional<float> newsHeight_;  // the height of the news as the scene has it
  int deckCount_ = 0;
  Words refusal_;           // of the last card that was refused
  double landsAt_ = 0;      // when the last card that was heard lands
  RoutineHandle turnCall_;  // waits to play the sound of the player's turn
  bool showsHand_ = true;
};

// Turns cards of the rules into the indexes by which tables know them.
template <typename Cards>
std::vector<int> IndexesOf(const Cards& cards) {
  std::vector<int> indexes;
  for (const auto& card : cards) indexes.push_back(card.Index());
  return indexes;
}

}  // namespace veloria
