#pragma once

#include <string>
#include <vector>

#include "base/DateTime.h"
#include "base/Words.h"
#include "engine/ui/Event.h"

namespace veloria {

// The piggy bank collects a part of the tickets that the player wins or gives away. At certain amounts, called steps,
// the player can buy the collected tickets. That empties the piggy bank, and closes it until the next period. Screens
// that show the piggy bank listen to `changed`.
class PiggyBankManager {
 public:
  struct PiggyStepInfo {
    std::string id;  // the id of this step of the piggy bank, and of the pack that sells it in the shop
    // The tickets that the piggy bank must hold for this step, and that the player gets by buying it.
    int targetTicket = 0;
    int discountPercent = 0;
    Words description;
    int price = 0;
    int realPrice = 0;
    bool isTicketPrice = false;

    // Whether the player has collected enough tickets to buy this step. A step without a price is never for sale.
    bool IsReached(int tickets) const { return price > 0 && tickets >= targetTicket; }
  };
  // The amounts at which the piggy bank can be bought, the lowest one first.
  static inline std::vector<PiggyStepInfo> stepInfos;

  // Raised when the piggy bank begins or stops collecting tickets, or when its number of tickets has changed.
  static inline Event<> changed;

  static int CurrentPiggyBankTicket();
  static int MaxPiggyBankTicket();
  // When a spectator gives tickets away, the percentage of them that is added to the piggy bank.
  static int DonateTicketPercent();

  // How many tickets a reward would add to the piggy bank now. 0 if the piggy bank is full, or collects no tickets now.
  static int CalculatePiggyTicket(int mapReward, int piggyTicketPercent);
  // Adds tickets to the piggy bank. Whatever doesn't fit is lost.
  static void AddTicketToBank(int mapReward, int piggyTicketPercent);

  static inline bool CanAddPiggyBankTicket = false;  // whether the piggy bank collects tickets now
  static void EnablePiggyBank();
  static void DisablePiggyBank();

  // Whether the piggy bank may collect tickets now: a period is running, its tickets are for sale, and the player
  // hasn't bought any in this period yet. Empties the piggy bank if a new period has begun.
  static bool CanUsePiggyBank();
  static inline DateTime StartTime;
  static inline DateTime EndTime;

  // Empties the piggy bank, which then collects no tickets until the next period. Must be called when the player gets
  // the tickets that they have bought from it.
  static void BuyDone();

 private:
  static void SetCurrentPiggyBankTicket(int count);
};

}  // namespace veloria
