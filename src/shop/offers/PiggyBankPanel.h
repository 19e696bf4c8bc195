#pragma once

#include <vector>

#include "engine/Component.h"
#include "player/economy/PiggyBankManager.h"

namespace veloria {

class Arrangement;
class Text;
class Translation;

// One of the steps up to which players can fill the piggy bank, shown beside the bar. Before the player has reached the
// first step it looks like a signboard, and afterwards like a box.
class PiggyStep : public Component {
 public:
  Ref<Text> targetText;
  Ref<Translation> description;
  Ref<Object> discountPercentObject;
  Ref<Text> discountPercentText;
  Ref<Object> doneIcon;  // a check mark, shown when the player has filled the piggy bank up to this step
  // Marks the last step of the piggy bank that the player has reached or, before the first one, the next step.
  Ref<Object> currentStepBG;

  void Init(const PiggyBankManager::PiggyStepInfo& step);
  static void Describe(Type& type);
};

// The page of the piggy bank. It shows how full the piggy bank is and which steps the player has reached. A button lets
// them buy the tickets of the highest step.
class PiggyBankPanel : public Component {
 public:
  static inline Ref<PiggyBankPanel> instance;

  Ref<Text> timeText;
  Ref<Translation> piggyBankInfo;
  Ref<Text> currentTicketText;
  // The bar that shows how full the piggy bank is; its child "fill" rises inside its child "way".
  Ref<Object> progressbar;
  std::vector<Ref<PiggyStep>> piggySteps;
  std::vector<Ref<PiggyStep>> lowBoards;
  Ref<PiggyStep> topBoard;
  // Moves the parts of the page between two layouts, one for before the first step is reached and one for after it.
  Ref<Arrangement> arrangement;
  // Shows how many days remain until the piggy bank closes, or that it is full.
  Ref<Object> dayRemainObj;
  Ref<Translation> dayRemainText;
  Ref<Object> maxIcon;
  // The texts about the highest step of the piggy bank that the player has reached: its title and its number of
  // tickets.
  Ref<Translation> stepTitle;
  Ref<Text> stepTicketAmountText;
  std::vector<Ref<Object>> priceIcons;
  Ref<Text> currentPriceText;
  Ref<Object> realPrice;
  Ref<Text> realPriceInShopText;
  Ref<Text> discountAmountText;

  static void Open();
  void Buy();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void SetPiggySteps();
  // Each step of the piggy bank can have a signboard, which is shown before the player has reached the first step.
  // Returns the signboard of this step, or null if it has none.
  PiggyStep* BoardOf(std::size_t step) const;
  // Moves the parts of the page between two layouts: 0 is the layout before the player has reached the first step, and
  // 1 the one afterwards.
  void Arrange(float part);
  void PlaceSteps();
  void SetMaxOrDayRemain();
  // Shows the piggy bank with this number of tickets, and the step that is reached with them.
  void SetCurrentTicketUI(int tickets);
  void ShowTicketInfo(int step);
  Routine Rise();

  float arranged_ = 0;
  int shownTickets_ = -1;
  int currentStepIndex_ = -1;
  RoutineHandle rising_;
};

}  // namespace veloria
