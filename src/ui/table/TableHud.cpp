/*
 * Writes the fee, the map's name and the winning condition into the table's labels, and switches
 * the signs around them. The kind of game comes from GameManager::currentGameModeInfo, so that
 * must be set before SetIngameNameCity is called. The state of the lucky card also lives in
 * GameManager: SelectLucky only reads it, while ResetLucky overwrites it. Both go through
 * ShowLucky, which keeps the shine and the mark at the seat alike.
 */
#include "ui/table/TableHud.h"

#include "app/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

void TableHud::Describe(Type& type) {
  type.Field("bank", &TableHud::bank);
  type.Field("feeText", &TableHud::feeText);
  type.Field("currencyType", &TableHud::currencyType);
  type.Field("cityName", &TableHud::cityName);
  type.Field("conditionTextParent", &TableHud::conditionTextParent);
  type.Field("condition", &TableHud::condition);
  type.Field("winCondition", &TableHud::winCondition);
  type.OptionalField("fourStonesConditionTextParent", &TableHud::fourStonesConditionTextParent);
  type.OptionalField("tabelAnim", &TableHud::tabelAnim);
  type.Field("luckyShine", &TableHud::luckyShine);
  type.Field("player01Lucky", &TableHud::player01Lucky);
}

void TableHud::SetFeeUi(int feeAmount, bool isCoinFee) {
  feeText->text = feeAmount < 1 ? "0" : "-" + std::to_string(feeAmount);
  currencyType.at(0)->SetActive(isCoinFee);
  currencyType.at(1)->SetActive(!isCoinFee);
  bank->SetActive(true);
}

void TableHud::SetIngameNameCity(const std::string& name, int value) {
  cityName->text = name;
  condition->text = std::to_string(value);
  const OfflineMapRecord& map = GameManager::instance->currentGameModeInfo;
  // Without a map record the game counts as None, which gets the general words and the usual
  // condition.
  const MapType game = map ? map->mapType : MapType::None;
  const bool isFourStones = game == MapType::FourBarg;
  conditionTextParent->SetActive(!isFourStones);
  if (fourStonesConditionTextParent) fourStonesConditionTextParent->SetActive(isFourStones);
  if (game == MapType::Mench) {
    winCondition->Set("مهره برنده", "Pieces To Win");
  } else if (game == MapType::Shelem) {
    winCondition->Set("امتیاز برنده", "Points To Win");
  } else {
    winCondition->Set("دست برنده", "Win Condition");
  }
}

void TableHud::TabelShake() { tabelAnim->SetTrigger("shake"); }

void TableHud::ShowLucky(bool isShown) {
  luckyShine->SetActive(isShown);
  player01Lucky->SetActive(isShown);
}

void TableHud::SelectLucky() {
  const bool isLucky = GameManager::instance->isLucky;
  ShowLucky(isLucky);
  AudioManager& audio = *AudioManager::instance;
  audio.PlayAudioEffect(isLucky ? audio.magic : audio.back);
}

void TableHud::ResetLucky(bool canEnable) {
  GameManager& game = *GameManager::instance;
  // Must be read before the flags and the mark are overwritten below, or the sound could never
  // play.
  const bool wasLucky = game.isLuckyMan || player01Lucky->IsActive();
  game.isLucky = game.luckyMan = game.isLuckyMan = canEnable;
  ShowLucky(canEnable);
  // Plays only when a lucky state really ends, so a second ResetLucky(false) in a row stays
  // silent.
  if (wasLucky && !canEnable) AudioManager::instance->PlayAudioEffect(AudioManager::instance->back);
}

}  // namespace veloria
