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

// The form for making a table. On custom maps the player also chooses the rules and the fee. They see all settings once
// more before the table is made.
class CustomRoomHelper : public Component {
 public:
  Ref<Translation> title;
  Ref<Translation> nameTitle;
  Ref<InputField> customRoomNameToCreate;
  Ref<InputField> customFee;
  Ref<InputField> customPassword;
  Ref<Object> feePart;
  Ref<Object> bioPart;  // the field for the room's description, shown only for talk rooms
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

  // The title of the form, also used on the button that opens it. People play at a table, and talk in a room.
  static Words TitleFor(models::MapType game);

  // Opens the empty form for a map.
  void Init(const OnlineGameModeInfo& map);
  void CreatePreviewCustomRoom();

  void Awake() override;
  static void Describe(Type& type);

 private:
  // Whether the player sees a preview before the room is made and paid. If not, the return key doesn't complete the
  // form, so that nobody pays by mistake.
  bool HasPreview() const;
  void ShowOptions();
  // Tells what is wrong with the player's input, beside its field.
  void Refuse(InputField& field, const Words& why);
  bool CheckName();
  bool CheckFee(int fee);
  bool CheckPassword();

  std::optional<TableOptions> options_;
  Ref<InputField> refused_;  // the field to which the visible error belongs
};

}  // namespace veloria
