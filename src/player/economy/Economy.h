#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>

#include "base/Words.h"
#include "engine/ui/Event.h"
#include "player/economy/Balances.h"

namespace veloria {

// Changes the player's coins, tickets and other balances. Every gain and payment must go through this class, because it
// observes the limits, and notes the reason of each change for the server. Screens that show a balance listen to its
// events.
//
//   if (!Economy::CheckCanPayCoinPrice(price, true)) return;
//   Economy::DecreaseCoin(price, "Shop");
class Economy : public Balances {
 public:
  using Done = std::function<void()>;
  enum class Currency { Coin, Ticket, DonateTicket, Lucky };
  // Whether the player gets only the gain itself, the gain with the bonus for VIP members, or only this bonus.
  enum class Vip { NoBonus, WithBonus, BonusOnly };
  enum class Grant {
    Counted,    // adds the coins or tickets to the player's balance, animates it in the menu, and then calls `onDone`
    Silent,     // adds the coins or tickets to the player's balance without an animation
    CountedUp,  // only animates coins or tickets that were added to the player's balance before
  };

  // --- The events ---
  // Raised when a balance, such as the player's coins, has changed.
  static inline Event<Currency> changed;
  // A gain of coins, tickets or lucky cards. The screen that shows the balance animates it, and then calls `onDone`.
  struct Gain {
    Currency currency;
    int value;
    // By how much the balance has just risen: with the VIP bonus, but without what exceeds the limit; 0 for coins and
    // tickets that were added to it before.
    int added;
    Done onDone;
  };
  static inline Event<const Gain&> gained;
  // Raised when a game was counted as won or lost, or when such a count was taken back.
  static inline Event<> gamesCounted;
  // A message that tells the player why they can't get or pay something. If `opensStore` is set, the shop is offered,
  // too.
  struct Refusal {
    Currency currency;
    Words words;
    bool opensStore = false;
  };
  static inline Event<const Refusal&> refused;

  static void IncreaseCoin(int value, std::string_view resource, Vip vip = Vip::NoBonus, Grant grant = Grant::Counted,
                           Done onDone = {});
  static void DecreaseCoin(int value, std::string_view sink);

  // Gives the player tickets. If these are more than a player may get at once, nothing is given, and `onDone` isn't
  // called.
  static void IncreaseTicket(float value, std::string_view resource, Grant grant = Grant::Counted, Done onDone = {});
  static void DecreaseTicket(int value, std::string_view sink);
  // Returns tickets that the player has paid for something that didn't happen. The balance changes at once, without an
  // animation.
  static void ReturnTickets(int value, std::string_view sink);
  // Returns the price to a player who didn't get what they paid for.
  static void GiveBack(int coins, int tickets, int donateTickets = 0);
  static void SetTicketBlock(int value);
  static void IncreaseDonateTicket(int value, std::string_view source);
  static void DecreaseDonateTicket(int value, std::string_view sink);
  static void IncreaseLucky(int value);
  static void DecreaseLucky();

  // Adds cups for the leaderboard, with the VIP bonus. Cups count only from the level on which the leaderboard opens.
  static void IncreaseCup(int value);
  static bool CountsCups();
  static void SaveScoreOnline(int value);

  // These functions count how many games the player has won and lost on each game map. A game counts as lost when it
  // begins, and a win or a draw takes that back.
  static void IncreaseGameModeOnlineLose(const std::string& mode);
  static void IncreaseGameModeOfflineLose(const std::string& mode);
  static void CountWin();
  static void TakeBackLose(const std::string& mode, bool isOnline);

  // The player's tickets without those that are reserved for requests which the server hasn't answered yet. Tickets of
  // the player's bid in an auction are included, because a higher bid may use them.
  static int TicketsAtHand();
  // The tickets that the player can spend on anything, without those that their bid in an auction holds.
  static int FreeTickets() { return std::max(TicketsAtHand() - TicketBlock(), 0); }

  // The message for a player who can't pay in tickets. Usually this is `few`, but if a bid in an auction holds some of
  // the tickets, the message says so.
  static Words WhyFewTickets(const Words& few);

  // Whether the player can pay a price. If not, they are told, and with `openStore` the shop is offered.
  static bool CheckCanPayCoinPrice(int price, bool openStore);
  // Whether the player can pay a price in tickets. Tickets that a bid in an auction holds can't be used.
  static bool CheckCanPayTicketPrice(int price, bool openStore);
  static bool CheckCanPayDonateTicketPrice(int price);
  // Whether the player can pay a price at once, such as that of a purchase or the fee of a game. If not, the shop
  // opens, or they are told why.
  static bool CheckCanPay(int price, bool isInCoins);
  // Whether the player can pay a price. Shows no message if they can't.
  static bool CanPay(int price, bool isInCoins);

 private:
  static int WithVipBonus(int value, Vip vip);
  static void TellGain(const Gain& gain);
};

}  // namespace veloria
