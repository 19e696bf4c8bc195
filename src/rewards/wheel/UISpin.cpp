#include "rewards/wheel/UISpin.h"

#include "ads/AdsManager.h"
#include "ads/VideoAdHelper.h"
#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "rewards/wheel/SpinManager.h"
#include "shop/checkout/Checkout.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(SpinSlot)
VELORIA_COMPONENT(UISpin)

namespace {

// Removes plain VIP days from the wheel's prizes if the player has VIP+ and couldn't use them.
std::vector<SpinGifInfo> WithNormalVIPCheck(std::vector<SpinGifInfo> gifts) {
  if (VipManager::VIP()) {
    log::Info("Normal VIP Removed From Spin Due to VIP+ Activation");
    std::erase_if(gifts, [](const SpinGifInfo& gift) { return gift.giftType == GiftType::Vip; });
  } else if (VipManager::VIPm()) {
    std::erase_if(gifts, [](const SpinGifInfo& gift) {
      return gift.giftType == GiftType::VipPlus && gift.giftAmount < VipManager::creditTime;
    });
  }
  return gifts;
}

const char* PictureOf(GiftType type) {
  switch (type) {
    case GiftType::SmallGold:
      return "shop/coins-2";
    case GiftType::MediumGold:
      return "shop/coins-4";
    case GiftType::LargeGold:
      return "shop/coins-5";
    case GiftType::Vip:
      return "shop/crest-vip";
    case GiftType::VipPlus:
      return "shop/crest-vip-plus";
    default:
      return nullptr;
  }
}

bool IsThing(GiftType type) {
  switch (type) {
    case GiftType::Avatar:
    case GiftType::BackCard:
    case GiftType::FrontCard:
    case GiftType::UnoFrontCard:
    case GiftType::FourStoneFrontCard:
    case GiftType::Dice:
    case GiftType::StickerPack:
      return true;
    default:
      return false;
  }
}

}  // namespace

// --- A slot ---

void SpinSlot::Describe(Type& type) { VELORIA_FIELDS(SpinSlot, icon, card, legendary, itemCount); }

void SpinSlot::Show(const SpinGifInfo& gift, bool isGolden) {
  const char* own = PictureOf(gift.giftType);
  const bool isThing = IsThing(gift.giftType);
  RewardLook look = RewardLook::Of(SpinUtil::RewardOf(gift.giftType, gift.giftAmount));
  if (own) look.picture = Picture::Named(own);
  look.ShowIn(isThing ? *card : *icon);
  icon->GetObject().SetActive(!isThing);
  card->GetObject().SetActive(isThing);
  legendary->SetActive(isGolden && gift.giftType == GiftType::Avatar);
  itemCount->text = isThing ? "" : UIManager::SetNut(gift.giftAmount);
}

// --- The page ---

void UISpin::Describe(Type& type) {
  VELORIA_FIELDS(UISpin, disc, discImage, rimImage, title, pointer, prizeGlints, glitter, spin, spinBtn, spinWithAdsBtn,
                 goldenSpinBtn, goldenSpinPrice, goldenSpinCoin, goldenSpinTicket, spinBackBtn);
  VELORIA_OPERATIONS(UISpin, Spin, BuyGoldenSpin, CheckCanInitGoldenSpin);
}

void UISpin::SetLook(bool isGolden) {
  isGoldenSpinState_ = isGolden;
  const std::string end = isGolden ? "-gold" : "";
  discImage->picture = Picture::Named("shop/wheel-disc" + end);
  rimImage->picture = Picture::Named("shop/wheel-rim" + end);
  if (isGolden) {
    title->Set({.fa = "گردونهٔ طلایی", .en = "Golden wheel"});
  } else {
    title->Set({.fa = "گردونهٔ شانس", .en = "Lucky wheel"});
  }
}

void UISpin::HideButtons() {
  for (const Ref<Object>& button : {spinBtn, spinWithAdsBtn, goldenSpinBtn, spinBackBtn}) button->SetActive(false);
}

void UISpin::OpenSpin() {
  UISpin& page = Panels::Page<UISpin>("gifts/wheel");
  UIManager& ui = *UIManager::instance;
  if (!page.isTurning_) {
    page.SetLook(false);
    page.normalSpinOnce_ = false;
    const std::vector<SpinGifInfo> table = WithNormalVIPCheck(SpinManager::instance->giftInfo);
    // Whether all prizes on the wheel can still be won. Meanwhile the player may have become a VIP, or got one of the
    // prizes in another way.
    const bool isCurrent = std::ranges::all_of(page.wheel_.gifts, [&](const SpinGifInfo& gift) {
      return std::ranges::find(table, gift) != table.end() && !SpinUtil::IsOwned(gift);
    });
    if (page.wheelInit_ && isCurrent) {
      // Keeps the wheel's prizes, but draws them again, because the wheel may have changed between silver and golden.
      page.ShowSlots();
    } else if (!page.Fill(table, true)) {
      return ui.ComingSoon();
    }
    page.HideButtons();
    page.spinBtn->SetActive(true);
    page.spinBackBtn->SetActive(true);
  }
  ui.OpenPanel(page.GetObject());
  PlaySound(AudioManager::instance->spinWheelEnter);
}

