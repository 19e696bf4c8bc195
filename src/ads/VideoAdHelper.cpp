/*
 * Pays prizes from the wheel of fortune, offers rewards after and before games, and requests the
 * adverts of two screens. `KeepGift` writes a prize to the preferences, and `PassOnGift` removes
 * it again and raises `SaveGift`, whether the player says yes or no, leaves the question, or
 * restarts the game. `isGiftDue_` marks a prize of this session that still waits for an answer,
 * while the preferences outlast the session. After a game, `Offer` chooses between a refund and
 * more experience. A clans' advert can be requested only after `SetClansAds` has set its object.
 */
#include "ads/VideoAdHelper.h"

#include "ads/AdsManager.h"
#include "ads/ExperienceOffer.h"
#include "ads/RefundOffer.h"
#include "ads/SpecialOfferAds.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "games/maps/MapCatalogue.h"
#include "models/offline/GameResultData.h"
#include "player/economy/Economy.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/language/LanguageManager.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

VELORIA_COMPONENT(VideoAdHelper)

namespace {

// The preferences that store a prize from the wheel of fortune while the player is asked whether to double it.
constexpr const char* giftTypeKey = "kept_gift_type";
constexpr const char* giftAmountKey = "kept_gift_amount";

const char* PictureOf(GiftType type) {
  switch (type) {
    case GiftType::Lucky:
      return "icons/lucky";
    case GiftType::Xp:
      return "icons/experience";
    case GiftType::Ticket:
      return "icons/ticket";
    // Gift types without a picture of their own share the one of the coins.
    default:
      return "icons/coin";
  }
}

// Whether the player may be offered rewards for video adverts after this online game. There are no such offers after
// tournaments, nor after a won game between clans or friends.
bool AllowsOffers(const OnlineGameModeInfo& map, bool isLost) {
  return !map.IsForCupsAlone() && (isLost || (!map.isPrivate && map.mapType != MapType::ClanWars));
}

}  // namespace

void VideoAdHelper::Describe(Type& type) {
  VELORIA_FIELDS(VideoAdHelper, popupAds, popUpAdsOfflineGameStartRewardedVideo, specialOfferAdsPanel);
  VELORIA_OPERATIONS(VideoAdHelper, OnClickYesBtn, OnClickNoBtn, OpenSpecialOfferAdsPanel);
}

void VideoAdHelper::Awake() {
  specialOfferAdsPanel->closed.Add(*this, [] { UIManager::instance->GoBack(); });
  // The panel hides itself on this event, so only the menu's sign is removed here before an advert
  // in the new language is requested.
  LanguageManager::SetLan().Add(*this, [this] {
    MenuSigns::instance->Hide("advert");
    if (AdsManager::instance->specialOfferNativeAds) SpecialOfferNativeBannerAd();
  });
}

// --- The wheel of fortune ---

void VideoAdHelper::KeepGift(int giftAmount, GiftType giftType) {
  // The type is stored as its number, so renumbering `GiftType` would turn a stored prize into
  // another one. The amount is stored undoubled.
  Preferences::SetInt(giftTypeKey, static_cast<int>(giftType));
  Preferences::SetInt(giftAmountKey, giftAmount);
  isGiftDue_ = true;
}

void VideoAdHelper::ShowPopupAds(int giftAmount, GiftType giftType, bool isGoldenSpinState) {
  KeepGift(giftAmount, giftType);
  // Comes after `KeepGift`, because `PassOnGift` reads the prize from the preferences and pays
  // nothing if it isn't there.
  if (isGoldenSpinState || !AdsManager::instance->luckyWheel) return PassOnGift(1);
  popupAds->Get("prize").Get<Image>().picture = Picture::Named(PictureOf(giftType));
  popupAds->Get("amount").Get<Text>().text = UIManager::SetNut(giftAmount);
  popupAds->Get("doubled").Get<Text>().text = UIManager::SetNut(giftAmount * 2);
  UIManager::instance->ShowOver(popupAds);
}

void VideoAdHelper::Update() {
  if (UIManager::instance->IsMenuOpen()) PassOnDueGift();
}

void VideoAdHelper::PassOnDueGift() {
  // A due prize whose popup isn't open means that the question was closed without an answer, or
  // was never asked. That counts as a "no".
  if (isGiftDue_ && !popupAds->IsActive()) OnClickNoBtn();
}

void VideoAdHelper::OnClickYesBtn() {
  // Must be cleared before the popup closes. Otherwise `Update` could take the closed popup for a
  // "no" and pay the prize once while the film is still playing. The stored copy stays until the
  // film has ended or failed.
  isGiftDue_ = false;
  UIManager::instance->ClosePanel(popupAds);
  AdsManager::RequestVideoAd(
      {.ItemId = "lucky_wheel"}, [this] { PassOnGift(2); }, [this](const std::string&) { PassOnGift(1); });
}

void VideoAdHelper::OnClickNoBtn() {
  UIManager::instance->ClosePanel(popupAds);
  PassOnGift(1);
}

void VideoAdHelper::PassOnKeptGift() {
  // While the popup is open the player can still choose to double the prize, so it isn't paid yet.
  if (!popupAds->IsActive() && Preferences::Has(giftTypeKey)) PassOnGift(1);
}

