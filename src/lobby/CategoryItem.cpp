/*
 * Shows an offline game as a tab and decides whether a tap opens it. `CanOpen` holds the rule;
 * `Refresh` shows its result by the lock and a faded icon, and a tap asks it again. An accepted
 * tap goes on to CategoryManager, which lists the maps; a refused one opens a panel.
 */
#include "lobby/CategoryItem.h"

#include "economy/Economy.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "lobby/CategoryManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(CategoryItem)

void CategoryItem::Describe(Type& type) {
  type.Field("iconImage", &CategoryItem::iconImage);
  type.Field("title", &CategoryItem::title);
  type.Field("titleText", &CategoryItem::titleText);
  type.Field("current", &CategoryItem::current);
  type.Field("locked", &CategoryItem::locked);
  type.Operation("OnClickCategory", &CategoryItem::OnClickCategory);
}

void CategoryItem::Init(int index, CategoryModel category) {
  categoryIndex = index;
  model = std::move(category);
  GetObject().name = model.id;
  iconImage->picture = model.iconFa;
  title->Set(model.nameFa, model.nameEn);
}

// `hasMaps` and `levelNeed` must be up to date, so the maps have to be searched first.
bool CategoryItem::CanOpen(int playerLevel) const {
  return hasMaps && model.isActive && model.isEnable && !model.isComingSoon && playerLevel >= levelNeed;
}

void CategoryItem::Refresh(int playerLevel) {
  // A game that is coming soon keeps its tab even without maps.
  GetObject().SetActive(model.isComingSoon || (model.isEnable && hasMaps));
  const bool canOpen = CanOpen(playerLevel);
  locked->SetActive(!canOpen);
  iconImage->color.a = canOpen ? 1 : 0.55f;
}

// The title's colour depends on the lock, so `Refresh` must come first.
void CategoryItem::ShowCurrent(bool isCurrent) {
  current->SetActive(isCurrent);
  titleText->color = isCurrent            ? Color::Hex(0x8FF3E6)
                     : locked->IsActive() ? Color::Hex(0x7F8ABA)
                                          : Color::Hex(0xD5DCF8);
  titleText->font = isCurrent ? Font::Bold : Font::Regular;
}

void CategoryItem::OnClickCategory() {
  UIManager& ui = *UIManager::instance;
  const int level = Economy::Level();
  if (CanOpen(level)) {
    CategoryManager::Instance->OnClickOfflineCategory(categoryIndex, model.categoryType);
  } else if (model.isComingSoon || model.underMaintained) {
    ui.ComingSoon();
  } else if (!model.isActive) {
    ui.OpenErrorPanel("Not Flight yet", "آب و هوا ردیف نیست فعلا پرواز نداریم");
  } else {
    // `CanOpen` also refuses games that are disabled or have no maps, but `Refresh` hides their
    // tabs, which leaves the level as the reason.
    ui.OpenErrorPanel("Not Enough LVL", "سطح شما برای ورود به این نقشه کافی نیست");
  }
}

}  // namespace veloria
