#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Json;

// An avatar of which there is only one goes to the player who bids the most tickets for it. What a player has promised
// is blocked, and free again as soon as somebody bids more.
class UniqueAvatarManager : public Component {
 public:
  static inline Ref<UniqueAvatarManager> instance;
  // The auction, its bids or the player's own next bid.
  static inline Event<> changed;

  struct AuctionData {
    std::string client_id;
    std::string client_name;
    int bid = 0;
  };
  struct Auction {
    int avatar = -1;
    int last_bid = 0;
    int base_bid = 0;
    std::vector<AuctionData> bids;  // the newest first

    // Throws Error for anything that isn't an auction.
    static Auction Read(const Json& json);
    std::string end;  // in the services' own writing
    std::string server_time;
  };

  Auction auction;
  bool isRunning = false;
  int bid = 0;      // what the player is about to offer
  int endTime = 0;  // seconds left

  void Init();
  // Asks for the present auction. `onEnd` follows also where no answer comes.
  void SetData(std::function<void()> onEnd = {});
  void SubmitYourBid();
  // A bid was accepted: for a second no other is made, since a second tap would only bid against oneself.
  void Rest();
  void IncreaseBid();
  void DecreaseBid();
  // "05:41:09", with the whole days before it: "1:05:41:09".
  static std::string TimerText(int seconds);

  void Awake() override { instance = this; }
  static void Describe(Type& type);

 private:
  void Take(const std::string& answer);
  void BlockOwnBid() const;
  void SetTimer();
  Routine CountDown();

  double endsAt_ = 0;  // by the real time since the start
  RoutineHandle counting_;
  RoutineHandle resting_;
};

}  // namespace veloria