void UISpin::OnBack() {
  if (spinBackBtn->IsActive()) CheckCanInitGoldenSpin();
}

void UISpin::ShowWayOut() { spinBackBtn->SetActive(true); }

// --- What lies on it ---

bool UISpin::Fill(const std::vector<SpinGifInfo>& table, bool hasSpin) {
  wheelInit_ = wheel_.SpinInit(table, hasSpin);
  if (wheelInit_) ShowSlots();
  return wheelInit_;
}

void UISpin::ShowSlots() {
  constexpr Color light = {1, 0.97f, 0.9f};
  constexpr Color dark = {0.29f, 0.15f, 0.02f};
  for (std::size_t i = 0; i < spin.size(); ++i) {
    spin[i]->Show(wheel_.gifts[i], isGoldenSpinState_);
    // The texts on the wheel are dark and light by turns, to stand out from its slots. The golden wheel begins with a
    // dark one.
    spin[i]->itemCount->color = (i % 2 == 0) == isGoldenSpinState_ ? dark : light;
  }
  disc->SetLocalEuler({});
}

void UISpin::Refill(bool hasSpin) {
  isTurning_ = false;
  if (isGoldenSpinState_ && IsShown()) UIManager::instance->GoToMainMenu();
  const auto won = wheel_.IsFilled() ? std::optional(wheel_.Prize()) : std::nullopt;
  if (!Fill(WithNormalVIPCheck(SpinManager::instance->giftInfo), hasSpin) || !won) return;
  // Otherwise it would look as if the player had won something else.
  wheel_.BringToTop(*won);
  ShowSlots();
}

// The player may have bought one of the golden wheel's prizes in the shop, and come back. Then the wheel gets new
// prizes.
void UISpin::OnEnable() {
  if (!goldenSpinBtn->IsActive() || std::ranges::none_of(wheel_.gifts, SpinUtil::IsOwned)) return;
  Fill(WithNormalVIPCheck(SpinManager::instance->goldenGiftInfo), false);
}

void UISpin::Update() {
  VideoAdHelper::instance->PassOnDueGift();
  LeanPointer();
  KeepAmountsUpright();
}

// --- Turning ---

void UISpin::TellItIsOffline() const {
  Tell({.fa = "بدون اینترنت گردونه کار نمی‌کند", .en = "Check your internet connection"});
  if (isGoldenSpinState_) SpinManager::instance->KeepGoldSpin();
}

void UISpin::Spin(bool withAd) {
  if (isTurning_ || !wheel_.IsFilled()) return;
  if (!Application::IsReachable()) return TellItIsOffline();
  normalSpinOnce_ = true;
  isTurning_ = true;
  wheelInit_ = false;
  HideButtons();
  // The wheel's manager runs the spin, because the spin must go on when the wheel's page is hidden.
  SpinManager& host = *SpinManager::instance;
  if (!withAd) {
    host.StartRoutine(Turn(false));
    return;
  }
  AdsManager::RequestVideoAd(
      {.ItemId = "spin"}, [this, &host] { host.StartRoutine(Turn(true)); },
      [this](const std::string& error) {
        isTurning_ = false;
        ShowWayOut();
        AdsManager::TellOfNoReward(error);
      });
}

Routine UISpin::Turn(bool withAd) {
  constexpr float duration = 3.6f;
  // How long the wheel waits after a video advert, and before it gives the prize, in seconds.
  constexpr float wait = 0.5f;
  if (withAd) co_await Seconds(wait);
  const auto angle = static_cast<float>(wheel_.Turn());
  // How many of the wheel's slots have passed the pointer at its top; a sound is played when one passes.
  int passed = 0;
  for (float time = 0; time < duration; time += Time::DeltaTime()) {
    const float left = 1 - time / duration;
    const float turned = angle * (1 - left * left);
    disc->SetLocalEuler({0, 0, -turned});
    const int fields = static_cast<int>(turned / SpinWheel::slotAngle + 0.5f);
    if (std::exchange(passed, fields) != fields && IsShown()) {
      AudioManager::instance->PlayAudioEffect(AudioManager::instance->spin, 0.35f + 0.65f * left);
    }
    co_await NextFrame();
  }
  disc->SetLocalEuler({0, 0, -angle});
  prizeGlints->SetActive(false);
  prizeGlints->SetActive(true);
  spin[static_cast<std::size_t>(wheel_.GiftIndex)]->GetObject().FindBelow<Animation>()->Play();
  const SpinGifInfo prize = wheel_.Prize();
  const bool isSpin = prize.giftType == GiftType::Spin;
  co_await Seconds(2 * wait);
  if (!withAd) {
    spinBtn->SetActive(isSpin);
    spinWithAdsBtn->SetActive(!isSpin && !isGoldenSpinState_);
  }
  if (!Application::IsReachable()) {
    TellItIsOffline();
    isTurning_ = false;
    ShowWayOut();
    co_return;
  }
  SpinManager::instance->GiveGift(prize, !withAd, isGoldenSpinState_);
}

