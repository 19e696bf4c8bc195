#pragma once

#include "engine/Component.h"

namespace veloria {

// The two VIP tiers, of which a player holds one at most, and what they add to rewards.
class VipManager : public Component {
 public:
  static inline Ref<VipManager> instance;

  // What a tier adds to an award, in percent.
  int plusCoinPercent = 0;
  int plusXpPercent = 0;
  int plusCupPercent = 0;
  int normalCoinPercent = 0;
  int normalXpPercent = 0;
  int normalCupPercent = 0;

  static bool VIP();   // the higher tier, VIP+
  static bool VIPm();  // the plain tier

  // The extra that a holder gets on top of `value`; 0 without VIP.
  int GetVipCoin(int value) const { return Bonus(value, plusCoinPercent, normalCoinPercent); }
  int GetVipXp(int value) const { return Bonus(value, plusXpPercent, normalXpPercent); }
  int GetVipCup(int value) const { return Bonus(value, plusCupPercent, normalCupPercent); }

  void Awake() override { instance = this; }
  static void Describe(Type& type);

 private:
  static int Bonus(int value, int plusPercent, int normalPercent);
};

}  // namespace veloria
