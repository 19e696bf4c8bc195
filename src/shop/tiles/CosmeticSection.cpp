/*
 * Fills a row of the shop with cosmetic tiles when it awakes, and again whenever the shop or its
 * shelves report a change.
 */
#include "shop/tiles/CosmeticSection.h"

#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "shop/ShopManager.h"
#include "shop/tiles/CosmeticTile.h"

namespace veloria {

VELORIA_COMPONENT(CosmeticSection)

void CosmeticSection::Describe(Type& type) {
  VELORIA_FIELDS(CosmeticSection, items);
  VELORIA_OPTIONAL_FIELDS(CosmeticSection, kind, tomorrow, noContent, allOwned);
}

void CosmeticSection::Awake() {
  ShopManager::changed.Add(*this, [this] { Fill(); });
  CosmeticShelves::changed.Add(*this, [this] { Fill(); });
  Fill();
}

// Shows a tile for each cosmetic in this section of the shop. Existing tiles are used again.
void CosmeticSection::Fill() {
  std::size_t count = 0;
  std::size_t missing = 0;
  // `count` is both the number of tiles shown so far and the index of the next child. It grows
  // before the name is set, so child 0 is called "item_1".
  const auto show = [&](const Cosmetic& item, int adWatchCount) {
    Object& tile =
        count < items->ChildCount() ? items->Child(static_cast<int>(count)) : Instantiate("shop/cosmetic", items.Get());
    tile.name = "item_" + std::to_string(++count);
    tile.SetActive(true);
    tile.Get<CosmeticTile>().Init(item, adWatchCount);
  };
  CosmeticShelves& shelves = ShopManager::instance->shelves;
  if (kind.empty()) {
    for (const CosmeticShelves::FreeItem& free : shelves.ForFilms()) show(free.item, free.adWatchCount);
    // The row for adverts disappears when it is empty, while the other rows stay and show a
    // message instead.
    GetObject().SetActive(count > 0);
  } else {
    for (const CosmeticKind& known : CosmeticKind::All()) {
      if (NameOf(known.itemType) != kind) continue;
      for (const Cosmetic& item : shelves.ForSale(known.itemType)) show(item, 0);
      missing = CosmeticShelves::CountMissing(known);
    }
  }
  items->SetActive(count > 0);
  // With 4 tiles and 10 missing items there is more to come, but with 4 missing items the row
  // already shows them all.
  if (tomorrow) tomorrow->SetActive(count > 0 && missing > count);
  if (noContent) noContent->SetActive(count == 0 && missing > 0);
  if (allOwned) allOwned->SetActive(count == 0 && missing == 0);
  for (std::size_t i = count; i < items->ChildCount(); ++i) items->Child(static_cast<int>(i)).SetActive(false);
}

}  // namespace veloria
