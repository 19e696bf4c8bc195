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

// The player's own profile: name, number and results.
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
  Ref<Text> win;                       // in percent
  Ref<InputField> nameInputField;      // while he edits his name
  std::vector<Ref<BasePlayer>> seats;  // the player's picture, wherever the menu shows it
  std::vector<Ref<Box>> avatarShines;
  std::vector<Ref<Object>> avatarSparks;  // in the menu, see BasePlayer::SparksOf
  std::vector<Color> shineColor;          // of the four bands of levels

  // Fills everything in. A player without a name becomes a guest.
  void SetProfileData();
  void SetWinGamePercentage();
  // His picture in the border that he wears.
  void ShowAvatar();
  // The border of his level may be another one now.
  void SetAvatarBorder(int level);
  void SetBorderColor(int level);
  // Takes the last letter back when it is not a Latin one.
  void CheckNameValidation(const std::string& value);

  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
