#pragma once

#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/Clock.h"

namespace veloria::server {

class Keeper;

// How long the rest of a group may take after each friend who has come by a link.
constexpr std::chrono::seconds groupIsAwaited{60};

// The link that a player has sent to a friend or to a whole group, who may have no account yet.
struct SentLink {
  Clock::time_point until;   // until then it keeps all free seats
  Clock::time_point latest;  // not even friends who are on their way are awaited longer
  // For each friend who has opened the link, but whose game still loads: until when they are awaited.
  std::deque<Clock::time_point> loading = {};

  void AwaitUntil(Clock::time_point time) { until = std::max(until, std::min(time, latest)); }
  // Notes that somebody has opened this link, at a table with so many seats.
  void NoteLoading(std::size_t seats);
  // Called when somebody has come by this link, since the rest of their group may follow.
  void AwaitRest();
  void Keep(Keeper& keeper);
};

// The people in the room of a table that waits for players: since when each of them waits, whose connection is lost,
// who has sent a link, and who looks through their friends to invite some of them.
class PeopleHere {
 public:
  struct Absence {
    Clock::time_point since;
    std::optional<Clock::time_point> returnedAt;
    void Keep(Keeper& keeper);
  };

  bool Have(const std::string& player) const { return since_.contains(player); }
  // When each of them began to wait, or last invited somebody.
  const std::map<std::string, Clock::time_point>& Since() const { return since_; }
  void Wait(const std::string& player) { since_[player] = Clock::now(); }
  void StopWaiting(const std::string& player) { since_.erase(player); }
  void Leave(const std::string& player);

  // Players at the table whose connection is lost, or was until a moment ago.
  const std::map<std::string, Absence>& Lost() const { return lost_; }
  void Lose(const std::string& player);
  void Return(const std::string& player);
  // Finds those whose connection has been back for a moment. They no longer count as lost.
  std::vector<std::string> TakeReturned();

  // Notes that a player has sent a link, or no longer waits for those who haven't come by it.
  void SendLink(const std::string& host, bool isAwaited);
  SentLink* LinkOf(const std::string& host);
  // The links of those who wait for whoever gets them, or are away to send them.
  std::map<std::string, const SentLink*> OpenLinks() const;
  // Whether others still wait along with whoever has sent a link, however often one was sent.
  bool MayHoldOthers() const;

  // Notes that a player looks through their friends, or no longer does. The table waits for that once, for a while.
  void Choose(const std::string& player, bool isChoosing);
  bool AreChoosing() const { return !choosing_.empty() && Clock::now() < choiceEnds_; }
  void Keep(Keeper& keeper);

 private:
  std::map<std::string, Clock::time_point> since_;
  std::map<std::string, Absence> lost_;
  std::map<std::string, SentLink> links_;
  std::optional<Clock::time_point> firstLink_;  // when somebody has first sent one
  std::set<std::string> choosing_;
  std::optional<Clock::time_point> choiceEnds_;  // empty before somebody first chooses
};

}  // namespace veloria::server
