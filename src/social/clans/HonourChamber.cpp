/*
 * Opens the window of honour cups: looks up a cup for each id, fills the list in the panel, and
 * then shows the panel as a popup.
 */
#include "social/clans/HonourChamber.h"

#include "engine/Describe.h"
#include "player/cosmetics/CardUtil.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanHonorCupCellView)
VELORIA_COMPONENT(ClanHonorCupController)

void ClanHonorCupCellView::Describe(Type& type) { VELORIA_FIELDS(ClanHonorCupCellView, honorCups); }

void ClanHonorCupCellView::SetData(const std::vector<AssetBundlePack::Cup>& cups) {
  // Goes through the places on the shelf, not through the cups, so that places without a cup are
  // hidden. With nine places and four cups, places 0 to 3 are filled and 4 to 8 are hidden.
  for (std::size_t i = 0; i < honorCups.size(); ++i) {
    honorCups[i]->GetObject().SetActive(i < cups.size());
    if (i < cups.size()) honorCups[i]->Init(cups[i]);
  }
}

void ClanHonorCupController::Awake() {
  List().snapped.Add(*this, [](auto&&...) { PlaySound(AudioManager::instance->exp); });
}

void ClanHonorCupController::Open(const std::vector<int>& ids) {
  Object& panel = Panels::Page("main/honour-chamber");
  std::vector<AssetBundlePack::Cup> cups;
  // The cups keep the order of the ids, and an id that occurs twice gives two cups.
  for (const int id : ids) cups.push_back(HonorCupUtil::GetHonorCupById(id));
  auto& shelves = *panel.FindBelow<ClanHonorCupController>();
  cups.empty() ? shelves.SetEmpty() : shelves.LoadData(cups);
  UIManager::instance->OpenPopup(panel);
}

}  // namespace veloria
