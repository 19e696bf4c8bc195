#include "ui/table/TableHud.h"

#include "engine/animation/Animator.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"

namespace veloria {

void TableHud::Describe(Type& type) {
  type.OptionalField("bank", &TableHud::bank);
  type.OptionalField("feeText", &TableHud::feeText);
  type.OptionalField("currencyType", &TableHud::currencyType);
  type.OptionalField("cityName", &TableHud::cityName);
  type.OptionalField("condition", &TableHud::condition);
  type.OptionalField("conditionTextParent", &TableHud::conditionTextParent);
  type.OptionalField("winCondition", &TableHud::winCondition);
  type.OptionalField("fourStonesConditionTextParent", &TableHud::fourStonesConditionTextParent);
  type.OptionalField("fourStonesRoundsParent", &TableHud::fourStonesRoundsParent);
  type.OptionalField("playerTabels", &TableHud::playerTabels);
  type.OptionalField("winnerCards", &TableHud::winnerCards);
  type.OptionalField("tabelAnim", &TableHud::tabelAnim);
  type.OptionalField("luckyShine", &TableHud::luckyShine);
  type.OptionalField("luckyHit", &TableHud::luckyHit);
  type.OptionalField("player01Lucky", &TableHud::player01Lucky);
  type.OptionalField("player01SevenDevilsLucky", &TableHud::player01SevenDevilsLucky);
  type.OptionalField("player01LudoFourPlayersLucky", &TableHud::player01LudoFourPlayersLucky);
  type.OptionalField("player01LudoSixPlayersLucky", &TableHud::player01LudoSixPlayersLucky);
}

void TableHud::ClearPlayerTables() {
  for (const Ref<Object>& pile : playerTabels) pile->DestroyChildren();
}

void TableHud::TabelShake() { tabelAnim->SetTrigger("shake"); }

void TableHud::DisableLucky() {
  for (const Ref<Object>& mark : {luckyShine, luckyHit}) {
    if (mark) mark->SetActive(false);
  }
}

}  // namespace veloria
