#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Component.h"
#include "player/economy/Economy.h"

namespace veloria {

class PageCounters;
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
  Ref<Object> targetLucky;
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
  // Lets `count` copies of `pattern`, such as a coin, fly to a place in the menu, one after another. They wait until
  // the player sees where they land. `gift` is the number of the gift out of whose window they come, if there is one.
  Routine Obj3D(Ref<Object> pattern, Ref<Object> target, int count, int gift = 0);
  // Where something lands now that flies to a place in the menu: there, or, if another page covers the menu, at the
  // same counter of that page (`PageCounters`). Null if the player sees neither, or if that page is the window of a
  // gift with another number.
  Ref<Object> Landing(const Ref<Object>& target, int gift) const;

  // Whether the player is in the menu, or in a window above it, and something that they have got is still on its way to
  // the counters there.
  bool AreFilling() const;

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowChange(Economy::Currency currency);
  void ShowGain(const Economy::Gain& gain);
  void ShowRefusal(const Economy::Refusal& refusal);

  // What the counters show of the player's coins, tickets or lucky cards.
  struct Shown {
    int (*balance)();
    int number = 0;  // what stands on the counters
    int coming = 0;  // the part of the balance that isn't counted yet, because the player will first see how it comes
    double flewAt = -1;  // when coins or tickets last began to fly
    // If the player has also spent coins of a gift that isn't counted yet, the counter shows all that is left.
    int Goal() const { return balance() < coming ? balance() : balance() - coming; }
  };
  // How coins, tickets or lucky cards come: as pictures that fly to their counter, whose number then rises by `step`,
  // again and again. If the player has won more than `large`, it rises only `mostSteps` times and then shows the
  // balance at once.
  struct Way {
    Shown& shown;
    Ref<Text> label;
    Ref<Object> pattern;
    Ref<Object> target;
    int pictures = 5;
    float flight = 1.5f;  // how many seconds it takes until the number begins to rise
    int step = 10;
    int large = 50;
    int mostSteps = 4;
  };
  Way WayOf(Economy::Currency currency);
  Routine Receive(Way way, Economy::Gain gain);
  // Lets some seconds pass in which the player sees where things land that fly to `target`. `onAway` is called if the
  // player looks at something else meanwhile.
  Routine SeenFor(Ref<Object> target, int gift, float seconds, std::function<void()> onAway = {});
  // The counters of the page that the player sees; null if it has none, as the menu itself.
  static PageCounters* PageInSight();
  // The number of the gift whose window the player sees, or 0.
  static int GiftInSight();

  std::vector<Ref<Object>> awaited_;  // the places to which something will fly as soon as the player sees them
  double rang_ = 0;                   // when the sound for won coins was last played
  // Each routine that brings something to a counter keeps a copy of this pointer.
  const std::shared_ptr<void> filling_ = std::make_shared<bool>();
  Shown coins_{&Economy::Coin};
  Shown tickets_{&Economy::Ticket};
  Shown donateTickets_{&Economy::TicketDonate};
  Shown luckyCards_{&Economy::Lucky};
};

}  // namespace veloria
