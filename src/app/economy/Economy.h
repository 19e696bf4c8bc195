#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "app/economy/Balances.h"

namespace veloria {

// The only way to gain and to pay, as part of GameManager: it keeps to the caps, shows the new balance and notes where
// the change came from, which the next upload tells the server.
//
//   if (!game.CheckCanPayCoinPrice(price, true)) return;
//   game.DecreaseCoin(price, "Shop");
class Economy : public Balances {
 public:
  using Done = std::function<void()>;
  // What a VIP holder gets of a grant.
  enum class Vip { NoBonus, WithBonus, BonusOnly };
  enum class Grant {
    Counted,    // added, and counted up in the menu; `onDone` is called after that
    Silent,     // added, nothing more
    CountedUp,  // was added silently before and is counted up now
  };

  void IncreaseCoin(int value, std::string_view resource, Vip vip = Vip::NoBonus, Grant grant = Grant::Counted,
                    Done onDone = {});
  void DecreaseCoin(int value, std::string_view sink);

  // More tickets than one grant may hold are refused with a toast; `onDone` is not called then.
  void IncreaseTicket(float value, std::string_view resource, Grant grant = Grant::Counted, Done onDone = {});
  void DecreaseTicket(int value, std::string_view sink);
  void IncreaseTicketDoante(int value, std::string_view source);
  void DecreaseDonateTicket(int value, std::string_view sink);

  // Leaderboard cups with the VIP bonus. They count from the level on that opens the leaderboard.
  void IncreaseCup(int value);
  bool CountsCups() const;
  void SaveScoreOnlie(int value);

  // Count a lost game by its map.
  void IncreaseGameModeOnlineLose(const std::string& mode);
  void IncreaseGameModeOfflineLose(const std::string& mode);

  // Whether the player can pay. If not, a toast says so, and on demand the popup that leads to the shop opens.
  bool CheckCanPayCoinPrice(int price, bool openStore) const;
  bool CheckCanPayTicketPrice(int price, bool openStore) const;  // tickets held by a bid don't count
  bool CheckCanPayDonateTicketPrice(int price) const;

  // The balance before the last gain, from which the menu counts up.
  int coinTemp = 0;
  int ticketTemp = 0;

 private:
  int WithVipBonus(int value, Vip vip) const;
  bool AddTickets(float value, std::string_view resource);
};

}  // namespace veloria
