#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/DateTime.h"
#include "base/Words.h"
#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// A VIP pack of the shop, and what its kind of membership adds to rewards.
struct VipInfo {
  std::string ID;
  int price = 0;
  float usdPrice = 0;
  int coinPercent = 0;
  int xpPercent = 0;
  int cupPercent = 0;
  int validityDate = 0;  // how many days of membership the pack brings
  bool isVipm = false;   // whether this is plain VIP
  Words description;
  bool isTicketPrice = false;
};

// The two kinds of VIP membership: VIP+ and plain VIP. A player has at most one of them. When days are given, the
// device counts them at once. The server counts them, too, and its answer decides. This class knows no screens; those
// that show the membership listen to its events.
class VipManager {
 public:
  static constexpr const char* trade = "vip";  // the name of the trades that give VIP days

  static bool VIP();   // whether the player has VIP+, the higher kind
  static bool VIPm();  // whether the player has plain VIP
  static void SetVIP(bool isOn);
  static void SetVIPm(bool isOn);
  static int VIP_Duration();  // the days of the present membership, as this device counts them
  static void SetVIP_Duration(int days);
  static DateTime VipBuyTime();
  static void SetVipBuyTime(DateTime time);

  // The packs from assets/vip.json. They get their prices when the shop's catalogue was read.
  static std::vector<VipInfo>& vipInfo();
  // The days that are left of the VIP membership, as the server has told them last. New days are added at once.
  static inline int creditTime = 0;
  static inline DateTime ServerTime;

  // Told when the kind of membership or its days have changed.
  static inline Event<> changed;
  // Told when the server hasn't answered a request about the membership, which must be sent again later.
  static inline Event<> unanswered;
  // Tells the player why they can't have the VIP membership.
  static inline Event<const Words&> refused;

  // Asks the server for the player's membership.
  static void CheckVip();
  // Reads the membership that came with the sign-in.
  static void CheckLoginVip();
  // Whether the player can get plain VIP. Players with VIP+ can't, because it would add nothing, and they are told so.
  static bool MayHavePlainVip();
  // Gives days of VIP membership. Further days of the same kind are added. VIP+ replaces plain VIP, which continues
  // afterwards. Plain VIP never replaces VIP+.
  static void ActivateVip(int duration, VipType type, bool giftpanel = false, bool serverSideCheck = false);
  static void GetServerTime(std::function<void()> onDone);

  // These functions give the bonus that a member gets in addition to `value`. Without a membership it is 0.
  static int GetVipCoin(int value) { return Share(value, &VipInfo::coinPercent); }
  static int GetVipXp(int value) { return Share(value, &VipInfo::xpPercent); }
  static int GetVipCup(int value) { return Share(value, &VipInfo::cupPercent); }

 private:
  // While new VIP days are being sent, nobody knows whether the server has counted them. So the device's own number is
  // used.
  static bool KeepsOwnCount();
  static int Share(int value, int VipInfo::* percent);
  static void SetAudience();
  static void SaveAndCheck();
  // Called after VIP days were sent to the server, whatever it has answered.
  static void Conclude(bool isNew);
  static const bool isTrade;  // registers the trade; a member, because its functions call private ones
};

}  // namespace veloria
