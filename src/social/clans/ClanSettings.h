#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"
#include "player/clans/Clans.h"

namespace veloria {

class InputField;
class Text;
class Toggle;
class Translation;

// The settings of the player's own clan: its name and looks, who can join, and which of these settings its admins may
// change.
class ClanSettings : public Component {
 public:
  Ref<Object> noRights;  // the message for an admin of the clan who isn't allowed to change any settings
  Ref<Object> bioPart, rulesPart, statePart, levelPart, permissionPart;
  Ref<InputField> bio, rules;
  Ref<Text> bioCounter, rulesCounter;
  Ref<Object> bioSubmit, rulesSubmit, levelSubmit;
  Ref<Toggle> state;
  Ref<Translation> stateText;
  Ref<Text> newLevel;
  Ref<Toggle> openClose, editBio, changeMinLevel, acceptRequests;

  void InitClanSettings();
  void EditBioValueChanged();
  void EditRulesValueChanged();
  void EditClanBio();
  void EditClanRules();
  void ChangeClanState();
  void IncreaseMinLevel();
  void DecreaseMinLevel();
  void ChangeMinLevel();
  void ChangeOpenClosePermission();
  void ChangeEditBioPermission();
  void ChangeMinLevelPermission();
  void ChangeRequestPermission();

  void OnEnable() override { InitClanSettings(); }
  static void Describe(Type& type);

 private:
  void ShowState();
  void ShowPermissions();
  void Switch(int AdminPermissions::* permission, const char* name, const Ref<Toggle>& toggle);
  // Loads the clan again before a changed setting is sent, because another admin may have changed the same setting in
  // the meantime.
  void AskFromNowOn(const Words& failure, std::function<void()> order);

  int level_ = 0;  // the level that players will need to join the clan, as the player is choosing it
};

}  // namespace veloria
