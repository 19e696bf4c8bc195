/*
 * Shows the auction's page, its rows of bids and the button that leads to it. UniqueAvatarManager
 * holds the data: SetData asks for an update, and its `changed` event makes the page and the
 * button draw themselves again. The page remembers the avatar and the highest bid that it last
 * showed, so frequent updates change the timer without building the list anew.
 */
#include "shop/auction/AuctionPanel.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Language.h"
#include "player/OwnId.h"
#include "player/cosmetics/AvatarUtil.h"
#include "shop/auction/UniqueAvatarManager.h"
#include "ui/UIManager.h"
#include "ui/widgets/Arrangement.h"

namespace veloria {

VELORIA_COMPONENT(AuctionClient)
VELORIA_COMPONENT(AuctionPanel)
VELORIA_COMPONENT(AuctionSign)

void AuctionClient::Describe(Type& type) { VELORIA_FIELDS(AuctionClient, place, c_Name, c_Bid, first, own); }

void AuctionClient::init(int number, const std::string& name, int bid, bool isOwn) {
  place->text = std::to_string(number);
  c_Name->text = name;
  c_Bid->text = UIManager::SetNut(bid);
  own->SetActive(isOwn);
  // The player's own row gets its own mark and a larger scale instead of the mark for the first
  // place.
  first->SetActive(number == 1 && !isOwn);
  GetObject().SetLocalScale(isOwn ? 1.06f : 1);
}

void AuctionPanel::Describe(Type& type) {
  VELORIA_FIELDS(AuctionPanel, avatar, lastBid, yourBid, timer, arrangement, refreshList, grid);
  VELORIA_OPERATIONS(AuctionPanel, ManualRefreshList);
}

void AuctionPanel::Open() {
  UIManager& ui = *UIManager::instance;
  Object& page = Panels::Page("shop/auction");
  ui.panels[Panel::AvatarAuction] = page;
  ui.ShowOver(page);
  // Loads the auction's data again when the player opens its page, because other players may have bid in the meantime.
  UniqueAvatarManager::instance->SetData();
}

void AuctionPanel::Awake() {
  UniqueAvatarManager::changed.Add(*this, [this] {
    // The subscription also lasts while the page is hidden, when there is nothing to draw.
    if (IsShown()) Show();
  });
}

void AuctionPanel::OnEnable() {
  // No auction state matches this pair, so opening the page draws everything again.
  shown_ = {-1, -1};
  Show();
}

void AuctionPanel::Show() {
  const UniqueAvatarManager& manager = *UniqueAvatarManager::instance;
  // Closes the page if the auction ends while the player is looking at it.
  if (!manager.isRunning) return UIManager::instance->ClosePanel(GetObject());
  yourBid->text = UIManager::SetNut(manager.bid);
  timer->text =
      Present({.fa = CountdownWords(manager.endTime).fa, .en = UniqueAvatarManager::TimerText(manager.endTime)});
  // This function runs every second to update the timer. The avatar and the list of bids are only updated when they
  // have changed.
  const auto& bids = manager.auction.bids;
  // Without bids the second value is 0, which the check for the first bid below relies on.
  const std::pair state(manager.auction.avatar, bids.empty() ? 0 : bids.front().bid);
  const std::pair before = std::exchange(shown_, state);
  if (before == state) return;
  avatar->picture = AvatarUtil::GetAvatarSpriteById(manager.auction.avatar);
  lastBid->text = UIManager::SetNut(manager.auction.last_bid);
  ShowBids();
  // True when the first bid arrives while the page is open: from (7, 0) to (7, 500) the layout
  // changes with an animation. From (7, 500) to (7, 600), or just after opening, it is set
  // directly.
  if (before == std::pair(state.first, 0)) {
    StartRoutine(LeaveStage());
  } else {
    arrangement->Show(bids.empty() ? 0 : 1);
  }
}

void AuctionPanel::ShowBids() {
  grid->DestroyChildren();
  const std::string own = OwnId();
  const auto& bids = UniqueAvatarManager::instance->auction.bids;
  for (std::size_t i = 0; i < bids.size(); ++i) {
    Instantiate("shop/auction-row", grid.Get())
        .Get<AuctionClient>()
        .init(static_cast<int>(i) + 1, bids[i].client_name, bids[i].bid, bids[i].client_id == own);
  }
}

Routine AuctionPanel::LeaveStage() {
  constexpr float duration = 0.3f;
  for (float time = 0; time < duration; time += Time::DeltaTime()) {
    arrangement->Place(time / duration);
    arrangement->Fade(time / duration);
    co_await NextFrame();
  }
  // The loop ends before the progress is sure to reach 1, so this sets the final layout.
  arrangement->Show(1);
}

void AuctionPanel::ManualRefreshList() {
  UniqueAvatarManager::instance->SetData();
  constexpr double pause = 10;
  // Update keeps the button disabled until this time: a tap at second 42 enables it again at
  // second 52.
  refreshRestsUntil_ = Time::SinceStart() + pause;
}

void AuctionPanel::Update() { refreshList->interactable = Time::SinceStart() >= refreshRestsUntil_; }

void AuctionSign::Describe(Type& type) {
  VELORIA_FIELDS(AuctionSign, mainIcon, avatarIcon);
  VELORIA_OPERATIONS(AuctionSign, Open);
}

void AuctionSign::Awake() {
  UniqueAvatarManager::changed.Add(*this, [this] { Show(); });
  // Shows the present state at once, because an auction may already be running before the next
  // event.
  Show();
}

void AuctionSign::Show() {
  const UniqueAvatarManager& manager = *UniqueAvatarManager::instance;
  mainIcon->SetActive(manager.isRunning);
  if (manager.isRunning) avatarIcon->picture = AvatarUtil::GetAvatarSpriteById(manager.auction.avatar);
}

}  // namespace veloria
