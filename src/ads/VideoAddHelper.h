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

// What the game offers for a watched film, and the adverts of two of its screens.
class VideoAddHelper : public Component {
 public:
  static inline Ref<VideoAddHelper> Instance;

  // --- The wheel of fortune ---
  Ref<Object> popupAds;
  // Offers to double a prize, then passes it on by `SaveGift`, which pays it. A golden spin's is passed on at once.
  void ShowPopupAds(int giftAmount, GiftType giftType, bool isGoldenSpinState);
  // Passes a prize on as it is when the player is back at the wheel or in the menu, as also happens when another page
  // has closed the question.
  void KeepGift(int giftAmount, GiftType giftType);
  // He is back.
  void PassOnDueGift();
  void OnClickYesBtn();
  void OnClickNoBtn();
  Event<GiftType, int> SaveGift;
  // A prize whose question was open when the game was killed: passed on as it is, as soon as somebody pays it. Call it
  // after adding a listener to `SaveGift`.
  void PassOnKeptGift();

  // --- After a game, when all that it brought was shown ---
  // Offers the fee of a lost game, or more experience, or neither, unless the next game begins before its turn comes.
  void CheckCanShowRefundAdOrDoubleXpAd(bool isOnline, const models::GameResultData& result);

  // --- Before a game at home ---
  Ref<Object> popUpAdsOfflineGameStartRewardedVideo;
  // `onAnswer` learns whether he begins with luck; nothing, if he has gone on to something else.
  void ShowOfflineGameStartRewardedVideo(std::function<void(std::optional<bool> isLucky)> onAnswer);

  // --- The advert of the main menu ---
  Ref<SpecialOfferAds> specialOfferAdsPanel;
  void SpecialOfferNativeBannerAd();
  void OpenSpecialOfferAdsPanel();

  // --- The clans' screen ---
  // Takes over the object with the advert's place, and hides it until there is one.
  void SetClansAds(Ref<Object> clansAdsObj);
  void ClansNativeBannerAd();

  // --- The shop: who may show the films that unlock something ---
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
