#pragma once

#include "base/DateTime.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Button;
class Text;

// Coins for watching adverts. After a number of adverts the offer pauses for a day, also through restarts.
class FreeCoins : public Component {
 public:
  static inline Ref<FreeCoins> instance;
  static constexpr int videoGift = 250;
  // Told when the player has watched an advert and got the coins for it.
  static inline Event<> watched;

  void FreeCoinVideo();

  // How many adverts were watched since the last pause, and when that pause began.
  static int AdsCount();
  static DateTime LastAdTime();
  static void SetLastAdTime(DateTime time);
  // Begins the pause.
  void DisableAdsButton();
  // Ends the pause if its time is over, and otherwise shows how much of it is left.
  void CheckAdLimitTime();

  void Awake() override { instance = this; }
  static void Describe(Type& type);

 private:
  void EndPause();
};

// A row that offers coins for watching an advert. It can be used on any page.
class FreeCoinRow : public Component {
 public:
  Ref<Button> videoAds;
  Ref<Object> blockTimeVideo;
  Ref<Text> videoBlockTime;

  void ShowPause(bool isPaused);
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
