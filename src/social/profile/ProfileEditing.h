#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class InputField;
class Toggle;
class Translation;

// What players can change in their own profile: their name, the text about themselves, and who can see what.
class ProfileEditing : public Component, public ProfileSection {
 public:
  // The price in tickets of the first change of a text, the second and so on; the last price applies to all later
  // changes.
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
  // Returns the reason why a name isn't allowed, or nothing when it is.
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
