#pragma once

#include "devtools/SavedDeals.h"
#include "engine/Component.h"
#include "engine/ui/InputField.h"

namespace veloria {

class Button;
class Image;
class Toggle;

// A face-up card in the tool for designing deals. Tapping two cards exchanges them.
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

// The chance of a saved deal, which can be changed in the list.
class ShuffleCardInspector : public Component {
 public:
  Ref<Text> index;
  Ref<InputField> chance;

  static void Describe(Type& type);
};

// A tool for designing the deals of card games. It makes deals in several ways, finds one in which all hands are
// strong, exchanges cards between the hands, and saves deals.
class TestShuffledCard : public Component {
 public:
  // How many cards of a suit a hand takes at a time. For riffles, the number of riffles, and the inverse of a packet's
  // average size.
  Ref<InputField> mincap;
  Ref<InputField> maxcap;
  Ref<InputField> bestValue;  // the lowest value that each hand must have
  Ref<InputField> chanceInput;
  Ref<InputField> indexInput;
  std::vector<Ref<Toggle>> type;  // switches that choose the file for the deals
  std::vector<Ref<Object>> hands;
  std::vector<Ref<Text>> sumCards;
  Vec2 cardPositionOffset;
  Ref<Object> shuffleCardInspectors;  // the list of deals in the main file

  ShuffleCardType currentType = ShuffleCardType::Main;

  void CreateNewShuffle(bool isOriginal);
  void FindBest();
  // Riffles the cards many times, and finds a good deal among the results.
  void SimulateDistribute();
  void SaveShuffle();
  void ShowShuffle();
  // Writes the chances in the list to the main file. The present deal replaces the chosen one.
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
