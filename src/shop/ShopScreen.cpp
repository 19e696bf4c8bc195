/*
 * Shows the shop's pages and fills them with tiles for the packs that ShopManager holds. Changes
 * in the shop, a tournament or ShopInfo lead to FillPacks, which first reports the moving tiles
 * and then fills the grids again. Navigation goes through Show, which switches the tab marks and
 * pages; after that the page either jumps to its top or glides to a position. The static functions
 * call Open first, which sets `instance` and puts the screen in front.
 */
#include "shop/ShopScreen.h"

#include <span>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "player/tournament/TournamentManager.h"
#include "services/settings/GameSettings.h"
#include "shop/ShopManager.h"
#include "shop/offers/UiShopOfferPack.h"
#include "shop/tiles/PackTile.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ShopScreen)

namespace {

// Shows one tile for each pack. Existing tiles are used again.
template <typename Tile, typename Pack>
void FillGrid(Object& grid, const std::vector<Pack>& packs, const char* tileName) {
  for (std::size_t i = 0; i < packs.size(); ++i) {
    // With four packs and three children, the first three tiles are initialised again and a fourth
    // is created in the grid.
    Object& tile = i < grid.ChildCount() ? grid.Child(static_cast<int>(i)) : Instantiate(tileName, &grid);
    tile.Get<Tile>().Init(packs[i]);
  }
}

template <typename Pack>
void FillPackGrid(Object& grid, const std::vector<Pack>& packs) {
  FillGrid<PackTile>(grid, packs, "shop/pack");
  // Collects the active tiles alone, so that a hidden tile doesn't shift the rows that are aligned
  // below.
  std::vector<PackTile*> sold;
  for (Object* tile : grid.Children()) {
    if (tile->IsActive()) sold.push_back(&tile->Get<PackTile>());
  }
  const auto across = static_cast<std::size_t>(grid.Get<Grid>().columns);
  // Aligns the tiles row by row. Seven tiles in three columns give rows of 3, 3 and 1, where
  // std::min shortens the last one. The grid needs at least one column, or `i` would never
  // advance.
  for (std::size_t i = 0; i < sold.size(); i += across) {
    PackTile::Align(std::span(sold).subspan(i, std::min(across, sold.size() - i)));
  }
}

}  // namespace

void ShopScreen::Describe(Type& type) {
  VELORIA_FIELDS(ShopScreen, tabs, shopPanels, ticketBlocked, ticketDonate, coinPacks, luckyPacks, ticketPacks,
                 donatePacks, offerPacks, vipBonus, giftCard, noContent, avatars, hints);
  VELORIA_OPERATIONS(ShopScreen, OpenShopTap, TicketTarget, CoinTarget);
}

void ShopScreen::Awake() {
  Economy::changed.Add(*this, [this](Economy::Currency) { ShowMarks(); });
  ShopManager::changed.Add(*this, [this] { FillPacks(); });
  TournamentManager::changed.Add(*this, [this] { FillPacks(); });
  ShopInfo::changed.Add(*this, [this] { FillPacks(); });
  // Fills the page at once, because the events above may have been raised before this screen
  // existed.
  FillPacks();
}

ShopScreen& ShopScreen::Open() {
  // The shelves are renewed before the page is fetched, so that the page finds the current
  // selection.
  ShopManager::instance->shelves.Renew();
  UIManager& ui = *UIManager::instance;
  instance = Panels::Page<ShopScreen>("shop/shop");
  ui.shop = instance->GetObject();
  ui.OpenPanel(ui.shop);
  return *instance;
}

void ShopScreen::ShowHint(std::string_view name) {
  for (const Ref<Object>& hint : hints) hint->SetActive(hint->name == name);
}

void ShopScreen::ShowMarks() {
  const auto mark = [](Object& tag, const char* sign, int count) {
    // A count of 0 hides the whole sign.
    tag.SetActive(count > 0);
    tag.Get("label").Get<Text>().text = sign + UIManager::SetNut(count);
  };
  mark(*ticketBlocked, "- ", Economy::TicketBlock());
  mark(*ticketDonate, "", Economy::TicketDonate());
}

void ShopScreen::OnPacksMoving() {
  std::vector<Object*> tiles;
  // If a tap lies within several parts of the page, the first one in this list counts. The column that surrounds
  // today's offer comes last, because one of its parts is the whole grid of offers.
  const Ref<Object> column = offerPacks->Parent();
  for (const Ref<Object>& group : {coinPacks, luckyPacks, ticketPacks, donatePacks, offerPacks, column}) {
    const auto all = group->Children();
    tiles.insert(tiles.end(), all.begin(), all.end());
  }
  OnMoving(tiles);
}

