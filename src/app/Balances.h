#pragma once

namespace veloria {

// What the player owns, as it is stored. The rules for gaining and paying lie above this.
class Balances {
 public:
  int Coin() const;
  void SetCoin(int value);
  int Ticket() const;
  void SetTicket(int value);
  int TicketDonate() const;
  void SetTicketDonate(int value);
  int TicketBlock() const;  // held by a running bid
  void SetTicketBlock(int value);
  int Lucky() const;
  void SetLucky(int value);
  int Level() const;
  void SetLevel(int value);

  // The balance before the last gain, from which the menu counts up.
  int coinTemp = 0;
  int ticketTemp = 0;
};

}  // namespace veloria
