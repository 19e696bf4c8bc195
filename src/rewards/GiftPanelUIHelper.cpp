#include "rewards/GiftPanelUIHelper.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "player/economy/Trades.h"
#include "rewards/RewardTile.h"
#include "rewards/UnseenRewards.h"
#include "ui/UIManager.h"
#include "ui/menu/PageCounters.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(GiftPanelUIHelper)

namespace {

constexpr float rowHeight = 216;
constexpr float columnWidth = 188;
constexpr int columns = 3;
constexpr int mostRows = 3;  // how many rows of gifts the window shows at once; the player scrolls to see further rows
// The space around the tiles with the gifts, because each tile becomes too large for a moment when it appears.
constexpr float margin = 16;

Routine ShowGift(std::vector<GiftPanelReward> rewards, Words title) {
  GiftPanelUIHelper::Open(rewards, title);
  co_await While(&GiftPanelUIHelper::IsOpen);
}

const WindowTurn presentGift(WindowTurn::Rank::Asked, &GiftPanelUIHelper::IsOpen);
const UnseenRewards nextGift("next gift", {ShowGift, WindowTurn::Rank::Asked});
const UnseenRewards laterGift("unseen gift", {ShowGift});

}  // namespace

void GiftPanelUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(GiftPanelUIHelper, header, panel, tiles, giftPanelScroller);
}

bool GiftPanelUIHelper::IsOpen() { return instance && instance->IsShown(); }

void GiftPanelUIHelper::Init(const std::vector<GiftPanelReward>& rewards, const Words& title,
                             std::function<void()> onSkip) {
  if (Trades::IsLate() || WindowTurn::IsAtTable()) return InitInTurn(rewards, title, std::move(onSkip));
  if (rewards.empty()) return;
  if (!WindowTurn(WindowTurn::Rank::Asked).HasCome()) {
    return nextGift.Keep(rewards, title, [onSkip = std::move(onSkip)] { WaitForSkip(onSkip); });
  }
  Open(rewards, title);
  WaitForSkip(std::move(onSkip));
}

void GiftPanelUIHelper::InitInTurn(const std::vector<GiftPanelReward>& rewards, const Words& title,
                                   std::function<void()> onSkip) {
  if (!rewards.empty()) laterGift.Keep(rewards, title, [onSkip = std::move(onSkip)] { WaitForSkip(onSkip); });
}

void GiftPanelUIHelper::InitWithGain(const std::vector<GiftPanelReward>& rewards, const Words& title) {
  WindowTurn(WindowTurn::Rank::Gain).HasCome() ? Init(rewards, title) : InitInTurn(rewards, title);
}

void GiftPanelUIHelper::Open(const std::vector<GiftPanelReward>& rewards, const Words& title) {
  GiftPanelUIHelper& page = Panels::Page<GiftPanelUIHelper>("main/gift-panel", "gifts");
  UIManager::instance->ShowOver(page.GetObject());
  page.Show(rewards, title);
}

void GiftPanelUIHelper::Show(const std::vector<GiftPanelReward>& rewards, const Words& title) {
  PlaySound(AudioManager::instance->collect);
  header->Set(title);
  ShowRewards(*tiles, rewards, "main/reward-tile");
  PageCounters& counters = GetObject().Get<PageCounters>();
  ++counters.gift;
  counters.amounts.clear();
  for (const auto& [type, value, vipShare] : rewards) {
    if (type == GiftRewardType::coin) counters.amounts.push_back({Economy::Currency::Coin, value});
    if (type == GiftRewardType::ticket) counters.amounts.push_back({Economy::Currency::Ticket, value});
  }
  int count = 0;
  for (Object* tile : tiles->Children()) {
    if (tile->IsDying()) continue;
    // Makes the tiles of the gifts appear one after another, once the gift box has landed.
    TweenScale& pop = tile->Get<TweenScale>();
    pop.delay = 0.4f + 0.09f * static_cast<float>(count++);
    pop.Restart();
  }
  const int rows = std::clamp((count + columns - 1) / columns, 1, mostRows);
  Grid& grid = tiles->Get<Grid>();
  grid.columns = count == 4 ? 2 : columns;
  const float side = static_cast<float>(columns - grid.columns) * columnWidth / 2 + margin;
  grid.padding = {side, margin, side, 0};
  const float around = panel->Size().y - giftPanelScroller->GetObject().Size().y;
  const float height = around + margin + static_cast<float>(rows) * rowHeight;
  panel->SetSize({panel->Size().x, height});
  // With more rows of gifts the window grows downwards, so that the coins still fly out of the box at its top. The
  // window moves up only when it would reach the screen's edge.
  constexpr float top = 241, lowest = -610;
  panel->SetAnchoredPosition({0, std::max(top, lowest + height)});
  if (count > mostRows * columns) StartRoutine(IEScrollToTop());
}

// Calls `onSkip` when the player has closed the window with the gifts. Begins to wait in the next frame, when the
// window is certainly open.
void GiftPanelUIHelper::WaitForSkip(std::function<void()> onSkip) {
  if (!onSkip) return;
  UIManager::instance->StartRoutine([onSkip = std::move(onSkip)]() -> Routine {
    co_await While(&IsOpen);
    onSkip();
  });
}

// Scrolls the list of gifts once from the end to the beginning, so that the player sees all of them.
Routine GiftPanelUIHelper::IEScrollToTop() {
  constexpr float duration = 1;
  giftPanelScroller->SetVerticalNormalizedPosition(0);
  co_await Seconds(1);
  for (float time = 0; time < duration; time += Time::DeltaTime()) {
    const float part = time / duration;
    giftPanelScroller->SetVerticalNormalizedPosition(part * part * (3 - 2 * part));
    co_await NextFrame();
  }
  giftPanelScroller->SetVerticalNormalizedPosition(1);
}

}  // namespace veloria
