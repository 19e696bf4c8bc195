#pragma once

#include <string>
#include <vector>

#include "base/DateTime.h"
#include "base/Words.h"
#include "engine/ui/Event.h"

namespace veloria {

// The money jar. While a period runs, a share of the tickets that the player wins or gives away gathers in it, up to
// its highest step; each step that is reached can be bought, which empties the jar and closes it until the next period.
// It knows no screen: those that show it listen.
class PiggyBankManager {
 public:
  struct PiggyStepInfo {
    std::string id;        // also that of its pack in the shop
    int targetTicket = 0;  // what must be in the jar, and what the buyer gets
    int discountPercent = 0;
    Words description;
    int price = 0;
    int realPrice = 0;
    bool isTicketPrice = false;

    // One without a price isn't for sale. The jar holds as much all the same.
    bool IsReached(int tickets) const { return price > 0 && tickets >= targetTicket; }
  };
  static inline std::vector<PiggyStepInfo> stepInfos;  // the lowest first

  // It was opened or closed, or holds another number.
  static inline Event<> changed;

  static int CurrentPiggyBankTicket();
  static int MaxPiggyBankTicket();
  // Of the tickets with which a spectator supports a table.
  static int DonateTicketPercent();

  // What a reward would add now; nothing when the jar is closed or full.
  static int CalculatePiggyTicket(int mapReward, int piggyTicketPercent);
  // Adds it. What no longer fits is lost.
  static void AddTicketToBank(int mapReward, int piggyTicketPercent);

  static inline bool CanAddPiggyBankTicket = false;  // the jar is open
  static void EnablePiggyBank();
  static void DisablePiggyBank();

  // Whether a period runs in which nothing was bought yet. A new one begins with an empty jar.
  static bool CanUsePiggyBank();
  static inline DateTime StartTime;
  static inline DateTime EndTime;

  // Call it together with giving a bought step: empties the jar and closes it.
  static void BuyDone();

 private:
  static void SetCurrentPiggyBankTicket(int count);
};

}  // namespace veloria
