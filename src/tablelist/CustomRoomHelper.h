#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "tablelist/TableOptions.h"

namespace veloria {

class ConditionChoice;
class InputField;
class KeyPrice;
class Text;
class Translation;

// The form for a table of one's own. On custom maps the owner also chooses how it is played and what it costs, and sees
// all of it once more before the table is made.
class CustomRoomHelper : public Component {
 public:
  Ref<Translation> title;
  Ref<Translation> nameTitle;
  Ref<InputField> customRoomNameToCreate;
  Ref<InputField> customFee;
  Ref<InputField> customPassword;
  Ref<Object> feePart;
  Ref<Object> bioPart;  // of a room to talk in
  Ref<InputField> customBio;
  Ref<Text> minMaxFee;
  Ref<Translation> customErrorTxt;
  Ref<ConditionChoice> customLudoGameTypeItems;
  Ref<ConditionChoice> customPlayerCountItems;
  Ref<ConditionChoice> customWinConditionItems;
  Ref<ConditionChoice> customShelemItems;
  Ref<ConditionChoice> customSarasNarasItems;
  Ref<Translation> nextLabel;
  Ref<KeyPrice> price;

  // What the form is called, and the way to it: one plays at a table, and talks in a room.
  static Words TitleFor(models::MapType game);

  // Opens the empty form for a map.
  void Init(const OnlineGameModeInfo& map);
  void CreatePreviewCustomRoom();

  void Awake() override;
  static void Describe(Type& type);

 private:
  // Else the room is paid and made at once, so only the key does that: the return key leads to the next field.
  bool HasPreview() const;
  void ShowOptions();
  // Says what is wrong, beside the field where it stands.
  void Refuse(InputField& field, const Words& why);
  bool CheckName();
  bool CheckFee(int fee);
  bool CheckPassword();

  std::optional<TableOptions> options_;
  Ref<InputField> refused_;  // what the shown error is about
};

}  // namespace veloria
