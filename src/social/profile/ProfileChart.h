#pragma once

#include "social/profile/GraphHelper.h"
#include "social/profile/Profile.h"

namespace veloria {

// Shows how many games a player has played, won and lost, in total and on each game map. The games are either the
// online or the offline ones.
class ProfileChart : public Component, public ProfileSection {
 public:
  bool isOnline = true;
  Ref<Text> totalGames;
  Ref<Text> totalWins;
  Ref<Text> totalLoses;
  Ref<GraphHelper> graph;  // the chart with the player's games on each game map; null if the page has none
  Ref<Object> noContent;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

}  // namespace veloria
