#pragma once

#include <functional>
#include <vector>

#include "economy/Economy.h"
#include "engine/Component.h"

namespace veloria {

class Text;

// What the player owns, as the main menu shows it, and what it says when something can't be paid.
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
  // Shown on what can't grow any more.
  Ref<Object> maxCoin;
  Ref<Object> maxTicket;
  Ref<Object> maxDonateTicket;
  // What flies to a counter that grows, and where it arrives.
  Ref<Object> coin3D;
  Ref<Object> ticket3D;
  Ref<Object> coin3DParent;
  Ref<Object> targetCoin;
  Ref<Object> targetTicket;
  // They say that the player can't pay, and lead to the shop.
  Ref<Object> notEnoughMoney;
  Ref<Object> notEnoughTickets;

  // Fills everything in.
  void ShowAll();
  void ShowCoin();
  void SetTicket();
  void SetLevel();
  void SetLucky();
  void SetTicketDonate();
  void SetTicketBlock();
  void CheckMaxResources();
  // Copies fly to the target, one after the other, as soon as the menu is there to see them. Start it as a routine.
  Routine Obj3D(Ref<Object> pattern, Ref<Object> target, int count, std::function<void()> onDone);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowChange(Economy::Currency currency);
  void ShowGain(const Economy::Gain& gain);
  void ShowRefusal(const Economy::Refusal& refusal);
  // Counts a label up in steps of ten, never beyond the balance. Large gains end after `mostSteps`.
  Routine CountUp(Ref<Text> label, int* shown, int (*balance)(), bool isLarge, int mostSteps, float delay,
                  std::function<void()> onDone);

  // Nobody sees what flies while another page has the menu's place; it waits.
  bool CoinsAreSeen() const;
  Routine SeenFor(float seconds);

  std::vector<Ref<Object>> awaited_;  // where something will fly once the menu is shown
  double rang_ = 0;                   // when something was won
  int shownCoin_ = 0;
  int shownTicket_ = 0;
};

}  // namespace veloria
