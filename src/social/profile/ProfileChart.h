#pragma once

#include "social/profile/GraphHelper.h"
#include "social/profile/Profile.h"

namespace veloria {

// How many games somebody played, won and lost, in all and on each map; online or against computer players.
class ProfileChart : public Component, public ProfileSection {
 public:
  bool isOnline = true;
  Ref<Text> totalGames;
  Ref<Text> totalWins;
  Ref<Text> totalLoses;
  Ref<GraphHelper> graph;  // may be missing
  Ref<Object> noContent;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

}  // namespace veloria
