#pragma once

#include "social/profile/GraphHelper.h"
#include "social/profile/Profile.h"

namespace veloria {

// Shows how many games a player has played, won and lost, in total and on each map, in online or in offline games.
class ProfileChart : public Component, public ProfileSection {
 public:
  bool isOnline = true;
  Ref<Text> totalGames;
  Ref<Text> totalWins;
  Ref<Text> totalLoses;
  Ref<GraphHelper> graph;  // the chart that shows the games on each map; null if the page has none
  Ref<Object> noContent;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

}  // namespace veloria
