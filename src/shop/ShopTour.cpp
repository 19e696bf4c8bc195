#include "shop/ShopTour.h"

#include "base/AtStart.h"
#include "engine/platform/Preferences.h"
#include "games/progression/ExpManager.h"
#include "games/progression/TutorialHint.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "shop/ShopManager.h"
#include "shop/ShopScreen.h"
#include "ui/WindowTurn.h"

namespace veloria {

VELORIA_COMPONENT(ShopTour)

namespace {

constexpr const char* tourKey = "Tutorial_Step_5";

Routine LeadThroughShop() {
  constexpr float look = 5;
  co_await Seconds(2.5f);
  const WindowTurn turn(WindowTurn::Rank::Offer);
  co_await turn.Comes();
  ShopScreen& screen = ShopScreen::Open();
  screen.AvatarTarget();
  screen.ShowHint("avatarHint");
  co_await Seconds(look);
  if (ShopScreen::instance->IsShown()) {
    screen.OpenShopTap("Tickets");
    screen.ShowHint("ticketHint");
    co_await Seconds(look);
  }
  screen.ShowHint("");
}

VELORIA_AT_START {
  ExpManager::Register({.news = ExpManager::News::Hints, .show = []() -> Routine {
                          ShopTour::CheckLevel();
                          co_return;
                        }});
}

}  // namespace

void ShopTour::Awake() {
  TutorialHint::done.Add(*this, [](const std::string& key) {
    if (key == tourKey) Begin();
  });
}

// Begins the tour of the shop if its conditions are met. Players who already had a name don't see the hint to choose
// one.
void ShopTour::CheckLevel() {
  constexpr int level = 4;
  const std::string name = Preferences::GetString("name");
  if (Economy::Level() != level || Preferences::GetInt(tourKey) != 0 || name.empty() || name.starts_with("Guest")) {
    return;
  }
  PlayerData::Save(tourKey, 1);
  Begin();
}

// Begins the tour of the shop for new players. It runs as a routine of the shop, because the menu's routines stop when
// the shop's screen covers the menu.
void ShopTour::Begin() {
  EventUtil::SendEvent("First_Time_Taken_to_Market");
  ShopManager::instance->StartRoutine(LeadThroughShop());
}

}  // namespace veloria
