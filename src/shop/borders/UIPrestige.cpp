/*
 * Fills one panel for two kinds of sale, a border or a level's prestige. Open and OpenLevel both
 * start with Build and then set the texts, the pictures and the visible price. `index_` records
 * which of the two is on offer, and Buy goes by it.
 */
#include "shop/borders/UIPrestige.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "games/progression/ExpManager.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "shop/borders/BorderCounter.h"
#include "shop/borders/PriceTag.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(UIPrestige)

void UIPrestige::Describe(Type& type) {
  VELORIA_FIELDS(UIPrestige, title, description, face, border, badge, ticket, coin, level, buy);
  VELORIA_OPERATIONS(UIPrestige, Buy);
}

UIPrestige& UIPrestige::Build() {
  instance = Panels::Page<UIPrestige>("shop/prestige");
  UIManager::instance->ShowOver(instance->GetObject());
  instance->face->picture = AvatarUtil::GetSelectedAvatar();
  return *instance;
}

// Keeps just the index and the currency, not the price. BorderCounter looks the border up again
// when the player buys.
void UIPrestige::Open(const BorderInfo& info, bool isTicket) {
  UIPrestige& panel = Build();
  panel.index_ = info.index;
  panel.isTicketPrice_ = isTicket;
  panel.title->Set({.fa = "قاب افسانه‌ای", .en = "Legendary border"});
  panel.description->Set({.fa = "آواتار شما در این قاب", .en = "Your avatar in this border"});
  panel.border->picture = BorderUtil::GetLegendaryBorderSprite(info.index);
  panel.badge->SetActive(info.verificationTime > 0);
  // Both tags are filled below, but only the one for the chosen currency is visible.
  panel.ticket->GetObject().SetActive(isTicket);
  panel.coin->GetObject().SetActive(!isTicket);
  panel.ticket->Show(info.price, info.discount);
  panel.coin->Show(info.coinPrice, info.coinDiscount);
  const std::string number = std::to_string(BorderCounter::leastLevel);
  panel.level->Set({.fa = "از سطح " + number, .en = "From level " + number});
}

void UIPrestige::OpenLevel() {
  UIPrestige& panel = Build();
  const Experience& level = ExpManager::CurrentLvl();
  // Must be reset, because Buy would otherwise sell the border whose index was left here.
  panel.index_ = -1;
  panel.title->Set({.fa = "افتخار سطح", .en = "Prestige"});
  const std::string number = std::to_string(Economy::Level());
  // Adds the VIP bonus to the base. If the base were 1000 and the bonus 200, the text would say
  // 1200.
  const std::string points = std::to_string(ExpManager::prestigeExp + VipManager::GetVipXp(ExpManager::prestigeExp));
  panel.description->Set({.fa = "افتخار سطح " + number + " برای شما " + points + " امتیاز تجربه دارد",
                          .en = "The prestige of level " + number + " brings " + points + " points of experience"});
  panel.border->picture = BorderUtil::GetNormalBorderSpriteWithLevelIndex(Economy::Level());
  panel.badge->SetActive(false);
  panel.ticket->GetObject().SetActive(false);
  panel.coin->GetObject().SetActive(true);
  panel.coin->Show(level.prestigePrice, 0);
  // Removes the "From level" text that Open writes, since a prestige is for the present level.
  panel.level->Set({});
}

void UIPrestige::Close() {
  // `instance` is null until a panel has been built, and the panel may be closed already, so this
  // can be called at any time.
  if (instance && instance->IsShown()) UIManager::instance->ClosePanel(instance->GetObject());
}

void UIPrestige::Buy() {
  if (index_ >= 0) return BorderCounter::SelectBorder(index_, isTicketPrice_);
  // The panel stays open if the prestige wasn't bought. For a border, BorderCounter decides when
  // to close it.
  if (ExpManager::instance->PrestigeSubmit()) Close();
}

}  // namespace veloria
