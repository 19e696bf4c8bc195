#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class GameManager;
class Text;

// What the player owns, as the main menu shows it.
class MenuCounters {
 public:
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
  Ref<Object> coinParticle;  // where they arrive

  // "1234567" becomes "1,234,567", "2.345" becomes "2.35"; what is no number stays.
  static std::string SetNut(const std::string& number);
  static std::string SetNut(int number);

  void ShowCoin();
  void SetTicket();
  void SetLevel();
  void SetLucky();
  void SetTicketDonate();
  void SetTicketBlock();
  void CkeckMaxResources();
  // Routines that let coins or tickets fly to their counter, which then counts up to the new balance.
  Routine SetCoin(int gain, std::function<void()> onDone);
  Routine SetTicket(int gain, std::function<void()> onDone);
  Routine Obj3D(Ref<Object> pattern, Ref<Object> target, int count, std::function<void()> onDone);

  static void Describe(Type& type);

 private:
  // What the two counters that count up have in common: from `temp`, the balance before the gain, in steps of ten.
  // Large gains end after `mostSteps`.
  static Routine CountUp(Ref<Text> label, int GameManager::*temp, std::function<int()> balance, bool isLarge,
                         int mostSteps, std::function<void()> onDone);
};

}  // namespace veloria
