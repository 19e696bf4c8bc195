#pragma once

#include <vector>

#include "economy/PiggyBankManager.h"
#include "engine/Component.h"

namespace veloria {

class Arrangement;
class Text;
class Translation;

// A step of the piggy bank, beside its bar. It is shown as a box, or as a board as long as no step is reached.
class PiggyStep : public Component {
 public:
  Ref<Text> targetText;
  Ref<Translation> description;
  Ref<Object> discountPercentObject;
  Ref<Text> discountPercentText;
  Ref<Object> doneIcon;       // the sign for a step that is done; only boxes have it
  Ref<Object> currentStepBG;  // shown on the box that was reached last, or on the next board

  void Init(const PiggyBankManager::PiggyStepInfo& step);
  static void Describe(Type& type);
};

// The page of the piggy bank. It shows how full the piggy bank is, its steps, and the highest step that was reached,
// with the button that buys it.
class PiggyBankPanel : public Component {
 public:
  static inline Ref<PiggyBankPanel> instance;

  Ref<Text> timeText;
  Ref<Translation> piggyBankInfo;
  Ref<Text> currentTicketText;
  Ref<Object> progressbar;  // the bar beside the steps; it contains "way", in which "fill" rises
  std::vector<Ref<PiggyStep>> piggySteps;
  std::vector<Ref<PiggyStep>> lowBoards;
  Ref<PiggyStep> topBoard;
  Ref<Arrangement> arrangement;  // the layout of the page: the piggy bank is large until the first step is reached
  // The line that tells for how many days the piggy bank stays open, or that it is full.
  Ref<Object> dayRemainObj;
  Ref<Translation> dayRemainText;
  Ref<Object> maxIcon;
  // The title and the tickets of the highest step that the player has reached.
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
  // The board beside the bar that stands for this step, or null if the step has none.
  PiggyStep* BoardOf(std::size_t step) const;
  // Moves the parts of the page between two layouts: 0 is the one before the first step is reached, and 1 the one after
  // it.
  void Arrange(float part);
  void PlaceSteps();
  void SetMaxOrDayRemain();
  // Shows this number of tickets, together with the step that it reaches.
  void SetCurrentTicketUI(int tickets);
  void ShowTicketInfo(int step);
  Routine Rise();

  float arranged_ = 0;
  int shownTickets_ = -1;
  int currentStepIndex_ = -1;
  RoutineHandle rising_;
};

}  // namespace veloria
