#pragma once

#include "social/profile/Profile.h"

namespace veloria {

class Image;
class ProfileSouvenirs;

// On the player's own page until there is a game online, an achievement or an honour: one box in place of their empty
// ones.
class ProfileNewcomer : public Component, public ProfileSection {
 public:
  Ref<Object> noGames;             // the chart's word for that
  std::vector<Ref<Object>> later;  // the sections whose place it takes
  Ref<ProfileSouvenirs> souvenirs;
  Ref<Object> three;  // niches, one of them for souvenirs
  Ref<Object> two;
  Ref<Image> eye;

  void Fill(const Profile& profile) override;
  void ToggleSouvenirs();
  static void Describe(Type& type);
};

// A section of the player's own page that is low while it holds nothing: its title, and beside it the line that says
// so.
class ProfileFold : public Component, public ProfileSection {
 public:
  Ref<Object> nothing;  // title and line
  std::vector<Ref<Object>> content;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  float high_ = 0;
};

}  // namespace veloria
