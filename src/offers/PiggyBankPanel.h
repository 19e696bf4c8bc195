#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Text;
class Translation;

// A step of the jar beside its bar.
class PiggyStep : public Component {
 public:
  Ref<Text> targetText;
  Ref<Translation> description;
  Ref<Object> discountPercentObject;
  Ref<Text> discountPercentText;
  Ref<Object> doneIcon;
  Ref<Object> currentStepBG;

  static void Describe(Type& type);
};

// The jar's page: how full it is, its steps, and the highest one that was reached, with the button that buys it.
class PiggyBankPanel : public Component {
 public:
  static inline Ref<PiggyBankPanel> instance;

  Ref<Text> timeText;
  Ref<Translation> piggyBankInfo;
  Ref<Text> currentTicketText;
  Ref<Object> progressbar;  // its child "fill" rises in it
  std::vector<Ref<PiggyStep>> piggySteps;
  // How long it lasts, or that it is full.
  Ref<Object> dayRemainObj;
  Ref<Translation> dayRemainText;
  Ref<Object> maxIcon;
  // The step that was reached.
  Ref<Object> piggyBankTicketInfo;
  Ref<Translation> stepTitle;
  Ref<Text> stepTicketAmountText;
  std::vector<Ref<Object>> priceIcons;
  Ref<Text> currentPriceText;
  Ref<Object> realPrice;
  Ref<Text> realPriceInShopText;
  Ref<Text> discountAmountText;
  Ref<Object> noStep;  // in its place

  static void Open();
  void Buy();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void SetPiggySteps();
  void SetMaxOrDayRemain();
  // Shows this number of tickets, and the step that it reaches.
  void SetCurrentTicketUI(int tickets);
  void ShowTicketInfo(int step);
  Routine Rise();

  int shownTickets_ = -1;
  int currentStepIndex_ = -1;
};

}  // namespace veloria
