#pragma once

#include "engine/Component.h"
#include "rules/hokm/Game.h"

namespace veloria {

class Card;
class HokmTableView;
class Translation;

// What only the duel shows, in the middle of the table: places for the cards that are put away, and the pair that is on
// offer.
class HokmDuel : public Component {
 public:
  std::vector<Ref<Object>> removeCardPlaces;
  Ref<Translation> removeText;  // how many are still to be put away
  Ref<Object> removeCardPanel;
  Ref<Object> firstPlaceCard;
  Ref<Object> secondPlaceCard;
  Ref<Object> yesButton;  // below the first card, and below the second
  Ref<Object> noButton;
  Ref<Object> outPlaceCard;  // where cards go that nobody wants

  // The places for the player's own cards, and how many he has yet to put there.
  void ShowRemoveCardUI(int count, int left);
  Routine RemoveCard(rules::hokm::CardRemoved removed);
  // Lays the next pair for this seat. Only the first card is seen, by the one who chooses; of the last pair both.
  void Give2PlayersCard(const rules::hokm::Game& game, bool isMine);
  // The seat takes one card of the pair, the other one goes.
  Routine ChooseCard(rules::hokm::PairTaken pair);
  // Whether the player may choose now: by the buttons, and of the last pair by a tap on the card.
  void OfferPair(bool isOffered);
  void Clear();

  // One of the buttons.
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
