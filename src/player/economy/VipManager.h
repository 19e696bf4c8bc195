#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/DateTime.h"
#include "base/Words.h"
#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// A pack of VIP days in the shop, and the bonuses on rewards that this kind of membership brings.
struct VipInfo {
  std::string ID;
  int price = 0;
  float usdPrice = 0;
  int coinPercent = 0;
  int xpPercent = 0;
  int cupPercent = 0;
  int validityDate = 0;  // how many days of VIP membership the pack brings
  bool isVipm = false;   // whether the pack brings plain VIP, and not VIP+
  Words description;
  bool isTicketPrice = false;
};

// The two kinds of VIP membership: VIP+ and plain VIP. A player has at most one of them. New days count on this device
// at once, but the server counts them, too, and its answer decides. Screens that show the membership listen to the
// events of this class.
class VipManager {
 public:
  // The name under which requests for VIP days are stored until the server has answered them.
  static constexpr const char* trade = "vip";

  static bool VIP();   // whether the player has VIP+, the higher kind of VIP membership
  static bool VIPm();  // whether the player has plain VIP, the lower kind of VIP membership
  static void SetVIP(bool isOn);
  static void SetVIPm(bool isOn);
  static int VIP_Duration();  // how many days the VIP membership lasts, as this device counts them
  static void SetVIP_Duration(int days);
  static DateTime VipBuyTime();
  static void SetVipBuyTime(DateTime time);

  // The packs from assets/vip.json. They get their prices when the shop's catalogue was read.
  static std::vector<VipInfo>& vipInfo();
  // The days that are left of the VIP membership, as the server has told them last. New days are added at once.
  static inline int creditTime = 0;
  static inline DateTime ServerTime;

  // Raised when the kind of VIP membership or its days have changed.
  static inline Event<> changed;
  // Raised when the server hasn't answered a request about the VIP membership, which must be sent again later.
  static inline Event<> unanswered;
  // Raised when the player can't get a VIP membership. The argument is the message that tells them why.
  static inline Event<const Words&> refused;

  // Asks the server which VIP membership the player has.
  static void CheckVip();
  // Reads the VIP membership that the server has sent with its answer to the sign-in.
  static void CheckLoginVip();
  // Whether the player can get plain VIP. Players with VIP+ can't, because it would add nothing, and they are told so.
  static bool CheckPlainVip();
  // Gives days of VIP membership. Further days of the same kind are added. VIP+ replaces plain VIP, which continues
  // afterwards. Plain VIP never replaces VIP+.
  static void ActivateVip(int duration, VipType type, bool giftpanel = false, bool serverSideCheck = false);
  static void GetServerTime(std::function<void()> onDone);

  // These functions give the number of coins, experience points or cups that a VIP member gets in addition to a reward
  // of `value`. Without a membership it is 0.
  static int GetVipCoin(int value) { return Share(value, &VipInfo::coinPercent); }
  static int GetVipXp(int value) { return Share(value, &VipInfo::xpPercent); }
  static int GetVipCup(int value) { return Share(value, &VipInfo::cupPercent); }

 private:
  // Uses the device's own number of VIP days while new days are being sent, because nobody knows whether the server has
  // already counted them. Gives false if none are being sent.
  static bool TakeOwnCount();
  static int Share(int value, int VipInfo::* percent);
  static void SetAudience();
};

}  // namespace veloria
