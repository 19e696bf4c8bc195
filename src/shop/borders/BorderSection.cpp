#include "shop/borders/BorderSection.h"

#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "games/progression/ExpManager.h"
#include "player/economy/Economy.h"
#include "shop/ShopManager.h"
#include "shop/borders/BorderCounter.h"
#include "shop/borders/LegendaryBorderItem.h"
#include "shop/borders/UIPrestige.h"

namespace veloria {

VELORIA_COMPONENT(BorderSection)

void BorderSection::Describe(Type& type) {
  VELORIA_FIELDS(BorderSection, items, noContent, fromLevel, prestigeBtn);
  VELORIA_OPERATIONS(BorderSection, OpenPrestige);
}

void BorderSection::Awake() {
  ShopInfo::changed.Add(*this, [this] {
    if (IsShown()) Fill();
  });
}

void BorderSection::OpenPrestige() { UIPrestige::OpenLevel(); }

// Shows a tile for each border that is for sale. Existing tiles are used again.
void BorderSection::Fill() {
  const std::vector<int> borders = BorderCounter::ForSale();
  for (std::size_t i = 0; i < std::max(borders.size(), items->ChildCount()); ++i) {
    Object& tile =
        i < items->ChildCount() ? items->Child(static_cast<int>(i)) : Instantiate("main/border-tile", items.Get());
    tile.SetActive(i < borders.size());
    if (i < borders.size()) tile.Get<LegendaryBorderItem>().Init(borders[i]);
  }
  noContent->SetActive(borders.empty());
  fromLevel->GetObject().SetActive(!borders.empty() && Economy::Level() < BorderCounter::leastLevel);
  const std::string level = std::to_string(BorderCounter::leastLevel);
  fromLevel->Set({.fa = "این قاب‌ها از سطح " + level + " به شما می‌رسند",
                  .en = "You can have these borders from level " + level});
}

// Shows the button for buying a "prestige" (extra experience points for coins) only while the player can buy one, which
// is once at each level.
void BorderSection::Update() { prestigeBtn->SetActive(ExpManager::instance->IsPrestigeOffered()); }

}  // namespace veloria
