#include "rooms/lobby/TutorialHelper.h"

#include "base/AtStart.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "games/progression/ExpManager.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "player/economy/Trades.h"
#include "player/economy/VipManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "shop/membership/VipPanel.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

namespace {

// At this player level, the player gets some free days of the VIP+ membership. From then on they are no longer asked
// whether they want to buy a VIP membership.
constexpr int giftLevel = 20;
constexpr int giftDays = 3;
constexpr const char* givenKey = "Tutorial_Step_8";
constexpr const char* offeredKey = "show_vip_info";

constexpr const char* dueKey = "vip_gift_due";

// Gives the player some days of VIP+ at a high level. First waits for the gift of that level, which may contain plain
// VIP: plain VIP never replaces VIP+, and would be lost.
Routine GiveVip(bool belongsToGain) {
  const auto isDue = [] { return Preferences::GetInt(dueKey) != 0; };
  const auto isGiftOpen = [] { return Trades::CountOpen("gift") > 0; };
  if (isDue() && isGiftOpen()) {
    belongsToGain = false;
    co_await While(isGiftOpen);
  }
  if (!isDue()) co_return;
  PlayerData::Save(dueKey, 0);
  constexpr bool giftpanel = true, serverSideCheck = true;
  VipManager::ActivateVip(giftDays, VipType::Plus, giftpanel, serverSideCheck);
  const std::vector<GiftPanelReward> given = {{GiftRewardType::vip, std::to_string(giftDays)}};
  const Words title{.fa = "هدیهٔ سطح 20", .en = "A gift for level 20"};
  belongsToGain ? GiftPanelUIHelper::InitWithGain(given, title) : GiftPanelUIHelper::InitInTurn(given, title);
}

Routine ShowGift() {
  UIManager::instance->StartRoutine(GiveVip(true));
  // Waits until the player has closed the windows with the level's gifts.
  co_await Until([] { return WindowTurn::IsNext(WindowTurn::Rank::Gain); });
}

VELORIA_AT_START {
  ExpManager::Register({.news = ExpManager::News::Membership,
                        .reached =
                            [](int level) {
                              if (level != giftLevel || Preferences::GetInt(givenKey) != 0) return;
                              PlayerData::Save(givenKey, 1);
                              PlayerData::Save(dueKey, 1);
                            },
                        .show = &ShowGift});
  // At the start, gives the VIP+ days to a player who left the game before they got them.
  StartSteps::Register("LevelGift", [] { UIManager::instance->StartRoutine(GiveVip(false)); });
}

}  // namespace

void TutorialHelper::ShowVipInfo(bool hasVip, std::function<void()> onDone) {
  const bool isDue = hasVip && Economy::Level() < giftLevel && !VipManager::VIP() && !VipManager::VIPm() &&
                     Preferences::GetInt(offeredKey) < 1;
  if (!isDue) return onDone();
  Preferences::SetInt(offeredKey, 1);
  PopupManager::instance->CreatePopup({.fa = "می‌خواهید VIP بخرید؟", .en = "Do you want to buy VIP?"},
                                      PopupManager::type::Question, [onDone = std::move(onDone)](bool wantsIt) {
                                        PopupManager::instance->ClosePopup();
                                        wantsIt ? VipPanel::OnClickVipInfo() : onDone();
                                      });
}

}  // namespace veloria
