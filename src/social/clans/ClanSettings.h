#pragma once

#include "base/Words.h"
#include "clans/Clans.h"
#include "engine/Component.h"

namespace veloria {

class InputField;
class Text;
class Toggle;
class Translation;

// The settings of the player's own clan: how it presents itself, whom it takes, and what its admins may change of that.
class ClanSettings : public Component {
 public:
  Ref<Object> noRights;  // tells an admin who may change nothing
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
  // Loads the clan before it sends a change, because other admins may have changed the same setting, or an earlier
  // attempt may have succeeded without an answer.
  void AskFromNowOn(const Words& failure, std::function<void()> order);

  int level_ = 0;  // the least level, while the player chooses it
};

}  // namespace veloria
