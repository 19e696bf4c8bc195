#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "ads/plugin/AdProviderType.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "models/backend/GiftType.h"

namespace veloria {

class SpecialOfferAds;
class Translation;
namespace models {
struct GameResultData;
}
using models::GiftType;

// Offers the player rewards for watching video adverts, and shows the adverts of two screens.
class VideoAddHelper : public Component {
 public:
  static inline Ref<VideoAddHelper> Instance;

  // --- The wheel of fortune ---
  Ref<Object> popupAds;
  // Offers to double a prize of the wheel of fortune for a watched video advert. After the player's answer, `SaveGift`
  // pays the prize. A prize of a golden spin is paid at once.
  void ShowPopupAds(int giftAmount, GiftType giftType, bool isGoldenSpinState);
  // Keeps a prize until the player is back at the wheel of fortune or in the menu, and then pays it without doubling.
  // The same happens to a prize if another page has closed the question whether to double it.
  void KeepGift(int giftAmount, GiftType giftType);
  // Pays a prize of the wheel of fortune that was kept. Called when the player is back at the wheel or in the menu.
  void PassOnDueGift();
  void OnClickYesBtn();
  void OnClickNoBtn();
  Event<GiftType, int> SaveGift;
  // Pays a prize if the game was killed while the player was being asked whether to double it. Must be called after a
  // listener was added to `SaveGift`.
  void PassOnKeptGift();

  // --- After a game, when all its prizes were shown ---
  // Offers to return the fee of a lost game, or more experience, or neither. If the next game begins first, nothing is
  // offered.
  void CheckCanShowRefundAdOrDoubleXpAd(bool isOnline, const models::GameResultData& result);

  // --- Before an offline game ---
  Ref<Object> popUpAdsOfflineGameStartRewardedVideo;
  // Offers a lucky start of an offline game for a watched video advert. `onAnswer` gets whether the player begins with
  // luck, or no value if the player has left for something else.
  void ShowOfflineGameStartRewardedVideo(std::function<void(std::optional<bool> isLucky)> onAnswer);

  // --- The advert of the main menu ---
  Ref<SpecialOfferAds> specialOfferAdsPanel;
  void SpecialOfferNativeBannerAd();
  void OpenSpecialOfferAdsPanel();

  // --- The clans' screen ---
  // Takes over the object in which the advert appears, and hides it until there is an advert.
  void SetClansAds(Ref<Object> clansAdsObj);
  void ClansNativeBannerAd();

  // --- The shop: the ad networks whose video adverts may unlock an item ---
  std::vector<AdProviderType> avatarsAdProviderTypes;
  std::vector<AdProviderType> backCardsAdProviderTypes;
  std::vector<AdProviderType> frontCardsAdProviderTypes;
  std::vector<AdProviderType> dicesAdProviderTypes;

  void Awake() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void PassOnGift(int times);
  Routine OfferAfterGame(bool isOnline, models::GameResultData result);
  static void Offer(bool isOnline, const models::GameResultData& result);

  bool isGiftDue_ = false;
  Ref<Object> clansAdsParent_;
};

}  // namespace veloria
