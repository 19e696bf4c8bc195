#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/Style.h"

namespace veloria {

class BasePlayer;
class Box;
class InputField;
class Text;

// The player's own profile, with their name, id and results.
class ProfilePanel : public Component {
 public:
  static inline Ref<ProfilePanel> instance;

  std::vector<Ref<Text>> myName;
  std::vector<Ref<Text>> clientId;
  Ref<Text> hKot;
  Ref<Text> onlineWinCount;
  Ref<Text> offlineWinCount;
  Ref<Text> playCount;
  Ref<Text> challengeWin;
  Ref<Text> win;  // the share of games that the player has won, in percent
  Ref<InputField> nameInputField;
  std::vector<Ref<BasePlayer>> seats;  // all places in the menu where the player's picture is shown
  std::vector<Ref<Box>> avatarShines;
  // The sparks around the player's picture in the menu. Pictures in other places have none; see BasePlayer::SparksOf.
  std::vector<Ref<Object>> avatarSparks;
  // The colours of the glow around the player's picture, one for each of four groups of levels.
  std::vector<Color> shineColor;

  // Updates the whole profile. A player without a name gets a name as a guest.
  void SetProfileData();
  void SetWinGamePercentage();
  // Shows the player's picture with the border that they wear.
  void ShowAvatar();
  // Changes the border of the player's picture after the player has reached a new level.
  void SetAvatarBorder(int level);
  void SetBorderColor(int level);
  // Called after each letter that the player types into the field for their name. Removes the letter if it isn't a
  // Latin one.
  void CheckNameValidation(const std::string& value);

  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
