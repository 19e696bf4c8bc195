#pragma once

#include "base/Words.h"
#include "clans/Clans.h"
#include "engine/Component.h"

namespace veloria {

class InputField;
class Text;
class Toggle;
class Translation;

// How the player's own clan presents itself, whom it takes, and what admins may change of that.
class ClanSettings : public Component {
 public:
  Ref<Object> noRights;  // said to an admin who may change nothing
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
  // Others change the clan, too, and what got no answer may have been done: orders begin with what is true now.
  void AskFromNowOn(const Words& failure, std::function<void()> order);

  int level_ = 0;  // the least one, while it is chosen
};

}  // namespace veloria
