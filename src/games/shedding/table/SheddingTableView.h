#pragma once

#include <functional>
#include <variant>

#include "games/rules/SheddingGame.h"
#include "games/table/cards/CardTableView.h"

namespace veloria {

class Image;
class Text;

// The table of Zeviz Izevad and Uno: two to six players around a stock and a pile of played cards. Arrows show the
// direction of play, and a symbol appears at the player who is affected by the last card. Each game adds its cards, the
// look of its suits, and which cards have a symbol.
class SheddingTableView : public CardTableView {
 public:
  Ref<Object> pile;  // the pile of played cards
  Ref<Object> regularTurnCurrent;
  Ref<Object> reverseTurnCurrent;
  Ref<Image> signImage;
  Ref<Text> signCount;         // the text that shows how many cards a player has to draw as a penalty
  Ref<Object> takeCardImage;   // highlights the stock while the player may draw a card
  Ref<Object> hokmChoice;      // the buttons for choosing a suit or colour
  Ref<Object> choosePlayerBg;  // the question which of the other players is chosen, for cards that need this
  Ref<Image> chosenCard;       // shows which suit or colour is played at the moment
  Ref<Object> openTrump;       // the question mark shown instead of the present suit or colour until one is known
  Ref<Object> suitNews;        // a large message on the table, shown when a player has chosen a suit or colour
  Ref<Image> namedSuit;        // the picture in the large message that tells which suit or colour a player has chosen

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
    // The player who must draw penalty cards, unless they can play a card that passes the penalty on.
    std::optional<int> debtor = {};
    int penalty = 0;
  };

  // Shows what has happened in the game, one event after the other. `after` is the state of the game after all these
  // events.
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
  void LetTakeCard(bool can);
  // Two questions to the player: which suit or colour they choose, and which of the other players. `EndChoice` hides
  // them.
  void SetHokmChoice() { hokmChoice->SetActive(true); }
  void SetPlayerChoice();
  void EndChoice();
  bool IsChoiceOpen() const override { return hokmChoice->IsShown(); }

  void SetSeats(int count, int ownSeat = 0) override;
  Words WordsFor(int count) const override;
  void Clear() override;
  static void Describe(Type& type);

 protected:
  struct Sign {
    const char* picture = nullptr;
    // How many cards the next player must draw because of this card. Above 0, the symbol appears beside that player.
    int penalty = 0;
    // The number of penalty cards that is already part of the symbol's picture, so that it needn't be written beside
    // it.
    int told = 0;
  };
  virtual int SuitOf(int card) const = 0;
  virtual Sign SignOf(int card) const = 0;
  // The picture of a suit or colour. It is empty if no suit has been chosen yet.
  virtual Picture SuitPicture(int suit) const = 0;
  // The name of the picture that appears beside a player while they choose a suit or a colour.
  virtual const char* SuitSign() const = 0;

  // Tells the player in which way a card has to match the last one.
  virtual Words HowToMatch() const = 0;

  std::vector<int> PlacesFor(int count) const override;
  float DealtTurn(int seat) const override;
  Card* CardToFit() const override;
  Words Refusal() const override;

 private:
  // Called when the player taps the stock, a suit to choose, or another player.
  void TakeCard();
  void SetHokm(int suit);
  void ChoosePlayer(int place);

  Routine EndDeal(int firstCard);
  // Shows how a player plays a card. `next` is the player who is affected by the card, for example because they have to
  // draw, if this is known already.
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
  int penalty_ = 0;     // how many penalty cards have added up for the next player, who must draw them or pass them on
  int drawnCards_ = 0;  // how many cards were drawn from the stock since the played cards were last put back into it
};

}  // namespace veloria
