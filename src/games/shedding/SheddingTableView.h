#pragma once

#include <variant>

#include "games/cardtable/CardTableView.h"
#include "rules/shedding/SheddingGame.h"

namespace veloria {

class Image;
class Text;

// The table of Zeviz Izevad and Uno: two to six players around a stock and a pile of played cards. Arrows show the
// direction of play, and a symbol appears at the player who is affected by the last card. Each game adds its cards, the
// look of its suits, and which cards have a symbol.
class SheddingTableView : public CardTableView {
 public:
  Ref<Object> pile;  // the pile of played cards, the top one last
  Ref<Object> regularTurnCurrent;
  Ref<Object> reverseTurnCurrent;
  Ref<Image> signImage;
  Ref<Text> signCount;         // the number of cards that a player has to draw as a penalty
  Ref<Object> takeCardImage;   // highlights the stock while the player may draw a card
  Ref<Object> hokmChoice;      // the buttons for choosing a suit or colour
  Ref<Object> choosePlayerBg;  // asks the player to choose one of the other players, in games that need this
  Ref<Image> chosenCard;       // the suit that has to be followed
  Ref<Object> openTrump;       // the question mark shown instead of the suit until a player has named one
  Ref<Object> suitNews;        // a large message that a player has named a suit
  Ref<Image> namedSuit;        // the picture of the suit that a player has named

  // --- What happened, as the rules of both games tell it ---
  // The events that the table can show. They refer to cards by their index, and to suits and colours by their number.
  struct SuitNamed {
    int seat;
    int suit;
  };
  using Event = std::variant<rules::shedding::CardsDealt<int>, rules::shedding::FirstCardLaid<int>,
                             rules::shedding::CardPlayed<int>, rules::shedding::CardsTaken<int>,
                             rules::shedding::PileRenewed, rules::shedding::DirectionChanged,
                             rules::shedding::SeatSkipped, SuitNamed, rules::shedding::GameOver>;
  using Events = std::vector<Event>;
  // The state of a game of Zeviz Izevad or Uno between two moves, as far as the table shows it.
  struct Moment {
    rules::shedding::Phase phase = rules::shedding::Phase::Play;
    int turn = 0;
    rules::shedding::Direction direction = rules::shedding::Direction::Clockwise;
    int suit = 0;
    std::optional<int> debtor = {};  // the seat that has to draw cards, or to pass the penalty on
    int penalty = 0;
  };

  // Shows one move after the other; `after` is the state of the game after all of them.
  Routine Show(Events events, Moment after);
  // Shows a running game on the table at once, without animations.
  void Restore(const std::vector<std::vector<int>>& hands, const std::vector<int>& played, Moment now);

  // Shows all cards face up when the game is over, so that everybody sees what the others held.
  Routine CardsUp(std::vector<std::vector<int>> hands);

  // --- The player's choices, told to whoever runs the game ---
  std::function<void()> takeCard;
  std::function<void(int suit)> nameSuit;
  std::function<void(int seat)> choosePlayer;
  // Sets whether the player may tap the stock to draw a card.
  void CanTakeCard(bool can);
  // Asks the player for a suit or a colour, or for one of the other players, and waits until they have chosen.
  void SetHokmChoice() { hokmChoice->SetActive(true); }
  void SetPlayerChoice();
  void EndChoice();

  void SetSeats(int count, int ownSeat = 0) override;
  void Clear() override;
  static void Describe(Type& type);

 protected:
  struct Sign {
    const char* picture = nullptr;
    int penalty = 0;  // how many cards a player must draw; the symbol then appears at that player
    int told = 0;     // how many of the penalty's cards the picture itself already shows
  };
  virtual int SuitOf(int card) const = 0;
  virtual Sign SignOf(int card) const = 0;
  // The picture of a suit; an empty one until a suit is named.
  virtual Picture SuitPicture(int suit) const = 0;
  // The name of the symbol at a player who has to choose a suit or a colour.
  virtual const char* SuitSign() const = 0;

  std::vector<int> PlacesFor(int count) const override;
  float DealtTurn(int seat) const override;
  Card* CardToFit() const override;

 private:
  // Called when the player taps the stock, a suit to choose, or another player.
  void TakeCard();
  void SetHokm(int suit);
  void ChoosePlayer(int place);

  Routine EndDeal(int firstCard);
  // Shows how a card is played. `next` is the seat that is affected by the card, if that is known already.
  Routine LayCard(rules::shedding::CardPlayed<int> play, std::optional<int> next);
  Routine TakeCards(rules::shedding::CardsTaken<int> taken);
  // Puts all cards of the pile except the top one back into the stock.
  Routine MoveUsedCardToDeck();
  Routine NameSuit(SuitNamed named);
  std::vector<Ref<Card>> OpenCards() const;
  void PutOnPile(Card& card, const Object& place);
  void ShowDirection(rules::shedding::Direction direction);
  void ShowSuit(int suit);
  void ShowSign(const std::string& picture, int seat, int count = 0);
  // Shows a symbol beside a player who has still to make a choice, such as a suit.
  void ShowOpenChoice();
  void CountCards(int seat);

  Moment now_;
  int penalty_ = 0;     // how many cards the current penalty has come to
  int drawnCards_ = 0;  // how many cards were drawn since the pile was last put back into the stock
};

}  // namespace veloria
