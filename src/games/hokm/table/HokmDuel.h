#pragma once

#include "engine/Component.h"
#include "games/hokm/rules/Game.h"

namespace veloria {

class Card;
class HokmTableView;
class Translation;

// In Hokm for two players, both first discard some cards. Then they take turns to look at pairs of cards and keep one
// of each pair. This class shows these cards in the middle of the table.
class HokmDuel : public Component {
 public:
  std::vector<Ref<Object>> removeCardPlaces;
  Ref<Translation> removeText;
  Ref<Object> removeCardPanel;
  Ref<Object> firstPlaceCard;
  Ref<Object> secondPlaceCard;
  // The button by which the player keeps the first card of the pair; `noButton` is for the second one.
  Ref<Object> yesButton;
  Ref<Object> noButton;
  Ref<Object> outPlaceCard;  // the position to which a card moves when a player doesn't keep it

  // Shows the positions for the cards that the player discards, and how many are still to be discarded.
  void ShowRemoveCardUI(int count, int left);
  Routine RemoveCard(rules::hokm::CardRemoved removed);
  // Shows the next pair of cards from which a player chooses one. If it is the player at this device, the first card
  // lies face up, and both do in the last pair. Otherwise both lie face down.
  void Give2PlayersCard(const rules::hokm::Game& game, bool isMine);
  // Gives the player on this seat the card of the pair that they have chosen, and discards the other one.
  Routine ChooseCard(rules::hokm::PairTaken pair);
  // Sets whether the player may choose a card now: by the buttons, and from the last pair by a tap on the card.
  void OfferPair(bool isOffered);
  void Clear();

  // Called when the player taps the button below one card of a pair, to keep this card. `first` is true for the first
  // card.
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
