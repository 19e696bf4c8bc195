/*
 * Fills the page of the welcome offer with its packs and sends a purchase to the checkout.
 * NewbieOfferManager holds the packs; whenever the page is enabled, the panel hands them to its
 * views in order and starts one countdown for all of them. Each view rebuilds its reward tiles and
 * prices and keeps only the id of its pack, which Buy passes on. The packages must be loaded
 * before the page opens, because the views don't follow later changes.
 */
#include "shop/offers/NewbieOfferPanel.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/countdowns/TimeManager.h"
#include "rewards/GiftUtil.h"
#include "shop/checkout/Checkout.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(NewbieOfferPack)
VELORIA_COMPONENT(NewbieOfferPanel)

namespace {

constexpr const char* offerPanelTimer = "NewbiePanelTimer";

// Returns the text below a reward in the window of the welcome offer, such as "Two avatars".
Words CaptionOf(const GiftPanelReward& reward) {
  const auto& [type, value, vipShare] = reward;
  using enum GiftRewardType;
  static const std::pair<GiftRewardType, Words> captions[] = {
      {double_avatar, {.fa = "دو آواتار", .en = "Two avatars"}},
      {avatar, {.fa = "آواتار", .en = "Avatar"}},
      {back_card, {.fa = "پشت کارت", .en = "Card back"}},
      {front_card, {.fa = "روی کارت", .en = "Card faces"}},
      {uno_front_card, {.fa = "کارت اونو", .en = "Uno cards"}},
      {fourstones_front_card, {.fa = "کارت چهار سنگ", .en = "Four Stones cards"}},
      {sticker_pack, {.fa = "استیکر", .en = "Stickers"}}};
  for (const auto& [thing, caption] : captions) {
    if (type == thing) return caption;
  }
  // For these two types the value is a number of days, kept as text: "1" gives "1 day" and "7"
  // gives "7 days". The Persian wording is the same for both.
  if (type == vip || type == vipm) return {.fa = value + " روز", .en = value + (value == "1" ? " day" : " days")};
  return Words::Same(UIManager::SetNut(value));
}

// Whether the player already owns this reward. A pair of avatars counts as owned only if they have both.
bool IsRewardOwned(const GiftPanelReward& reward) {
  const auto& [type, value, vipShare] = reward;
  if (type != GiftRewardType::double_avatar) return GiftUtil::IsOwned(type, IntegerOrNone(value));
  const auto isOwned = [](const std::string& id) {
    return GiftUtil::IsOwned(GiftRewardType::avatar, IntegerOrNone(id));
  };
  // The two ids are joined by a dash, so "12-15" counts as owned only if both 12 and 15 are.
  // Without a dash, npos + 1 wraps around to 0 and both calls test the whole value.
  const std::size_t dash = value.find('-');
  return isOwned(value.substr(0, dash)) && isOwned(value.substr(dash + 1));
}

void ShowItem(Object& tile, const GiftPanelReward& reward) {
  const RewardLook look = RewardLook::Of(reward);
  // Only a pair has a second picture. Its two pictures go to the children "first" and "second",
  // which take the place of "thing".
  const bool isPair = static_cast<bool>(look.second);
  const auto show = [&](const char* name, const Picture& picture, bool isShown) {
    tile.Get(name).Get<Image>().picture = picture;
    tile.Get(name).SetActive(isShown);
  };
  look.ShowIn(tile.Get("thing").Get<Image>());
  tile.Get("thing").SetActive(!isPair);
  // The lookup runs only for a single avatar. For other rewards, pairs included, the pointer stays
  // null, which hides the legendary mark.
  const CosmeticInfo* avatar = reward.giftRewardType == GiftRewardType::avatar
                                   ? AvatarUtil::GetAvatarById(IntegerOrNone(reward.value))
                                   : nullptr;
  tile.Get("legendary").SetActive(avatar && avatar->type == ShopItemRarity::Legendary);
  show("first", look.picture, isPair);
  show("second", look.second, isPair);
  tile.Get("owned").SetActive(IsRewardOwned(reward));
  tile.Get("label").Get<Translation>().Set(CaptionOf(reward));
}

}  // namespace

// --- A pack ---

void NewbieOfferPack::Describe(Type& type) {
  VELORIA_FIELDS(NewbieOfferPack, nameText, discount, discountPercent, contents, timeRemainText, realPrice,
                 realPriceText, priceIcons, priceText);
  VELORIA_OPERATIONS(NewbieOfferPack, Buy);
}

void NewbieOfferPack::Init(const NewbieOfferManager::NewbiePackage& package) {
  id_ = package.id;
  nameText->Set(package.name);
  // Init runs again each time the page is enabled, so the old tiles must go first, or the rewards
  // would pile up.
  contents->DestroyChildren();
  const std::size_t count = package.rewards.size();
  const bool isFull = count > 4;
  Grid& grid = contents->Get<Grid>();
  // Up to 4 rewards use 2 columns, 5 or 6 use 3, and 7 or more use 4. The narrow tile is used from
  // 5 rewards on.
  grid.columns = count > 6 ? 4 : isFull ? 3 : 2;
  grid.cell.x = count > 6 ? 100 : isFull ? 88 : 138;
  for (const GiftPanelReward& reward : package.rewards) {
    ShowItem(Instantiate(isFull ? "gifts/newbie-item-narrow" : "gifts/newbie-item", contents.Get()), reward);
  }
  UpdatePrice(package);
}

void NewbieOfferPack::UpdatePrice(const NewbieOfferManager::NewbiePackage& package) {
  const int percent = package.PercentOff();
  // With a price of 100 and a discountPercent of 60, the player is charged 60, and 100 is the text
  // for the normal price.
  priceText->text = UIManager::SetNut(package.Charged());
  realPriceText->text = UIManager::SetNut(package.price);
  discountPercent->text = std::to_string(percent) + "%";
  discount->SetActive(percent > 0);
  realPrice->SetActive(percent > 0);
  for (Object* icons : {priceIcons.Get(), realPrice.Get()}) {
    icons->Get("ticket").SetActive(package.isTicketPrice);
    icons->Get("coin").SetActive(!package.isTicketPrice);
  }
}

void NewbieOfferPack::Buy() { Checkout::Buy(id_, ItemType::NewbieOffer); }

// --- The page ---

void NewbieOfferPanel::Describe(Type& type) { VELORIA_FIELDS(NewbieOfferPanel, packs); }

void NewbieOfferPanel::Open() { UIManager::instance->OpenPanel(Panels::Page("gifts/newbie-offer")); }

void NewbieOfferPanel::Close() {
  // Does nothing while another page is open, so that the player isn't pulled out of it.
  if (instance && instance->IsShown()) UIManager::instance->GoToMainMenu();
}

void NewbieOfferPanel::OnEnable() {
  const auto& packages = NewbieOfferManager::instance->packages;
  VelorTimer countdown{.timerName = offerPanelTimer, .timerDuration = NewbieOfferManager::instance->SecondsLeft()};
  for (std::size_t i = 0; i < packs.size(); ++i) {
    packs[i]->GetObject().SetActive(i < packages.size());
    if (i < packages.size()) packs[i]->Init(packages[i]);
    countdown.uiTimers.emplace_back(packs[i]->timeRemainText);
  }
  // A timer from an earlier opening may still exist under this name. It is replaced so that the
  // countdown starts from the seconds left now.
  TimeManager::instance->RemoveTimer(offerPanelTimer);
  TimeManager::instance->AddTimer(std::move(countdown));
}

}  // namespace veloria
