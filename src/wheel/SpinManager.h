#pragma once

#include <vector>

#include "base/DateTime.h"
#include "engine/Component.h"
#include "wheel/SpinGifInfo.h"

namespace veloria {

// The wheel of fortune, behind its screen: what there is to win, whether the player may turn it today, and giving him
// what he has won. A spin is used up together with its prize, so that both or neither happen.
class SpinManager : public Component {
 public:
  static constexpr int firstLevel = 3;
  static inline Ref<SpinManager> Instance;

  // Amounts within a range are drawn here, once a run.
  std::vector<SpinGifInfo> giftInfo;
  std::vector<SpinGifInfo> goldenGiftInfo;

  void CheckSpin();
  void ShowSpinBtn(bool canSpin);
  static DateTime LastSpinTime();

  // Opens the wheel.
  void OpenSpin();

  // --- Prizes ---
  // The wheel has stopped. First, unless told otherwise, a film may double the prize.
  void GiveGift(const SpinGifInfo& gift, bool mayBeDoubled, bool isGolden);

  // --- Golden spins ---
  static const std::string& GoldenSpinId();  // of its pack in the shop
  // What one costs; 0 when none is sold.
  static int GoldenSpinPrice();
  static bool IsGoldenSpinPricedInCoins();
  static bool IsGoldenSpinEnabled();
  // Bought or given: they turn by themselves, and those that couldn't yet do so at a later start.
  void GrantGoldSpin();
  static int GoldSpins();
  // The link has broken off one that is still his: it comes back with the link.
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
  bool wasCutOff_ = false;  // the last golden spin, by the link
  RoutineHandle playing_;   // golden spins
};

}  // namespace veloria
