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
  // Signs beside the player's coins and tickets, shown when the balance has reached its limit.
  Ref<Object> maxCoin;
  Ref<Object> maxTicket;
  Ref<Object> maxDonateTicket;
  // The coins and tickets that fly to a growing counter, and the places where they arrive.
  Ref<Object> coin3D;
  Ref<Object> ticket3D;
  Ref<Object> coin3DParent;
  Ref<Object> targetCoin;
  Ref<Object> targetTicket;
  // Windows that tell the player that they can't pay, and lead to the shop.
  Ref<Object> notEnoughMoney;
  Ref<Object> notEnoughTickets;

  // Updates all balances in the menu.
  void ShowAll();
  void ShowCoin();
  void SetTicket();
  void SetLevel();
  void SetLucky();
  void SetTicketDonate();
  void SetTicketBlock();
  void CheckMaxResources();
  // Lets copies of `pattern` fly to the target, one after another, as soon as the menu is visible. Must be started as a
  // routine.
  Routine Obj3D(Ref<Object> pattern, Ref<Object> target, int count, std::function<void()> onDone);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowChange(Economy::Currency currency);
  void ShowGain(const Economy::Gain& gain);
  void ShowRefusal(const Economy::Refusal& refusal);
  // Counts a label up in steps of ten, but never beyond the balance. A large gain ends after `mostSteps`.
  Routine CountUp(Ref<Text> label, int* shown, int (*balance)(), bool isLarge, int mostSteps, float delay,
                  std::function<void()> onDone);

  // Whether the player would see flying coins. While another page covers the menu, the coins wait.
  bool CoinsAreSeen() const;
  Routine SeenFor(float seconds);

  std::vector<Ref<Object>> awaited_;  // the targets to which something will fly once the menu is visible
  double rang_ = 0;                   // when the player last won something
  int shownCoin_ = 0;
  int shownTicket_ = 0;
};

}  // namespace veloria
