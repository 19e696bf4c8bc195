#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Json;

// The auction of an avatar that exists only once. The player who bids the most tickets gets it. The tickets of the
// highest bid are blocked until somebody bids more.
class UniqueAvatarManager : public Component {
 public:
  static inline Ref<UniqueAvatarManager> instance;
  // Raised when the auction, its bids or the player's own next bid have changed.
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
    std::vector<AuctionData> bids;  // all bids in the auction, the newest one first

    // Reads an auction from the server's JSON answer. Throws Error if that is impossible.
    static Auction Read(const Json& json);
    std::string end;  // when the auction ends, as a date in the text format that the server uses
    std::string server_time;
  };

  Auction auction;
  bool isRunning = false;
  int bid = 0;      // how many tickets the player would pay with their next bid
  int endTime = 0;  // the seconds until the auction ends

  void Init();
  // Asks the server for the auction that is running now. `onEnd` is called even if no answer comes.
  void SetData(std::function<void()> onEnd = {});
  void SubmitYourBid();
  // Refuses further bids for a second after the player's last bid was accepted, because a second tap would make them
  // outbid themselves.
  void PauseBids();
  void IncreaseBid();
  void DecreaseBid();
  // Writes the time until the auction's end as "05:41:09" (hours, minutes, seconds), or as "1:05:41:09" if it is more
  // than a day.
  static std::string TimerText(int seconds);

  static void Describe(Type& type);

 private:
  void Read(const std::string& answer);
  void BlockOwnBid() const;
  void SetTimer();
  Routine CountDown();

  double endsAt_ = 0;  // when the auction ends, in seconds since the program was started
  RoutineHandle counting_;
  RoutineHandle pause_;
};

}  // namespace veloria
