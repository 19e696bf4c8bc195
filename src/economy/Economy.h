#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>

#include "base/Words.h"
#include "economy/Balances.h"
#include "engine/ui/Event.h"

namespace veloria {

// The only way to gain and to pay: it keeps to the caps and notes where the change came from, which the next upload
// tells the server. It knows no screen; those that show balances listen.
//
//   if (!Economy::CheckCanPayCoinPrice(price, true)) return;
//   Economy::DecreaseCoin(price, "Shop");
class Economy : public Balances {
 public:
  using Done = std::function<void()>;
  enum class Currency { Coin, Ticket, DonateTicket, Lucky };
  // What a VIP holder gets of a grant.
  enum class Vip { NoBonus, WithBonus, BonusOnly };
  enum class Grant {
    Counted,    // added, and counted up in the menu; `onDone` is called after that
    Silent,     // added, nothing more
    CountedUp,  // was added silently before and is counted up now
  };

  // --- What listeners hear ---
  // A balance is what it is from now on.
  static inline Event<Currency> changed;
  // It has grown, and whoever shows it counts up to it and then calls `onDone`.
  struct Gain {
    Currency currency;
    int value;
    Done onDone;
  };
  static inline Event<const Gain&> gained;
  // Games were won, lost or taken back.
  static inline Event<> gamesCounted;
  // Something can't be had or paid, in words for the player; perhaps the way to the shop is wanted too, which may say
  // enough by itself.
  struct Refusal {
    Currency currency;
    Words words;
    bool opensStore = false;
  };
  static inline Event<const Refusal&> refused;

  static void IncreaseCoin(int value, std::string_view resource, Vip vip = Vip::NoBonus, Grant grant = Grant::Counted,
                           Done onDone = {});
  static void DecreaseCoin(int value, std::string_view sink);

  // More tickets than one grant may hold are refused; `onDone` is not called then.
  static void IncreaseTicket(float value, std::string_view resource, Grant grant = Grant::Counted, Done onDone = {});
  static void DecreaseTicket(int value, std::string_view sink);
  // What he paid for something that came to nothing. It is there at once, and no coins fly.
  static void ReturnTickets(int value, std::string_view sink);
  static void SetTicketBlock(int value);
  static void IncreaseTicketDonate(int value, std::string_view source);
  static void DecreaseDonateTicket(int value, std::string_view sink);
  static void IncreaseLucky(int value);
  static void DecreaseLucky();

  // Leaderboard cups with the VIP bonus. They count from the level on that opens the leaderboard.
  static void IncreaseCup(int value);
  static bool CountsCups();
  static void SaveScoreOnline(int value);

  // Count a game, by its map. It counts as lost when it begins, which a win or a draw takes back.
  static void IncreaseGameModeOnlineLose(const std::string& mode);
  static void IncreaseGameModeOfflineLose(const std::string& mode);
  static void CountWin();
  static void TakeBackLose(const std::string& mode, bool isOnline);

  // The tickets that no open trade holds. Those of a bid are among them: whoever raises it pays with them, too.
  static int TicketsAtHand();
  // Without those of a bid: what can be spent on anything else.
  static int FreeTickets() { return std::max(TicketsAtHand() - TicketBlock(), 0); }

  // Why he can't pay in tickets: `few`, unless a bid holds some of his.
  static Words WhyFewTickets(const Words& few);

  // Whether the player can pay. If not, he is told, and if wanted the shop is opened.
  static bool CheckCanPayCoinPrice(int price, bool openStore);
  static bool CheckCanPayTicketPrice(int price, bool openStore);  // with free tickets
  static bool CheckCanPayDonateTicketPrice(int price);
  // The same for what is paid on the spot, such as a purchase or the entry to a game: the way to the shop says enough.
  static bool CheckCanPay(int price, bool isInCoins);
  // Tells him nothing.
  static bool CanPay(int price, bool isInCoins);

 private:
  static int WithVipBonus(int value, Vip vip);
  static void TellGain(Currency currency, int value, Done onDone);
};

}  // namespace veloria
