#pragma once

#include "engine/Component.h"
#include "rules/hokm/Game.h"

namespace veloria {

class Card;
class HokmTableView;
class Translation;

// What only the two-player game of Hokm shows, in the middle of the table: positions for discarded cards, and the pair
// of cards from which a player chooses one.
class HokmDuel : public Component {
 public:
  std::vector<Ref<Object>> removeCardPlaces;
  Ref<Translation> removeText;  // tells how many cards the player has still to discard
  Ref<Object> removeCardPanel;
  Ref<Object> firstPlaceCard;
  Ref<Object> secondPlaceCard;
  Ref<Object> yesButton;  // the button below the first card of the pair, and the one below the second
  Ref<Object> noButton;
  Ref<Object> outPlaceCard;  // where rejected cards go

  // Shows the positions for the cards that the player discards, and how many are still to be discarded.
  void ShowRemoveCardUI(int count, int left);
  Routine RemoveCard(rules::hokm::CardRemoved removed);
  // Shows the next pair of cards to this seat. Only the player who chooses sees cards: the first one, and of the last
  // pair both.
  void Give2PlayersCard(const rules::hokm::Game& game, bool isMine);
  // Gives one card of the pair to the seat and discards the other one.
  Routine ChooseCard(rules::hokm::PairTaken pair);
  // Sets whether the player may choose a card now: by the buttons, and from the last pair by a tap on the card.
  void OfferPair(bool isOffered);
  void Clear();

  // Called when the player taps one of the two buttons below a pair of cards.
  void WantCard(bool first);

  void Awake() override;
  static void Describe(Type& type);

 private:
  HokmTableView& Table() const;
  bool ChooseLastCard(const Card& card);

  Ref<Card> first_, second_;
  bool isLast_ = false;
  bool isOffered_ = false;
};

}  // namespace veloria
