#pragma once

namespace veloria {

// The two VIP tiers, of which a player holds one at most, and what they add to rewards.
class VipManager {
 public:
  // What a tier adds to an award, in percent.
  struct Bonus {
    int coin;
    int xp;
    int cup;
  };
  static inline Bonus plus{};
  static inline Bonus normal{};

  static bool VIP();   // the higher tier, VIP+
  static bool VIPm();  // the plain tier

  // The extra that a holder gets on top of `value`; 0 without VIP.
  static int GetVipCoin(int value) { return Share(value, &Bonus::coin); }
  static int GetVipXp(int value) { return Share(value, &Bonus::xp); }
  static int GetVipCup(int value) { return Share(value, &Bonus::cup); }

 private:
  static int Share(int value, int Bonus::*percent);
};

}  // namespace veloria
