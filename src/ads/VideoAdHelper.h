#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "ads/sdk/AdProviderType.h"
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

// Offers the player rewards for watching video adverts. Also shows the adverts in the main menu and on the clans'
// screen.
class VideoAdHelper : public Component {
 public:
  static inline Ref<VideoAdHelper> instance;

  // --- The wheel of fortune ---
  Ref<Object> popupAds;
  // Asks whether the player wants to double a prize from the wheel of fortune by watching a video advert. Once they
  // have answered, `SaveGift` pays the prize. Prizes of a golden spin can't be doubled, and are paid at once.
  void ShowPopupAds(int giftAmount, GiftType giftType, bool isGoldenSpinState);
  // Stores a prize from the wheel of fortune for later. It is paid, without being doubled, when the player is back at
  // the wheel or in the menu.
  void KeepGift(int giftAmount, GiftType giftType);
  // Pays the stored prize from the wheel of fortune, if there is one. Called when the player is back at the wheel or in
  // the menu.
  void PassOnDueGift();
  void OnClickYesBtn();
  void OnClickNoBtn();
  Event<GiftType, int> SaveGift;
  // Pays a prize from the wheel of fortune that was left unpaid because the game was closed too early. Must be called
  // after a listener was added to `SaveGift`, since the listener pays the prize.
  void PassOnKeptGift();

  // --- After a game, when all its prizes were shown ---
  // After a game, offers the player a reward for watching a video advert: the entry fee of a lost game if they can't
  // pay many more, or more experience points. Offers nothing if the next game begins first.
  void CheckCanShowRefundAdOrDoubleXpAd(bool isOnline, const models::GameResultData& result);

  // --- Before an offline game ---
  Ref<Object> popUpAdsOfflineGameStartRewardedVideo;
  // Asks whether the player wants to watch a video advert to get better cards in the next offline game. `onAnswer` gets
  // true if they have watched it, and no value if they have left instead of answering.
  void ShowOfflineGameStartRewardedVideo(std::function<void(std::optional<bool> isLucky)> onAnswer);

  // --- The advert of the main menu ---
  Ref<SpecialOfferAds> specialOfferAdsPanel;
  void SpecialOfferNativeBannerAd();
  void OpenSpecialOfferAdsPanel();

  // --- The clans' screen ---
  // Sets the object of the clans' screen in which an advert appears. It stays hidden until an advert has been loaded.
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
