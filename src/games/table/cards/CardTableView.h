#pragma once

#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "base/Words.h"
#include "games/rules/Blow.h"
#include "games/table/TableView.h"
#include "games/table/cards/CardFaces.h"
#include "games/table/cards/CardPlayer.h"

namespace veloria {

class Card;
class Sound;

// Shows a table for card games: the players' hands, the deck, and the moving cards. It doesn't know the rules of any
// game, and knows each card only by its index. Its routines end when their animations have ended.
class CardTableView : public TableView {
 public:
  Ref<Object> mainDeckTable;  // the deck from which cards are dealt
  Ref<Text> mainDeckCount;
  Ref<Object> tmpPlaces;  // the parent object of cards that only fly across the table
  Ref<Object> yourTurn;   // the message that tells the player that it is their turn
  Ref<Text> cardsUpTimer;
  // The lights that shine on the table, below all cards, when a card comes down.
  Ref<Object> landing;
  Ref<Object> strike;
  Ref<Object> aceStrike;
  Ref<Object> wonCards;  // holds cards that fly to the player who has won them, below all seats
  // The hand of cards that is shown at the first seat while a spectator watches the game. Its cards are as small as
  // those of the other seats.
  Ref<SortCardRotation> coveredHand;
  CardDeck deck = StandardDeck();
  std::string cardTemplate = "main/table-card";

  // --- The player's taps, told to whoever runs the game: an offline table or an online one ---
  // Whether the player may raise and play cards now.
  bool takesCards = false;
  // Called when the player taps a raised card of their hand again, to play it. Returns false when it isn't their turn.
  std::function<bool(Card&)> playCard;
  // The index of the card that the player has last played by a tap. It doesn't change when the computer plays a card
  // for the player.
  int playedCard = -1;
  // Called when the player taps any card, for games that react to taps in their own way. If it returns false or isn't
  // set, the first tap raises the card and the second one plays it.
  std::function<bool(Card&)> tapCard;

  CardPlayer& Seat(int seat) const { return static_cast<CardPlayer&>(TableView::Seat(seat)); }
  // Whether the table shows a hand of the player's own; spectators have no hand.
  bool ShowsHand() const { return showsHand_; }
  void SetWatched(bool isWatched) override;
  // The cards of the player's own hand.
  SortCardRotation& Hand() const { return *static_cast<CardPlayer&>(*players.at(0)).hand; }
  // The turn passes when the card before it has landed. Until then only the words "Your turn" are hidden; the player
  // can already play.
  void ShowTurn(std::optional<int> seat) final;
  void ShowTableNews(const Words& news) override;

  // Chooses the backs of all cards, by their number in the shop. Until this is called, cards have the back that the
  // player has chosen.
  void SetBackCards(int id);
  void WearCards(int front, int back) override;
  void OnEnable() override;
  void OnDisable() override;

