#pragma once

#include "base/DateTime.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Button;
class Text;

// Gives the player coins for watching adverts. After a certain number of adverts the player must wait for a day;
// restarting the game doesn't help.
class FreeCoins : public Component {
 public:
  static inline Ref<FreeCoins> instance;
  static constexpr int videoGift = 250;
  // Called when the player has watched an advert and got the coins for it.
  static inline Event<> watched;

  void FreeCoinVideo();

  // How many adverts the player has watched for coins since the last pause, and when the present pause has begun.
  static int AdsCount();
  static DateTime LastAdTime();
  static void SetLastAdTime(DateTime time);
  // Begins the pause in which the player can't watch adverts for coins.
  void DisableAdsButton();
  // If the pause is over, lets the player watch adverts for coins again. Otherwise shows how long it still lasts.
  void CheckAdLimitTime();

  static void Describe(Type& type);

 private:
  void EndPause();
};

// A row with a button that plays an advert and gives the player coins for it. Several pages contain such a row.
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
