#pragma once

#include <functional>

#include "app/devtools/SavedDeals.h"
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

// A row in the list of saved deals. The developer can change the chance with which the deal is chosen.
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
  // Two number fields whose meaning depends on how the cards are shuffled. Usually they are the least and the most
  // cards of one suit that a hand gets at a time. If the cards are riffled, they are the number of riffles and a number
  // p: on average, 1 + 1 / p cards fall at a time.
  Ref<InputField> mincap;
  Ref<InputField> maxcap;
  // The field that tells how strong each dealt hand must be at least: the sum of its cards' numbers.
  Ref<InputField> bestValue;
  Ref<InputField> chanceInput;
  Ref<InputField> indexInput;
  std::vector<Ref<Toggle>> type;  // switches that choose the file in which deals are saved
  std::vector<Ref<Object>> hands;
  std::vector<Ref<Text>> sumCards;
  Vec2 cardPositionOffset;
  Ref<Object> shuffleCardInspectors;  // the list of the deals that are saved in the main file

  ShuffleCardType currentType = ShuffleCardType::Main;

  void CreateNewShuffle(bool isOriginal);
  void FindBest();
  // Shuffles the cards by riffling, again and again, until all hands are strong enough. Then shows this deal.
  void SimulateDistribute();
  void SaveShuffle();
  void ShowShuffle();
  // Saves the chances that were entered in the list of deals, which tell how often each deal is chosen. The deal that
  // is shown now replaces the saved one whose number stands in `indexInput`.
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
