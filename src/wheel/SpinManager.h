#pragma once

#include <vector>

#include "base/DateTime.h"
#include "engine/Component.h"
#include "wheel/SpinGifInfo.h"

namespace veloria {

// The wheel of fortune, apart from its page. It knows the prizes, decides whether the player may turn the wheel today,
// and gives them what they have won. A spin is used up together with its prize, so that never only one of both happens.
class SpinManager : public Component {
 public:
  static constexpr int firstLevel = 3;
  static inline Ref<SpinManager> Instance;

  // The prizes on the silver and on the golden wheel. If a prize is a range of amounts, the amount is drawn once in
  // each run of the game.
  std::vector<SpinGifInfo> giftInfo;
  std::vector<SpinGifInfo> goldenGiftInfo;

  void CheckSpin();
  void ShowSpinBtn(bool canSpin);
  static DateTime LastSpinTime();

  // Opens the wheel's page.
  void OpenSpin();

  // --- Prizes ---
  // Gives the player the prize at which the wheel has stopped. They may first double it by watching a video advert,
  // unless `mayBeDoubled` is false.
  void GiveGift(const SpinGifInfo& gift, bool mayBeDoubled, bool isGolden);

  // --- Golden spins ---
  static const std::string& GoldenSpinId();  // the id of the golden spin's pack in the shop
  // The price of a golden spin; 0 if none is for sale.
  static int GoldenSpinPrice();
  static bool IsGoldenSpinPricedInCoins();
  static bool IsGoldenSpinEnabled();
  // Adds a golden spin that was bought or given. Golden spins turn by themselves. Those that can't do so now turn after
  // a later start.
  void GrantGoldSpin();
  static int GoldSpins();
  // Called when the connection was lost during a golden spin that still belongs to the player. The spin is repeated
  // when the connection is back.
  void KeepGoldSpin();

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  void ShowOffline();
  void SetLastSpinTime();
  void SaveGift(GiftType giftType, int giftAmount);
  void DoSpinGold(bool isAwaited);
  Routine PlayGoldSpins(bool isAwaited);

  bool isLoaded_ = false;
  bool isGoldenPrize_ = false;
  bool wasCutOff_ = false;  // whether the last golden spin was ended by a lost connection
  RoutineHandle playing_;   // the routine that turns the golden spins
};

}  // namespace veloria
