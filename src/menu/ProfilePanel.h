#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Box;
class Image;
class InputField;
class Text;

// The player's own profile: name, number and results.
class ProfilePanel : public Component {
 public:
  static inline Ref<ProfilePanel> instance;

  std::vector<Ref<Text>> myName;
  Ref<Text> mainPlayerName;  // at the table
  std::vector<Ref<Text>> clientId;
  Ref<Object> ticketForChangeName;
  Ref<Text> hKot;
  Ref<Text> onlineWinCount;
  Ref<Text> offlineWinCount;
  Ref<Text> playCount;
  Ref<Text> challengeWin;
  Ref<Text> win;  // in percent
  Ref<InputField> nameInputField;
  // The player's picture and its border, wherever the menu shows them.
  std::vector<Ref<Image>> avatarImages;
  std::vector<Ref<Image>> avatarBorders;
  std::vector<Ref<Object>> kingBorders;  // in place of those for the season's king
  std::vector<Ref<Box>> avatarShines;
  std::vector<Color> shineColor;  // of the four bands of levels

  // Fills everything in, on demand also the name at the table. A player without a name becomes a guest.
  void SetProfileData(bool canSetName);
  void SetWinGamePercentage();
  void ShowAvatar();
  // The border that comes with a level.
  void SetAvatarBorder(const Picture& border, int level);
  void SetKingBoarder(bool changeToKing);
  void SetBorderColor(int level);
  // Takes the last letter back when it is not a Latin one.
  void CheckNameValidation(const std::string& value);

  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
