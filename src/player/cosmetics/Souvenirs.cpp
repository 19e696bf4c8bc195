/*
 * Brings the souvenir catalogue up to date from the downloaded configuration and looks up
 * souvenirs in it. A start step hands the record "souvenir_config" to the loader, which finds the
 * catalogue entry for each id, overwrites its values and then reorders the list. The lookup reads
 * the same list, so before that step has run it gives the values that the catalogue came with.
 */
#include "player/cosmetics/Souvenirs.h"

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/launch/StartSteps.h"
#include "services/packs/AssetBundleManager.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

using Souvenir = AssetBundlePack::Souvenir;

VELORIA_AT_START {
  StartSteps::Register("SouvenirManager.Init", [] {
    // With no configuration at all there is nothing to report, so the catalogue silently stays as
    // it is. Only a configuration without this key is logged as an error.
    if (Configuration::GameData().empty()) return;
    if (const Challenge* record = Challenge::Find(Configuration::GameData(), "souvenir_config")) {
      SouvenirManager::LoadSouvenirInfos(*record);
    } else {
      log::Error("souvenir_config Key Not Found In GameData");
    }
  });
}

// Changes a souvenir as an entry of the configuration says. Values that the entry lacks stay as they were.
void Apply(const Challenge::Step& step, Souvenir& souvenir) {
  souvenir.price = Json(step.price).As<int>();
  souvenir.description = Words::Split(step.description);
  // The old flag is passed as the fallback and becomes 1 or 0, so an entry without "enable" keeps
  // it. Of the numbers an entry can give, only 1 enables the souvenir; 2 disables it just as 0
  // does.
  souvenir.enable = step.Number("enable", souvenir.enable) == 1;
  souvenir.maxCap = step.Number("max_cap", souvenir.maxCap);
  souvenir.remainingCap = step.Number("remaining_cap", souvenir.remainingCap);
  souvenir.name.en = step.Text("name_en", souvenir.name.en);
  souvenir.name.fa = step.Text("name_fa", souvenir.name.fa);
  // If the souvenir has a name in only one language, uses it for both.
  if (souvenir.name.en.empty()) souvenir.name.en = souvenir.name.fa;
  if (souvenir.name.fa.empty()) souvenir.name.fa = souvenir.name.en;
  souvenir.priceType = static_cast<SouvenirPriceType>(step.Number("price_type", static_cast<int>(souvenir.priceType)));
}

}  // namespace

void SouvenirManager::LoadSouvenirInfos(const Challenge& record) {
  std::vector<Souvenir>& all = Catalogues::Get().souvenirsData;
  log::Guard("LoadSouvenirInfos Err", [&] {
    for (const Challenge::Step& step : record.steps) {
      // A negative result stands for a name that is no number, so ids in the configuration must be
      // 0 or more.
      const int id = IntegerOrNone(step.name);
      if (id < 0) {
        log::Error("Can't Parse Souvenir id [" + step.name + "]");
      } else if (Souvenir* souvenir = FindBy(all, &Souvenir::id, id)) {
        Apply(step, *souvenir);
      } else {
        log::Warning("souvenirInfo With Id [" + step.name + "] NotFound!");
      }
    }
    // This must follow the loop, which may change the remaining copies. The order within both
    // groups is kept: copies of 0, 5, 0, 2 become 5, 2, 0, 0.
    std::ranges::stable_partition(all, [](const Souvenir& souvenir) { return souvenir.remainingCap > 0; });
  });
}

Souvenir SouvenirUtil::GetSouvenirById(int souvenirId) {
  const Souvenir* souvenir = FindBy(Catalogues::Get().souvenirsData, &Souvenir::id, souvenirId);
  return souvenir ? *souvenir : Souvenir{.id = souvenirId, .sprite = AssetBundleManager::instance->missingSouvenirIcon};
}

}  // namespace veloria
