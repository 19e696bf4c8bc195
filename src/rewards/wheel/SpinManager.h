#pragma once

#include <vector>

#include "base/DateTime.h"
#include "engine/Component.h"
#include "rewards/wheel/SpinGifInfo.h"

namespace veloria {

// The rules of the wheel of fortune, without its page. This class knows the prizes, decides whether the player may turn
// the wheel today, and gives them what they have won. A spin is used up at the same moment at which its prize is
// stored, so that neither can happen without the other.
class SpinManager : public Component {
 public:
  static constexpr int firstLevel = 3;
  static inline Ref<SpinManager> instance;

  // The prizes on the silver and on the golden wheel. A prize can be a range, such as 100 to 500 coins; then the amount
  // is chosen at random when the game starts.
  std::vector<SpinGifInfo> giftInfo;
  std::vector<SpinGifInfo> goldenGiftInfo;

  void CheckSpin();
  void ShowSpinButton(bool canSpin);
  static DateTime LastSpinTime();

  // Opens the wheel's page.
  void OpenSpin();

  // --- Prizes ---
  // Gives the player the prize at which the wheel has stopped. They may first double it by watching a video advert,
  // unless `mayBeDoubled` is false.
  void GiveGift(const SpinGifInfo& gift, bool mayBeDoubled, bool isGolden);

  // --- Golden spins ---
  static const std::string& GoldenSpinId();  // the id under which the shop sells a turn of the golden wheel of fortune
  // The price of a golden spin; 0 if none is for sale.
  static int GoldenSpinPrice();
  static bool IsGoldenSpinPricedInCoins();
  static bool IsGoldenSpinEnabled();
  // Gives the player a golden spin that they have bought or won. The wheel's page opens by itself for it, now or after
  // a later start.
  void GrantGoldSpin();
  static int GoldSpins();
  // Called when the wheel can't be turned for a golden spin, or can't give its prize, because there is no network. The
  // player keeps this spin, and it is repeated when the connection is back.
  void KeepGoldSpin();

  static void Describe(Type& type);

 private:
  void ShowOffline();
  void SetLastSpinTime();
  void SaveGift(GiftType giftType, int giftAmount);
  void DoSpinGold(bool isAwaited);
  Routine PlayGoldSpins(bool isAwaited);

  bool isLoaded_ = false;
  bool isGoldenPrize_ = false;
  // Whether the last golden spin of the wheel of fortune has failed because there was no network.
  bool wasCutOff_ = false;
  // The routine that lets the player use their golden spins of the wheel of fortune one after another.
  RoutineHandle playing_;
};

}  // namespace veloria
