#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Json;

// The auction of an avatar that exists only once: the player who bids the most tickets gets it. What a player has bid
// is blocked, and free again as soon as somebody bids more.
class UniqueAvatarManager : public Component {
 public:
  static inline Ref<UniqueAvatarManager> instance;
  // Told when the auction, its bids or the player's own next bid have changed.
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

    // Reads the services' record of an auction. Throws Error when the value is no such record.
    static Auction Read(const Json& json);
    std::string end;  // in the form in which the services write it
    std::string server_time;
  };

  Auction auction;
  bool isRunning = false;
  int bid = 0;      // the player's next bid
  int endTime = 0;  // how many seconds are left

  void Init();
  // Asks for the present auction. `onEnd` is called without an answer, too.
  void SetData(std::function<void()> onEnd = {});
  void SubmitYourBid();
  // Refuses further bids for a second after one was accepted, because with a second tap the player would outbid
  // themselves.
  void Rest();
  void IncreaseBid();
  void DecreaseBid();
  // Writes the remaining time as "05:41:09", with whole days in front: "1:05:41:09".
  static std::string TimerText(int seconds);

  void Awake() override { instance = this; }
  static void Describe(Type& type);

 private:
  void Take(const std::string& answer);
  void BlockOwnBid() const;
  void SetTimer();
  Routine CountDown();

  double endsAt_ = 0;  // in real seconds since the start
  RoutineHandle counting_;
  RoutineHandle resting_;
};

}  // namespace veloria
