#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/DateTime.h"
#include "base/Words.h"
#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// A VIP pack of the shop, and what its tier adds to rewards.
struct VipInfo {
  std::string ID;
  int price = 0;
  float usdPrice = 0;
  int coinPercent = 0;
  int xpPercent = 0;
  int cupPercent = 0;
  int validityDate = 0;  // days
  bool isVipm = false;   // plain VIP
  Words description;
  bool isTicketPrice = false;
};

// The two VIP tiers, of which a player holds one at most: VIP+ and plain VIP. The device grants days at once; the
// server counts them, and its answer is what holds. It knows no screen; those that show the tier listen.
class VipManager {
 public:
  static constexpr const char* trade = "vip";  // by which days are granted

  static bool VIP();   // the higher tier, VIP+
  static bool VIPm();  // the plain tier
  static void SetVIP(bool isOn);
  static void SetVIPm(bool isOn);
  static int VIP_Duration();  // days of the present tier, as this device counts them
  static void SetVIP_Duration(int days);
  static DateTime VipBuyTime();
  static void SetVipBuyTime(DateTime time);

  // From assets/vip.json, with the prices of the shop's catalogue as soon as that is read.
  static std::vector<VipInfo>& vipInfo();
  // Days left, as the server told them last; with a new grant at once.
  static inline int creditTime = 0;
  static inline DateTime ServerTime;

  // The tier or its days are others from now on.
  static inline Event<> changed;
  // The server hasn't said what the player holds, and must be asked again.
  static inline Event<> unanswered;
  // Why something can't be had.
  static inline Event<const Words&> refused;

  // Asks the server what the player holds.
  static void CheckVip();
  // Takes the days that came with the sign-in.
  static void CheckLoginVip();
  // Whether plain VIP would add anything: VIP+ has all that it has. If not, this has told why.
  static bool MayHavePlainVip();
  // Grants days. More days of the same tier are added; VIP+ takes the place of plain VIP, which goes on
  // afterwards, never the other way round.
  static void ActivateVip(int duration, VipType type, bool giftpanel = false, bool serverSideCheck = false);
  static void GetServerTime(std::function<void()> onDone);

  // The extra that a holder gets on top of `value`; 0 without VIP.
  static int GetVipCoin(int value) { return Share(value, &VipInfo::coinPercent); }
  static int GetVipXp(int value) { return Share(value, &VipInfo::xpPercent); }
  static int GetVipCup(int value) { return Share(value, &VipInfo::cupPercent); }

 private:
  // While a grant is on its way, nobody knows whether the server has counted it: what the device has counted holds.
  static bool KeepsOwnCount();
  static int Share(int value, int VipInfo::* percent);
  static void SetAudience();
  static void SaveAndCheck();
  // What follows a grant, whatever the server said of it: its answer is what holds.
  static void Conclude(bool isNew);
  static const bool isTrade;  // for its rules, which may call these
};

}  // namespace veloria
