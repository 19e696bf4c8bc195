#pragma once

#include "base/Words.h"
#include "clans/Clans.h"
#include "engine/Component.h"

namespace veloria {

class InputField;
class Text;
class Toggle;
class Translation;

// The settings of the player's own clan: its name and looks, who can join, and which of these settings its admins may
// change.
class ClanSettings : public Component {
 public:
  Ref<Object> noRights;  // the message for an admin who may not change any settings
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
  // Loads the clan before a changed setting is sent, because other admins may have changed the same setting, or an
  // earlier attempt may have succeeded without an answer.
  void AskFromNowOn(const Words& failure, std::function<void()> order);

  int level_ = 0;  // the level that players need to join, while it is being chosen
};

}  // namespace veloria
