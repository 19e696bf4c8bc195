#pragma once

#include "social/profile/Profile.h"

namespace veloria {

class Image;
class ProfileSouvenirs;

// One box on the player's own page that stands in place of several empty ones, until the player has an online game, an
// achievement or an honour.
class ProfileNewcomer : public Component, public ProfileSection {
 public:
  Ref<Object> noGames;             // the words of the chart when there are no games
  std::vector<Ref<Object>> later;  // the sections whose place the box takes
  Ref<ProfileSouvenirs> souvenirs;
  Ref<Object> three;  // the form of the box with three pictures, one of them for souvenirs
  Ref<Object> two;
  Ref<Image> eye;

  void Fill(const Profile& profile) override;
  void ToggleSouvenirs();
  static void Describe(Type& type);
};

// A section of the player's own page that is low while it is empty: then it shows its title, and beside it a line that
// says so.
class ProfileFold : public Component, public ProfileSection {
 public:
  Ref<Object> nothing;  // the low form of the section: its title and the line that says that it is empty
  std::vector<Ref<Object>> content;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  float high_ = 0;
};

}  // namespace veloria
