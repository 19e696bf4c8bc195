#pragma once

#include "social/profile/Profile.h"

namespace veloria {

class Image;
class ProfileSouvenirs;

// A box in a new player's own profile that replaces several empty sections, until the player has an online game, an
// achievement or an honour cup.
class ProfileNewcomer : public Component, public ProfileSection {
 public:
  Ref<Object> noGames;             // the chart's message that there are no games yet
  std::vector<Ref<Object>> later;  // the empty sections that the box replaces
  Ref<ProfileSouvenirs> souvenirs;
  Ref<Object> three;  // the version of the box with three pictures, one of them for souvenirs
  Ref<Object> two;
  Ref<Image> eye;

  void Fill(const Profile& profile) override;
  void ToggleSouvenirs();
  static void Describe(Type& type);
};

// A section of the player's own profile that is less high while it is empty: it then shows only its title and a short
// text that says so.
class ProfileFold : public Component, public ProfileSection {
 public:
  Ref<Object> nothing;  // the version of the section that is shown while it is empty
  std::vector<Ref<Object>> content;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  float high_ = 0;
};

}  // namespace veloria
