#pragma once

#include <vector>

#include "economy/PiggyBankManager.h"
#include "engine/Component.h"

namespace veloria {

class Arrangement;
class Text;
class Translation;

// A step of the jar beside its bar: a box, or a board while none is reached.
class PiggyStep : public Component {
 public:
  Ref<Text> targetText;
  Ref<Translation> description;
  Ref<Object> discountPercentObject;
  Ref<Text> discountPercentText;
  Ref<Object> doneIcon;       // only on boxes
  Ref<Object> currentStepBG;  // the box that was reached, or the next board

  void Init(const PiggyBankManager::PiggyStepInfo& step);
  static void Describe(Type& type);
};

// The jar's page: how full it is, its steps, and the highest one that was reached, with the button that buys it.
class PiggyBankPanel : public Component {
 public:
  static inline Ref<PiggyBankPanel> instance;

  Ref<Text> timeText;
  Ref<Translation> piggyBankInfo;
  Ref<Text> currentTicketText;
  Ref<Object> progressbar;  // "fill" rises in its "way"
  std::vector<Ref<PiggyStep>> piggySteps;
  std::vector<Ref<PiggyStep>> lowBoards;
  Ref<PiggyStep> topBoard;
  Ref<Arrangement> arrangement;  // the jar stands large until the first step is reached
  // How long it lasts, or that it is full.
  Ref<Object> dayRemainObj;
  Ref<Translation> dayRemainText;
  Ref<Object> maxIcon;
  // The step that was reached.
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
  // The step's board; null for those that have none.
  PiggyStep* BoardOf(std::size_t step) const;
  // From the places before the first step, 0, to those after it, 1.
  void Arrange(float part);
  void PlaceSteps();
  void SetMaxOrDayRemain();
  // Shows this number of tickets, and the step that it reaches.
  void SetCurrentTicketUI(int tickets);
  void ShowTicketInfo(int step);
  Routine Rise();

  float arranged_ = 0;
  int shownTickets_ = -1;
  int currentStepIndex_ = -1;
  RoutineHandle rising_;
};

}  // namespace veloria
