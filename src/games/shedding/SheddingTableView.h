#pragma once

#include <variant>

#include "games/cardtable/CardTableView.h"
#include "rules/shedding/SheddingGame.h"

namespace veloria {

class Image;
class Text;

// The table of Zeviz Izevad and Uno: two to six people round a stock and an open pile. Arrows show which way the turn
// goes, and a sign stands at the player whom the last card speaks of. Each game adds its cards, what its suits look
// like, and which cards have a sign.
class SheddingTableView : public CardTableView {
 public:
  Ref<Object> pile;  // the open cards, the top one last
  Ref<Object> regularTurnCurrent;
  Ref<Object> reverseTurnCurrent;
  Ref<Image> signImage;
  Ref<Text> signCount;         // how many cards a penalty has come to
  Ref<Object> takeCardImage;   // lights the stock while the player may draw
  Ref<Object> hokmChoice;      // the picker of suits or colours
  Ref<Object> choosePlayerBg;  // asks the player to choose one of the others, in games that do
  Ref<Image> chosenCard;       // the suit that has to be followed
  Ref<Object> openTrump;       // the question mark in the place of that suit until one is named
  Ref<Object> suitNews;        // shows in large that somebody has named a suit
  Ref<Image> namedSuit;        // the suit that was named

  // --- What happened, as the rules of both games tell it ---
  // The events that the table shows. They name cards by their index, suits and colours by their number.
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
    std::optional<int> debtor = {};  // the seat that has to draw, or to answer a penalty
    int penalty = 0;
  };

  // Shows one move after the other; `after` is how things stand then.
  Routine Show(Events events, Moment after);
  // Shows a running game on the table at once, without animations.
  void Restore(const std::vector<std::vector<int>>& hands, const std::vector<int>& played, Moment now);

  // Turns all cards up when the game is over, so that everybody sees what the others held.
  Routine CardsUp(std::vector<std::vector<int>> hands);

  // --- The player's choices, told to whoever runs the game ---
  std::function<void()> takeCard;
  std::function<void(int suit)> nameSuit;
  std::function<void(int seat)> choosePlayer;
  // Sets whether the player may tap the stock.
  void CanTakeCard(bool can);
  // Asks for a suit or a colour, or for one of the others, until a choice of any kind was made.
  void SetHokmChoice() { hokmChoice->SetActive(true); }
  void SetPlayerChoice();
  void EndChoice();

  void SetSeats(int count, int ownSeat = 0) override;
  void Clear() override;
  static void Describe(Type& type);

 protected:
  struct Sign {
    const char* picture = nullptr;
    int penalty = 0;  // how many cards somebody must draw; the sign then stands at that player
    int told = 0;     // how many of these cards the picture shows already
  };
  virtual int SuitOf(int card) const = 0;
  virtual Sign SignOf(int card) const = 0;
  // The picture of a suit; an empty one until a suit is named.
  virtual Picture SuitPicture(int suit) const = 0;
  // The name of the sign at a player who is asked for a suit or a colour.
  virtual const char* SuitSign() const = 0;

  std::vector<int> PlacesFor(int count) const override;
  float DealtTurn(int seat) const override;
  Card* CardToFit() const override;

 private:
  // Called when the player taps the stock, one of the picker's suits, or somebody's place.
  void TakeCard();
  void SetHokm(int suit);
  void ChoosePlayer(int place);

  Routine EndDeal(int firstCard);
  // Shows how a card is played. `next` is the seat at which the card is aimed, if that is known already.
  Routine LayCard(rules::shedding::CardPlayed<int> play, std::optional<int> next);
  Routine TakeCards(rules::shedding::CardsTaken<int> taken);
  // Puts the cards below the top one back into the stock.
  Routine MoveUsedCardToDeck();
  Routine NameSuit(SuitNamed named);
  std::vector<Ref<Card>> OpenCards() const;
  void PutOnPile(Card& card, const Object& place);
  void ShowDirection(rules::shedding::Direction direction);
  void ShowSuit(int suit);
  void ShowSign(const std::string& picture, int seat, int count = 0);
  // Shows a sign beside a player who has yet to make a choice, such as a suit.
  void ShowOpenChoice();
  void CountCards(int seat);

  Moment now_;
  int penalty_ = 0;     // how many cards the penalty of the shown chain has come to
  int drawnCards_ = 0;  // how many cards were drawn since the pile last went into the stock
};

}  // namespace veloria