// Removes the stored prize in the same frame in which the player gets it, so that both changes are written to the disk
// together.
void VideoAdHelper::PassOnGift(int times) {
  isGiftDue_ = false;
  // Without a listener the prize stays stored, and `PassOnKeptGift` can pay it later. If the prize
  // was already paid, the missing key makes a second call do nothing.
  if (SaveGift.IsEmpty() || !Preferences::Has(giftTypeKey)) return;
  const auto type = static_cast<GiftType>(Preferences::GetInt(giftTypeKey));
  // A stored prize of 50 becomes 100 after a watched film, and stays 50 otherwise.
  const int amount = Preferences::GetInt(giftAmountKey) * times;
  Preferences::Delete(giftTypeKey);
  Preferences::Delete(giftAmountKey);
  SaveGift.Invoke(type, amount);
}

// --- After a game ---

void VideoAdHelper::CheckCanShowRefundAdOrDoubleXpAd(bool isOnline, const models::GameResultData& result) {
  constexpr int lastLevelWithout = 5;
  if (Economy::Level() > lastLevelWithout) StartRoutine(OfferAfterGame(isOnline, result));
}

// Takes `result` by value, because the routine goes on after its caller has returned, when a
// reference might no longer be valid.
Routine VideoAdHelper::OfferAfterGame(bool isOnline, models::GameResultData result) {
  const WindowTurn turn(WindowTurn::Rank::Offer);
  co_await turn.ComesBeforeGame();
  if (turn.HasCome()) Offer(isOnline, result);
}

void VideoAdHelper::Offer(bool isOnline, const models::GameResultData& result) {
  const bool isLost = result.outcome == models::GameOutcome::Lost;
  const auto find = [&](const auto& maps) {
    const auto map = std::ranges::find_if(maps, [&](const auto& entry) { return entry->id == result.room.roomName; });
    return map == maps.end() ? nullptr : *map;
  };
  const OnlineMapRecord online = isOnline ? find(MapCatalogue::onlineGameModeInfo) : nullptr;
  const OfflineMapRecord offline = isOnline ? nullptr : find(MapCatalogue::offlineGameModeInfo);
  // If the map isn't in its catalogue, both records are null and nothing is offered. The
  // tournament and clan rules apply to online games only.
  if (online ? !AllowsOffers(*online, isLost) : !offline) return;
  const MapInfo& map = online ? static_cast<const MapInfo&>(*online) : *offline;
  const int paid = online ? result.fee : map.pay;
  const bool isCoinFee = !online || online->coinFee;
  // Whoever can pay many more games gets no fee back. Otherwise films after lost games would bring more than winning.
  constexpr int feesThatSuffice = 5;
  const int left = isCoinFee ? Economy::Coin() : Economy::TicketsAtHand();
  // The division rounds down: with a fee of 100, a player with 499 left gets the offer (99 < 100),
  // but one with 500 doesn't. A map with an `adCount` of 0 never refunds, and goes on to the offer
  // of experience.
  if (isLost && map.adCount > 0 && left / feesThatSuffice < paid) {
    return RefundOffer::Open(paid, map.adCount, isOnline, isCoinFee);
  }
  // A lost offline game has no multiplier of its own and passes on 0.
  const float lostMultiplier = online ? online->loseXpRewardMultiplier : 0;
  ExperienceOffer::Open(isLost ? lostMultiplier : map.xpRewardMultiplier, result.exp, isOnline);
}

// --- Before an offline game ---

void VideoAdHelper::ShowOfflineGameStartRewardedVideo(std::function<void(std::optional<bool> isLucky)> onAnswer) {
  const Ref<Object> window = popUpAdsOfflineGameStartRewardedVideo;
  PopupManager::instance->AskIn(window, [window, onAnswer](PopupManager::Answer wantsFilm) {
    UIManager::instance->ClosePanel(window);
    // Both "no" and a missing answer end here and are passed on unchanged, so the caller can tell
    // a refusal from a player who has left. A film that fails counts as a "no".
    if (wantsFilm != true) return onAnswer(wantsFilm);
    AdsManager::RequestVideoAd(
        {.ItemId = "offline_start_game"}, [onAnswer] { onAnswer(true); },
        [onAnswer](const std::string&) { onAnswer(false); });
  });
}

// --- Adverts ---

void VideoAdHelper::SpecialOfferNativeBannerAd() {
  AdsManager::RequestNativeAd({.ItemId = "special_offer", .NativeAdView = specialOfferAdsPanel->View()}, [this] {
    specialOfferAdsPanel->GetObject().SetActive(true);
    MenuSigns::instance->Show("advert", {{.fa = "تبلیغ", .en = "Ad"}});
  });
}

void VideoAdHelper::OpenSpecialOfferAdsPanel() {
  if (!AdsManager::instance->specialOfferNativeAds) return;
  SpecialOfferNativeBannerAd();
  UIManager::instance->OpenPopup(specialOfferAdsPanel->GetObject().Parent());
}

void VideoAdHelper::SetClansAds(Ref<Object> clansAdsObj) {
  clansAdsParent_ = clansAdsObj;
  if (clansAdsParent_) clansAdsParent_->SetActive(false);
}

void VideoAdHelper::ClansNativeBannerAd() {
  const SpecialOfferAds* place = clansAdsParent_ ? clansAdsParent_->FindBelow<SpecialOfferAds>() : nullptr;
  if (!place) return;
  AdsManager::RequestNativeAd({.ItemId = "clan", .NativeAdView = place->View()}, [this] {
    // Checked again, because `SetClansAds` may have cleared the object while the advert was
    // loading.
    if (clansAdsParent_) clansAdsParent_->SetActive(true);
  });
}

}  // namespace veloria
