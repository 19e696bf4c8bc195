#pragma once

#include "social/profile/Profile.h"

namespace veloria {

class Image;
class ProfileSouvenirs;

// A box in the profile of a new player, which is shown instead of several empty parts of the page. It disappears after
// the player's first online game, achievement or honour cup.
class ProfileNewcomer : public Component, public ProfileSection {
 public:
  // The text that the player hasn't played any games. The box for new players is only shown while this text is.
  Ref<Object> noGames;
  // The parts of a new player's profile that are still empty; a single box is shown instead of them.
  std::vector<Ref<Object>> later;
  Ref<ProfileSouvenirs> souvenirs;
  // Two layouts of the box for new players: `two` is shown if the player already has souvenirs, and `three` if they
  // have none.
  Ref<Object> three;
  Ref<Object> two;
  Ref<Image> eye;

  void Fill(const Profile& profile) override;
  void ToggleSouvenirs();
  static void Describe(Type& type);
};

// A part of the player's own profile that takes less room while it is empty. Then it only shows its title, and a text
// that there is nothing yet.
class ProfileFold : public Component, public ProfileSection {
 public:
  Ref<Object> nothing;  // the text that there is nothing yet, shown while this part of the profile is empty
  std::vector<Ref<Object>> content;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  float high_ = 0;
};

}  // namespace veloria
