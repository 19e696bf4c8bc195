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
  Ref<Text> win;                       // the share of games that the player has won, in percent
  Ref<InputField> nameInputField;      // used while the player edits their name
  std::vector<Ref<BasePlayer>> seats;  // all places in the menu that show the player's picture
  std::vector<Ref<Box>> avatarShines;
  // the sparks around the player's picture, which only the menu has; see BasePlayer::SparksOf
  std::vector<Ref<Object>> avatarSparks;
  std::vector<Color> shineColor;  // one colour for each of the four groups of levels

  // Updates the whole profile. A player without a name gets a name as a guest.
  void SetProfileData();
  void SetWinGamePercentage();
  // Shows the player's picture with the border that they wear.
  void ShowAvatar();
  // Updates the border after a change of the level.
  void SetAvatarBorder(int level);
  void SetBorderColor(int level);
  // Called when the player types their name. Removes the last letter if it isn't a Latin one.
  void CheckNameValidation(const std::string& value);

  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