void UISpin::LeanPointer() {
  // A pin touches the pointer from some degrees before the top of the wheel to some behind it.
  constexpr float before = 2, touched = 7;
  constexpr float farthest = 22;     // how far a pin turns the pointer, in degrees
  constexpr float swingsBack = 170;  // how fast the pointer returns, in degrees a second
  const float turned = 360 - disc->LocalEuler().z;
  const float way = std::fmod(turned + SpinWheel::slotAngle / 2.0f + before, static_cast<float>(SpinWheel::slotAngle));
  const float pushed = way < touched ? farthest * way / touched : 0;
  lean_ = std::max(pushed, lean_ - swingsBack * Time::DeltaTime());
  pointer->SetLocalEuler({0, 0, lean_});
}

void UISpin::KeepAmountsUpright() {
  for (std::size_t i = 0; i < spin.size(); ++i) {
    const float turned = std::fmod(360 - disc->LocalEuler().z + static_cast<float>(i) * SpinWheel::slotAngle, 360.0f);
    spin[i]->itemCount->GetObject().SetLocalEuler({0, 0, turned > 91 && turned < 269 ? 180.0f : 0});
  }
}

// --- The golden wheel ---

bool UISpin::IsGoldenSpinOffered() const { return IsShown() && goldenSpinBtn->IsActive(); }

void UISpin::BuyGoldenSpin() {
  // Turns the wheel without a new payment if the player still has a golden spin, which they couldn't use because there
  // was no network.
  if (SpinManager::GoldSpins() > 0) return Spin(false);
  Checkout::Buy(SpinManager::GoldenSpinId(), ItemType::GoldenSpin);
}

void UISpin::CheckCanInitGoldenSpin() {
  constexpr int level = 5;
  const bool isOffered = Economy::Level() > level && SpinManager::IsGoldenSpinEnabled() && normalSpinOnce_ &&
                         !isGoldenSpinState_ && !goldenSpinBtn->IsActive() && wheel_.IsFilled() &&
                         wheel_.Prize().giftType != GiftType::Spin && SpinManager::GoldenSpinPrice() > 0;
  if (!isOffered) return UIManager::instance->GoToMainMenu();
  StartRoutine(IEInitGoldenSpin(false));
}

Routine UISpin::IEInitGoldenSpin(bool isOwned) {
  HideButtons();
  co_await Seconds(0.1f);
  PlaySound(AudioManager::instance->goldenSpin);
  glitter->SetActive(false);
  glitter->SetActive(true);
  SetLook(true);
  const bool isFilled = Fill(WithNormalVIPCheck(SpinManager::instance->goldenGiftInfo), false);
  co_await Seconds(0.4f);
  ShowWayOut();
  // Ignores a quick second tap on the button for leaving, because the offer of a golden spin has just appeared under
  // the player's finger.
  Input::Get().ExpectNewTap();
  if (!isFilled) co_return;
  if (!isOwned) {
    const bool isCoins = SpinManager::IsGoldenSpinPricedInCoins();
    goldenSpinPrice->text = UIManager::SetNut(SpinManager::GoldenSpinPrice());
    goldenSpinCoin->SetActive(isCoins);
    goldenSpinTicket->SetActive(!isCoins);
    goldenSpinBtn->SetActive(true);
    co_return;
  }
  co_await Seconds(1);
  Spin(false);
  // If the wheel didn't turn because there is no connection, shows the button for turning it, so that the player can
  // try again.
  if (!isTurning_) spinBtn->SetActive(true);
}

void UISpin::OpenGold() {
  UISpin& page = Panels::Page<UISpin>("gifts/wheel");
  if (page.isTurning_) return;
  page.SetLook(false);
  page.HideButtons();
  page.Fill(WithNormalVIPCheck(SpinManager::instance->giftInfo), true);
  UIManager::instance->OpenPanel(page.GetObject());
  PlaySound(AudioManager::instance->spinWheelEnter);
  page.StartRoutine(page.IEInitGoldenSpin(true));
}

}  // namespace veloria