  // Deals these cards to a seat. Only the player's own cards are shown face up.
  Routine SetupCards(int seat, std::vector<int> cards);
  void ShowDeck(int cards);
  // Shows an animation in which the deck is shuffled, in less than a second.
  Routine Shuffle();
  // Sends whatever lies on the table or is left in a hand back to the deck, in a third of a second.
  Routine GatherCards();
  // Sorts the cards in the player's hand. The chosen card deck (`deck`) defines their order.
  void Sort(bool flips);
  // Moves the hands of the other players aside, so that they leave the table free.
  void TuckHands();
  using Blow = rules::Blow;
  // Lets a card that was just sent to its place fall onto the table there, with its sound and its light.
  void Throw(Card& card, Blow blow = Blow::Lands);
  // Shakes the table, and lets the light of a strong blow run out from a point on it, below all cards.
  void Strike(Vec3 point, Blow blow);
  // Lets cards that lie together on the table fly to the player who has won them, and vanish there. They stay face up,
  // so that everybody sees who takes them.
  Routine GiveCards(std::vector<Ref<Card>> cards, int seat);
  // Plays the sound of a card that has just begun to fly, so that the sound ends when the card lands.
  void PlayCardSound(const Card& card, Blow blow = Blow::Lands);
  // Plays the sound for the player's turn once the last card has landed, unless they have already played a card.
  void PlayTurnSound();
  // Raises the cards of the player's hand that may be played and darkens the others.
  void CheckAvailableCards(const std::vector<int>& playable);
  void SetCardsColor();
  // Tells the player that their card can't be played, and highlights the card on the table that it has to match.
  void RefuseCard();
  // Hides what `RefuseCard` has told the player, because they have chosen another card.
  void TakeBackRefusal() const;
  // Takes a card out of a player's hand, turns it face up and adds it to `parent`. The caller must then send the card
  // to its position.
  Card& TakeFromHand(int seat, int index, Object& parent);
  // Creates a new card as a child of an object of the table.
  Card& NewCard(Object& parent, int index, bool isOpen) const;
  // Creates a new card that flies out of the deck: as large as the deck, face down, and turning over in flight if it is
  // to lie face up. The caller sets its destination.
  Card& DealCard(Object& parent, int index, bool isOpen) const;
  // Shows beside a player's name how many tricks their team has taken, or how many cards they hold.
  void ShowTricks(int seat, int tricks) const;
  void ShowCount(Text& label, int count) const;

  // At the end of a game, all hands lie face up for some seconds. This routine waits for that time and shows the
  // countdown.
  Routine CountCardsUp();

  // When a game is restored or a player reconnects, earlier moves are repeated quickly without animations. This
  // function ends that, and puts every card where it belongs.
  void EndSyncing();
  void ClearHands();
  // Shows the final score of the game over the table. The cards behind the score are hidden meanwhile.
  Routine ShowFinalScore(std::array<int, 2> points) override;
  void Clear() override;
  static void Describe(Type& type);

 protected:
  // The point on the table where played cards gather, relative to the middle of the page.
  static constexpr Vec2 feltMiddle{0, 95};

  // Marks the player whose turn has begun, and tells the player at this device when it is theirs.
  virtual void PassTurn(std::optional<int> seat);
  // Shows an object whose effect begins whenever it is shown, and may still run.
  void Flash(Object& effect);
  // The angle by which a card turns while it flies from the deck to this seat, in degrees.
  virtual float DealtTurn(int seat) const { return 0; }
  // The sounds of which a card that comes down makes one.
  virtual std::span<const Sound> LandingSounds(Blow blow) const;
  // Whether a card that the player has played lies in the middle of the table.
  virtual bool HasPlayed() const { return false; }
  // Whether cards lie where short messages are usually shown, so that these have to be shown elsewhere.
  virtual bool IsFull() const { return false; }
  // The card on the table that the next played card has to match, if any.
  virtual Card* CardToFit() const { return nullptr; }
  // The message that tells the player why a card can't be played now.
  virtual Words Refusal() const;

 private:
  // How much a card must be scaled to have the same size as the deck on the table.
  Vec2 DeckScale(const Card& card) const;

  Picture back_;
  std::vector<Ref<Object>> flashes_;  // the effects that `Flash` has shown
  // The usual height of the table's short messages, to which they return after they had to make room for cards.
  std::optional<float> newsHeight_;
  int deckCount_ = 0;
  Words refusal_;  // the message that told the player why their last card was refused
  // When the last card that was sent to the table lands there. The next turn, and the sound for it, wait for this.
  double landsAt_ = 0;
  RoutineHandle turn_;  // the routine that waits for the last card to land, and then passes the turn
  // The routine that waits for the last card to land, and then plays the sound for the player's turn.
  RoutineHandle turnCall_;
  bool showsHand_ = true;
};

// Returns the index of each card. The class CardTableView refers to cards only by these numbers.
template <typename Cards>
std::vector<int> IndexesOf(const Cards& cards) {
  std::vector<int> indexes;
  for (const auto& card : cards) indexes.push_back(card.Index());
  return indexes;
}

}  // namespace veloria
