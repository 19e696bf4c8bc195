#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class Animator;
class Text;
class Translation;

// What every card table and the Ludo board show beside the game itself, as part of UIManager.
class TableHud {
 public:
  Ref<Object> bank;  // the box of the entry fee
  Ref<Text> feeText;
  std::vector<Ref<Object>> currencyType;  // the sign for coins, that for tickets

  Ref<Text> cityName;
  Ref<Object> conditionTextParent;
  Ref<Text> condition;
  Ref<Translation> winCondition;
  Ref<Object> fourStonesConditionTextParent;  // takes its place at Four Stones

  Ref<Animator> tabelAnim;
  Ref<Object> luckyShine;     // on the button that takes a lucky card
  Ref<Object> player01Lucky;  // at the local seat

  // The entry fee: "-250", or 0 when there is none. Who only watches an online game sees none.
  void SetFeeUi(int feeAmount, bool isCoinFee);
  // The map's name and what wins there.
  void SetIngameNameCity(const std::string& name, int value);
  void TabelShake();

  // Shows whether a lucky card was taken.
  void SelectLucky();
  // At the end of a game.
  void ResetLucky(bool canEnable);

  static void Describe(Type& type);

 private:
  void ShowLucky(bool isShown);
};

}  // namespace veloria
