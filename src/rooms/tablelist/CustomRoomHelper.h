#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "rooms/tablelist/TableOptions.h"

namespace veloria {

class ConditionChoice;
class InputField;
class KeyPrice;
class Text;
class Translation;

// The form in which a player makes their own table or talk room. On some maps they also choose the rules and the entry
// fee, and then see a preview of the table.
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

  // The title of this form: "Make a table", or "Make a room" for talk rooms. The button that opens the form has the
  // same label.
  static Words TitleFor(models::MapType game);

  // Opens the form, with empty fields, for a new table or talk room of this kind.
  void Init(const OnlineGameModeInfo& map);
  void CreatePreviewCustomRoom();

  void Awake() override;
  static void Describe(Type& type);

 private:
  // Whether the player sees a preview before they pay for the new table. If not, the return key doesn't submit the
  // form, so that nobody pays by mistake.
  bool HasPreview() const;
  // What the player has typed. If they leave a field empty that a table needs, it is their own name, and the lowest
  // entry fee: they see both in the preview.
  std::string Name() const;
  int Fee() const;
  void ShowOptions();
  // Shows an error message beside the field that the player has filled in wrongly.
  void Refuse(InputField& field, const Words& why);
  bool CheckName();
  bool CheckFee(int fee);
  bool CheckPassword();

  std::optional<TableOptions> options_;
  // In the form for a new table: the text field whose content was refused, while an error message tells why.
  Ref<InputField> refused_;
};

}  // namespace veloria
