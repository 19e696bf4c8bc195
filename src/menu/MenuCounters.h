#pragma once

#include <functional>
#include <vector>

#include "economy/Economy.h"
#include "engine/Component.h"

namespace veloria {

class Text;

// Shows in the main menu what the player owns, and tells them if they can't pay something.
class MenuCounters : public Component {
 public:
  static inline Ref<MenuCounters> instance;

  Ref<Text> coin;
  Ref<Text> ticket;
  std::vector<Ref<Text>> lucky;
  std::vector<Ref<Text>> level;
  Ref<Text> ticketDonate;
  Ref<Object> ticketDonateObj;
  Ref<Text> ticketBlocked;
  Ref<Object> ticketBlockedObj;
  // Marks beside the numbers of coins and tickets, shown when the player can't own any more of them.
  Ref<Object> maxCoin;
  Ref<Object> maxTicket;
  Ref<Object> maxDonateTicket;
  // When the player wins coins or tickets, some copies of these pictures fly to the counter. The targets are the places
  // where they arrive.
  Ref<Object> coin3D;
  Ref<Object> ticket3D;
  Ref<Object> coin3DParent;
  Ref<Object> targetCoin;
  Ref<Object> targetTicket;
  // Windows that tell the player that they can't pay, and lead to the shop.
  Ref<Object> notEnoughMoney;
  Ref<Object> notEnoughTickets;

  // Updates the numbers of coins, tickets and so on that the menu shows.
  void ShowAll();
  void ShowCoin();
  void SetTicket();
  void SetLevel();
  void SetLucky();
  void SetTicketDonate();
  void SetTicketBlock();
  void CheckMaxResources();
  // Lets `count` copies of `pattern`, a coin or a ticket, fly to the counter `target`, one after another. If another
  // page covers the menu, they wait until the menu is visible.
  Routine Obj3D(Ref<Object> pattern, Ref<Object> target, int count, std::function<void()> onDone);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowChange(Economy::Currency currency);
  void ShowGain(const Economy::Gain& gain);
  void ShowRefusal(const Economy::Refusal& refusal);
  // Lets the number on a counter rise in steps of ten until it shows the balance. If the player has won a lot, it rises
  // only `mostSteps` times and then shows the balance at once.
  Routine CountUp(Ref<Text> label, int* shown, int (*balance)(), bool isLarge, int mostSteps, float delay,
                  std::function<void()> onDone);

  // Whether the menu is visible, so that the player would see coins that fly to a counter.
  bool CoinsAreSeen() const;
  Routine SeenFor(float seconds);

  std::vector<Ref<Object>> awaited_;  // the counters to which coins or tickets will fly as soon as the menu is visible
  double rang_ = 0;                   // when the sound for won coins was last played
  int shownCoin_ = 0;
  int shownTicket_ = 0;
};

}  // namespace veloria
