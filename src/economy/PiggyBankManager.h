#pragma once

#include <string>
#include <vector>

#include "base/DateTime.h"
#include "base/Words.h"
#include "engine/ui/Event.h"

namespace veloria {

// The piggy bank. During a period, a part of the tickets that the player wins or gives away is collected in it, up to
// its highest step. Each step that was reached can be bought. That empties the piggy bank, and closes it until the next
// period. This class knows no screens; those that show the piggy bank listen to its event.
class PiggyBankManager {
 public:
  struct PiggyStepInfo {
    std::string id;        // also the id of the pack in the shop
    int targetTicket = 0;  // the tickets that the player must collect for this step, and gets by buying it
    int discountPercent = 0;
    Words description;
    int price = 0;
    int realPrice = 0;
    bool isTicketPrice = false;

    // Whether the player has collected enough tickets for this step. A step without a price can't be bought, but the
    // piggy bank is filled all the same.
    bool IsReached(int tickets) const { return price > 0 && tickets >= targetTicket; }
  };
  static inline std::vector<PiggyStepInfo> stepInfos;  // begins with the lowest step

  // Told when the piggy bank was opened or closed, or when its number of tickets has changed.
  static inline Event<> changed;

  static int CurrentPiggyBankTicket();
  static int MaxPiggyBankTicket();
  // When a spectator gives tickets away, the percentage of them that is added to the piggy bank.
  static int DonateTicketPercent();

  // The tickets that a reward would add to the piggy bank now. 0 if the piggy bank is closed or full.
  static int CalculatePiggyTicket(int mapReward, int piggyTicketPercent);
  // Adds tickets to the piggy bank. Whatever doesn't fit is lost.
  static void AddTicketToBank(int mapReward, int piggyTicketPercent);

  static inline bool CanAddPiggyBankTicket = false;  // whether the piggy bank is open
  static void EnablePiggyBank();
  static void DisablePiggyBank();

  // Whether the piggy bank may be open: a period is running, and the player has bought nothing in it yet. The piggy
  // bank is empty at the beginning of each period.
  static bool CanUsePiggyBank();
  static inline DateTime StartTime;
  static inline DateTime EndTime;

  // Empties and closes the piggy bank. Must be called when the player gets the step that they have bought.
  static void BuyDone();

 private:
  static void SetCurrentPiggyBankTicket(int count);
};

}  // namespace veloria
