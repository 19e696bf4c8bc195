#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Image;
class InputField;
class Text;

// The player's own profile: name, number and results.
class ProfilePanel {
 public:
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

  // Fills everything in, on demand also the name at the table. A player without a name becomes a guest.
  void SetProfileData(bool canSetName);
  void SetWinGamePercentage();
  void ShowAvatar();
  void SetAvatarBorder(const Picture& border);
  // Takes the last letter back when it is not a Latin one.
  void CheckNameValidation(const std::string& value);

  static void Describe(Type& type);
};

}  // namespace veloria
