#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class Animator;
class BasePlayer;
class Image;
class Player;
class Text;
class Translation;

// What every card table and the Ludo board show beside the game itself, as part of UIManager.
class TableHud {
 public:
  Ref<Object> bank;  // the box of the entry fee
  Ref<Text> feeText;
  std::vector<Ref<Object>> currencyType;  // two signs for coins, two for tickets

  Ref<Text> cityName;
  Ref<Text> condition;
  Ref<Object> conditionTextParent;
  Ref<Translation> winCondition;
  Ref<Object> fourStonesConditionTextParent;
  Ref<Object> fourStonesRoundsParent;

  std::vector<Ref<Object>> playerTabels;  // the trick piles of the seats
  std::vector<Ref<Image>> winnerCards;    // face down, with the table's card back
  Ref<Animator> tabelAnim;

  Ref<Object> luckyShine;
  Ref<Object> luckyHit;
  Ref<Object> player01Lucky;
  Ref<Object> player01SevenDevilsLucky;
  Ref<Object> player01LudoFourPlayersLucky;
  Ref<Object> player01LudoSixPlayersLucky;

  bool aHokmFlag = false;  // an ace of trump lies on the table

  // The entry fee: "-250", or 0 when there is none.
  void SetFeeUi(int feeAmount, bool isCoinFee);
  // The map's name and what wins there.
  void SetIngameNameCity(const std::string& name, int value);
  void ClearPlayerTables();
  void TabelShake();

  // Marks the local seat while GameManager::isLucky is set.
  void SelectLucky();
  void DisableLucky();
  void ResetLucky(bool canEnable);

  static void Describe(Type& type);
};

}  // namespace veloria
