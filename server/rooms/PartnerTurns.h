#pragma once

#include <map>
#include <string>
#include <vector>

namespace veloria::server {

// Where three people play two against two, somebody else is the fourth: a resident, or a nameless computer player. The
// people take turns as the partner of the fourth, from one game to the next.
class PartnerTurns {
 public:
  // Who of these people should be the fourth player's partner now: whoever was so longest ago. Of those who have never
  // been, it is the one who stands last.
  std::string Next(const std::vector<std::string>& people) const;
  // Notes that this player is the fourth player's partner now.
  void Note(const std::string& player);

 private:
  std::map<std::string, int> last_;  // when each player had their last turn: all turns are counted
  int count_ = 0;
};

}  // namespace veloria::server
