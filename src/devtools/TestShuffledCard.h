#pragma once

#include "devtools/SavedDeals.h"
#include "engine/Component.h"
#include "engine/ui/InputField.h"

namespace veloria {

class Button;
class Image;
class Toggle;

// A card that lies open, to be changed for another by two taps.
class TestCard : public Component {
 public:
  int index = -1;
  Ref<Image> image;
  Ref<Button> cardBtn;

  static void Describe(Type& type);
};

struct TestPlayer {
  std::vector<Ref<TestCard>> cards;
};

// The chance of a saved deal, to be changed in its list.
class ShuffleCardInspector : public Component {
 public:
  Ref<Text> index;
  Ref<InputField> chance;

  static void Describe(Type& type);
};

// For designers of the deals that card games bring along: makes some in several ways, looks for one in which all hands
// are strong, lets them change cards between the hands, and keeps what they like.
class TestShuffledCard : public Component {
 public:
  // A suit's least and most cards at a time; for riffles their number, and the inverse of a packet's mean size.
  Ref<InputField> mincap;
  Ref<InputField> maxcap;
  Ref<InputField> bestValue;  // the least that each hand has to be worth
  Ref<InputField> chanceInput;
  Ref<InputField> indexInput;
  std::vector<Ref<Toggle>> type;  // one for each file
  std::vector<Ref<Object>> hands;
  std::vector<Ref<Text>> sumCards;
  Vec2 cardPositionOffset;
  Ref<Object> shuffleCardInspectors;  // the deals of the main file

  ShuffleCardType currentType = ShuffleCardType::Main;

  void CreateNewShuffle(bool isOriginal);
  void FindBest();
  // The same among deals that were riffled.
  void SimulateDistribute();
  void SaveShuffle();
  void ShowShuffle();
  // Writes the chances of the list into the main file, and the present deal in the place of the chosen one.
  void SaveShuffles();
  const ShuffledCard& Current() const { return current_; }

  void Start() override;
  static void Describe(Type& type);

 private:
  static constexpr int none = -1;

  void Search(const std::function<rules::DeckOrder()>& deal);
  void Take(rules::DeckOrder order);
  void GiveCard();
  Routine Sort();
  void Tap(TestCard& card);
  void ShowInspectors(const std::vector<ShuffledCard>& deals);

  ShuffledCard current_;
  std::array<TestPlayer, 4> players_;
  int firstSelectIndex_ = none;
  RoutineHandle sorting_;
  Random random_;
};

}  // namespace veloria
