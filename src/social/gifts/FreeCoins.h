#pragma once

#include "base/DateTime.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Button;
class Text;

// Gives coins for watching adverts. After a number of adverts there are no more for a day, even if the app is
// restarted.
class FreeCoins : public Component {
 public:
  static inline Ref<FreeCoins> instance;
  static constexpr int videoGift = 250;
  // Called when the player has watched an advert and got the coins for it.
  static inline Event<> watched;

  void FreeCoinVideo();

  // How many adverts the player has watched since the last pause, and when that pause began.
  static int AdsCount();
  static DateTime LastAdTime();
  static void SetLastAdTime(DateTime time);
  // Begins the pause of a day in which no adverts are offered for coins.
  void DisableAdsButton();
  // Ends the pause between adverts if its time is over, and otherwise shows how much of it is left.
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
