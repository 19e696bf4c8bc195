#pragma once

#include "engine/Component.h"
#include "rules/hokm/Game.h"

namespace veloria {

class Card;
class HokmTableView;
class Translation;

// What only the duel shows, in the middle of the table: places for the cards that are put away, and the pair of cards
// that is on offer.
class HokmDuel : public Component {
 public:
  std::vector<Ref<Object>> removeCardPlaces;
  Ref<Translation> removeText;  // how many cards are still to be put away
  Ref<Object> removeCardPanel;
  Ref<Object> firstPlaceCard;
  Ref<Object> secondPlaceCard;
  Ref<Object> yesButton;  // the key below the first card of the pair, and the one below the second
  Ref<Object> noButton;
  Ref<Object> outPlaceCard;  // where cards go that nobody wants

  // Shows the places for the cards that the player puts away, and how many of them are still to come.
  void ShowRemoveCardUI(int count, int left);
  Routine RemoveCard(rules::hokm::CardRemoved removed);
  // Lays the next pair for this seat. Only the player who chooses sees cards: the first one, and of the last pair both.
  void Give2PlayersCard(const rules::hokm::Game& game, bool isMine);
  // Gives one card of the pair to the seat and puts the other one away.
  Routine ChooseCard(rules::hokm::PairTaken pair);
  // Sets whether the player may choose now: by the keys, and from the last pair by a tap on the card.
  void OfferPair(bool isOffered);
  void Clear();

  // Called when the player taps one of the two keys below a pair of cards.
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
