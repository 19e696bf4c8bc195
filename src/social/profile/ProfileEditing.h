#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class InputField;
class Toggle;
class Translation;

// Lets players edit their own profile: their name, the text about themselves, and whether others see their friends.
class ProfileEditing : public Component, public ProfileSection {
 public:
  // What it costs in tickets to change the name or the text about oneself: the first number is for the first change,
  // and so on. All further changes cost as much as the last number.
  static inline std::vector<int> changeNameCosts;
  static inline std::vector<int> changeBioCosts;

  Ref<Object> editNamePanel;
  Ref<InputField> editNameInputField;
  Ref<Translation> changeNameCostTxt;
  Ref<Object> editBioPanel;
  Ref<InputField> editBioInputField;
  Ref<Translation> changeBioCostTxt;
  Ref<Toggle> visibilityFriendsToggle;

  // Reads the prices for changing the profile from the configuration.
  static void GetChangeNameAndBioCostData();
  static int NameCost();
  static int BioCost();
  // Checks a new name for the player. Returns the reason why it isn't allowed, or nothing if it is.
  static std::optional<Words> CheckName(const std::string& name);

  void OnClickOpenEditNamePanel();
  void OnClickCloseEditNamePanel();
  void OnClickSetName();
  void OnClickOpenEditBioPanel();
  void OnClickSetBio();
  void OnClickVisibilityFriendsToggle(bool isOn);

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  void SetName();
  void SetBio(const std::string& bio);
  void ShowCosts();

  std::string bio_;
};

}  // namespace veloria