void ShopScreen::FillPacks() {
  const ShopManager& shop = *ShopManager::instance;
  // Must come before the grids are filled, while the tiles still stand for the packs that the
  // player sees.
  OnPacksMoving();
  FillPackGrid(*coinPacks, shop.coinpackInfo);
  FillPackGrid(*luckyPacks, shop.luckyInfo);
  FillPackGrid(*ticketPacks, shop.ticketInfo);
  FillPackGrid(*donatePacks, shop.donateTicketInfo);
  FillGrid<UiShopOfferPack>(*offerPacks, shop.shopOfferPackInfos, "shop/box");
  giftCard->SetActive(GameSettings::CanShowGiftCardAndWebsiteSection());
  // Takes the percentage from the first entry of vipInfo, so that list must not be empty.
  const std::string bonus = "<color=#FFE08A>" + std::to_string(VipManager::vipInfo().front().coinPercent) + "%</color>";
  vipBonus->Set({.fa = "با VIP+ از هر برد " + bonus + " سکهٔ بیشتر بگیرید",
                 .en = "VIP+ brings " + bonus + " more coins with each win"});
}

// Shows the text for an empty page when none of its sibling parts has content. The grid of offers
// counts as filled if one of its tiles is active, because the grid itself can be active and empty.
// The text leaves itself out; otherwise its own visibility would count as content.
void ShopScreen::CheckNoContentObjForSpecialSection() {
  const auto isActive = [](const Object* object) { return object->IsActive(); };
  const auto isFilled = [&](const Object* part) {
    if (part == offerPacks.Get()) return std::ranges::any_of(part->Children(), isActive);
    return part != noContent.Get() && part->IsActive();
  };
  noContent->SetActive(std::ranges::none_of(noContent->Parent()->Children(), isFilled));
}

// Returns whether a page has this name, which lets a caller skip scrolling if there is none.
bool ShopScreen::Show(const std::string& page) {
  bool isFound = false;
  CheckNoContentObjForSpecialSection();
  for (const Ref<Object>& tab : tabs) tab->Get("on").SetActive(tab->name == page);
  for (const Ref<ScrollRect>& panel : shopPanels) {
    const bool isShown = panel->GetObject().name == page;
    panel->GetObject().SetActive(isShown);
    isFound |= isShown;
  }
  return isFound;
}

void ShopScreen::OpenShopTap(std::string page) {
  AudioManager::instance->PlayButtonClick();
  Show(page);
  for (const Ref<ScrollRect>& panel : shopPanels) {
    // Stops any remaining scroll movement first, so that it can't carry the page away from the
    // top, which is position 1.
    panel->StopMovement();
    panel->SetVerticalNormalizedPosition(1);
  }
}

void ShopScreen::OpenShelf(const std::string& section) {
  ShopScreen& screen = Open();
  screen.GlideTo("Cards", screen.GetObject().Get("Cards/" + section));
}

void ShopScreen::OpenFromChat(int tabIndex, int position) {
  ShopScreen& screen = Open();
  screen.OpenShopTapFromChat(tabIndex, position);
}

void ShopScreen::OpenShopTapFromChat(int tabIndex, int position) {
  // The numbers in chat links are positions in this array, so a new order would change where links
  // lead: 1 opens "Tickets", 3 opens "Coin".
  constexpr const char* pages[] = {"Specials", "Tickets", "Border", "Coin"};
  AudioManager::instance->PlayButtonClick();
  const bool isKnown = tabIndex >= 0 && tabIndex < static_cast<int>(std::size(pages));
  const std::string page = isKnown ? pages[tabIndex] : "";
  if (Show(page)) ShopGridsLerp(page, [position] { return static_cast<float>(position); });
}

// Takes a function instead of a number, because Glide asks for the distance only after its pause.
void ShopScreen::ShopGridsLerp(const std::string& page, std::function<float()> position) {
  for (const Ref<ScrollRect>& panel : shopPanels) {
    if (panel->GetObject().name == page) StartRoutine(Glide(panel, position));
  }
}

void ShopScreen::GlideTo(const std::string& page, Object& target) {
  Show(page);
  // The lambda runs after this function has returned, so it holds a Ref to the target and not the
  // reference parameter.
  ShopGridsLerp(page, [target = Ref(target)] {
    const auto top = [](const Object& object) { return object.WorldRect().y + object.WorldRect().height; };
    // The distance is measured from the top of the target's parent. If the parent's top is at 900
    // and the target's top at 650, the page scrolls by 250.
    return top(*target->Parent()) - top(*target);
  });
}

// Scrolls a page of the shop. `position` tells how far the page must scroll; it is called after a short pause, when the
// page's layout is finished.
Routine ShopScreen::Glide(Ref<ScrollRect> page, std::function<float()> position) {
  co_await Seconds(0.3f);
  const float end = position();
  for (float t = 0; t < 1;) {
    // Adds 2 per second, so the glide lasts half a second; the cap makes the last step end exactly
    // at 1.
    t = std::min(t + 2 * Time::DeltaTime(), 1.0f);
    const float range = page->Range().y;
    // Converts the distance to a normalized position, where 1 is the top. With an `end` of 250 and
    // a range of 1000, the page passes 0.875 halfway and stops at 0.75. The clamp stops at the
    // bottom if the distance exceeds the range, and a page without a range isn't scrolled, which
    // also avoids a division by zero.
    if (range > 0) page->SetVerticalNormalizedPosition(1 - std::clamp(t * end / range, 0.0f, 1.0f));
    co_await NextFrame();
  }
}

}  // namespace veloria
