/*
 * Runs the form for a new table or talk room: offers the options, checks what is typed, then
 * creates the room or passes it to a preview. Awake links the rows of choices to options_, which
 * Init must fill before the form is used. After each choice ShowOptions draws the rows again from
 * options_, while the typed texts stay in their input fields until CreatePreviewCustomRoom reads
 * them. Its checks run in order, and the first that fails stops the submission.
 */
#include "rooms/tablelist/CustomRoomHelper.h"

#include "base/Folded.h"
#include "base/Numbers.h"
#include "base/Unicode.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "games/maps/Goal.h"
#include "games/online/entry/EntryFee.h"
#include "games/online/voice/VoiceManager.h"
#include "player/economy/Economy.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/tablelist/CustomWinConditionItem.h"
#include "rooms/tablelist/RoomPreview.h"
#include "social/push/Push.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/widgets/KeyPrice.h"

namespace veloria {

VELORIA_COMPONENT(CustomRoomHelper)

namespace {

// Both limits are compared with `>`, so a name needs 3 UTF-16 units and a password 4. Only
// CheckName makes an exception: on custom maps a name of exactly 2 units passes.
constexpr std::size_t minRoomNameLength = 2;
constexpr std::size_t minRoomPasswordLength = 3;

using Values = std::vector<ConditionChoice::Value>;

// Each number is both the value that its button hands back and the start of its label: 4 with the
// unit "Players" gives the condition 4 and "4 Players".
Values Named(const std::vector<int>& numbers, const Words& unit) {
  Values values;
  for (const int number : numbers) {
    const std::string text = std::to_string(number);
    // Removes the plural "s" of the English word after the number 1: "1 round", but "2 rounds".
    const std::string en = unit.en.substr(0, unit.en.size() - (number == 1 ? 1 : 0));
    values.push_back({number, {.fa = text + " " + unit.fa, .en = text + " " + en}});
  }
  return values;
}

Values WinConditions(const TableOptions& options) {
  // An empty list hides the row, since ShowOptions asks for at least one value there.
  if (options.Map().mapType == MapType::ZoruZada) return {};
  return Named(options.WinConditions(), UnitOf(options.Map().Game()));
}

// Whether the player may make a table or a talk room of this kind. Somebody who is banned from voice chat can't open a
// talk room, and is told so before they pay for it.
bool CheckVoiceBan(const OnlineGameModeInfo& map) {
  if (map.mapType != MapType::ZoruZada || !VoiceManager::IsVoiceBan()) return true;
  Tell(voiceIsClosed);
  return false;
}

}  // namespace

void CustomRoomHelper::Describe(Type& type) {
  VELORIA_FIELDS(CustomRoomHelper, title, nameTitle, customRoomNameToCreate, customFee, customPassword, feePart,
                 bioPart, customBio, minMaxFee, customErrorTxt, customLudoGameTypeItems, customPlayerCountItems,
                 customWinConditionItems, customShelemItems, customSarasNarasItems, nextLabel, price);
  VELORIA_OPERATIONS(CustomRoomHelper, CreatePreviewCustomRoom);
}

void CustomRoomHelper::Awake() {
  // ConditionChoice::Show copies this callback into its buttons, so it must be set before
  // ShowOptions first fills the rows. `apply` is captured by value because it has to outlive
  // Awake.
  const auto choose = [this](const Ref<ConditionChoice>& choice, auto apply) {
    choice->select = [this, apply](int condition) {
      apply(*options_, condition);
      ShowOptions();
    };
  };
  choose(customLudoGameTypeItems,
         [](TableOptions& options, int type) { options.ChooseLudoType(static_cast<LudoGameType>(type)); });
  choose(customPlayerCountItems, [](TableOptions& options, int count) { options.ChoosePlayersCount(count); });
  choose(customWinConditionItems, [](TableOptions& options, int rounds) { options.ChooseWinCondition(rounds); });
  choose(customShelemItems, [](TableOptions& options, int rules) { options.ChooseShelemRules(rules); });
  choose(customSarasNarasItems, [](TableOptions& options, int isOn) { options.ChooseSarasNaras(isOn == 1); });
  for (const Ref<InputField>& field : {customRoomNameToCreate, customFee, customPassword, customBio}) {
    // Only a change in the refused field removes the message; while the player edits another
    // field, it stays.
    field->changed.Add(*this, [this, field](const std::string&) {
      if (refused_ == field) customErrorTxt->Set({});
    });
    // HasPreview is asked at each submission, not here, because it reads options_, which depends
    // on the map given to Init.
    field->submitted.Add(*this, [this, field] { HasPreview() ? CreatePreviewCustomRoom() : field->FocusNext(); });
  }
}

Words CustomRoomHelper::TitleFor(MapType game) {
  if (game == MapType::ZoruZada) return {.fa = "ساخت اتاق", .en = "Make a room"};
  return {.fa = "ساخت میز", .en = "Make a table"};
}

void CustomRoomHelper::Init(const OnlineGameModeInfo& map) {
  if (!CheckVoiceBan(map)) return;
  // Replaces the options of an earlier opening, so that old choices don't carry over to another
  // map.
  options_.emplace(map);
  UIManager::instance->OpenPopup(GetObject());
  for (const Ref<InputField>& field : {customRoomNameToCreate, customFee, customPassword, customBio}) {
    field->SetSilently("");
  }
  // A talk room is paid for and opened as soon as the player submits the form. There is no preview.
  const bool isRoom = map.mapType == MapType::ZoruZada;
  bioPart->SetActive(isRoom);
  title->Set(TitleFor(map.mapType));
  nameTitle->Set({.fa = isRoom ? "نام اتاق" : "نام میز", .en = isRoom ? "Room's name" : "Table's name"});
  nextLabel->Set({.fa = isRoom ? "ساخت اتاق" : "ادامه", .en = isRoom ? "Make the room" : "Continue"});
  price->Show(isRoom && !map.isCustom ? map.pay : 0, map.coinFee);
  customErrorTxt->Set({});
  // Without a custom map the typed fee is never read, so its field is hidden.
  feePart->SetActive(map.isCustom);
  customWinConditionItems->title->Set(GoalOf(map.Game()));
  ShowOptions();
}

void CustomRoomHelper::ShowOptions() {
  const TableOptions& options = *options_;
  const CustomTable& chosen = options.Chosen();
  Values types;
  for (const LudoGameType type : options.LudoTypes()) {
    const bool isFriendly = type == LudoGameType::Friendly;
    types.push_back(
        {static_cast<int>(type), {.fa = isFriendly ? "تیمی" : "انفرادی", .en = isFriendly ? "Teams" : "Single"}});
  }
  customLudoGameTypeItems->Show(types, static_cast<int>(chosen.ludoGameType));
  customPlayerCountItems->Show(Named(options.PlayerCounts(), {.fa = "بازیکن", .en = "Players"}), chosen.playersCount);
  // The player always sees how many rounds or points win the game, even if there is only one possibility.
  customWinConditionItems->Show(WinConditions(options), chosen.rounds, 1);
  // Two flags become one value here, and Yasa is tested first: a table with both flags selects 2,
  // one with only the score difference selects 1. Without Shelem rules the list is empty, which
  // hides the row.
  customShelemItems->Show(options.HasShelemRules()
                              ? Values{{0, {.fa = "هیچ‌کدام", .en = "None"}},
                                       {1, {.fa = "اختلاف امتیاز", .en = "Score difference"}},
                                       {2, {.fa = "یاسا و \nاختلاف امتیاز", .en = "Yasa &\nScore difference"}}}
                              : Values(),
                          chosen.haveYasa              ? 2
                          : chosen.haveScoreDifference ? 1
                                                       : 0);
  customSarasNarasItems->Show(
      options.HasSarasNaras() ? Values{{1, {.fa = "دارد", .en = "On"}}, {0, {.fa = "ندارد", .en = "Off"}}} : Values(),
      chosen.haveSarasNaras ? 1 : 0);
  const CustomOnlineGameModeInfo preset = options.Preset();
  minMaxFee->text = std::to_string(preset.minFee) + " - " + std::to_string(preset.maxFee);
}

// --- What is typed ---

void CustomRoomHelper::Refuse(InputField& field, const Words& why) {
  field.ShowError();
  // Lets the handler from Awake recognise this field and clear the message once its text changes.
  refused_ = field;
  customErrorTxt->Set(why);
}

// Where there is no preview, a blank name is returned as typed, so that CheckName refuses it.
std::string CustomRoomHelper::Name() const {
  const std::string& typed = customRoomNameToCreate->Text();
  return Folded(typed).empty() && HasPreview() ? push::OwnName() : typed;
}

int CustomRoomHelper::Fee() const {
  const std::string typed = Folded(customFee->Text());
  // Negative results are raised to 0. The range isn't applied here: with a lowest fee of 10, an
  // empty field in a form with a preview gives 10, but a typed 3 stays 3 and CheckFee refuses it.
  return typed.empty() && HasPreview() ? options_->Preset().minFee : std::max(IntegerOrNone(typed), 0);
}

bool CustomRoomHelper::CheckName() {
  const std::string name = Name();
  // A name that folds to nothing counts as 0, however long it is; otherwise the unfolded text is
  // measured. As Name() may have filled in the player's own name, that name must pass the length
  // and uniqueness checks too.
  const std::size_t length = Folded(name).empty() ? 0 : Utf16Length(name);
  const bool isLongEnough = length > minRoomNameLength || (options_->Map().isCustom && length == minRoomNameLength);
  if (!isLongEnough) {
    const std::string number = std::to_string(minRoomNameLength);
    Refuse(*customRoomNameToCreate, {.fa = "نام میز باید بیشتر از " + number + " حرف باشد",
                                     .en = "Table name must be more than " + number + " characters"});
  } else if (OnlineUIHelper::instance->GetOnline().games.IsNameTaken(name)) {
    Refuse(*customRoomNameToCreate, {.fa = "نام میز باید یکتا باشد", .en = "Table name must be unique"});
  } else {
    return true;
  }
  return false;
}

// Both limits are inclusive, and the tickets are compared last. With a range of 10 to 100 and 50
// free tickets, 5 and 120 are refused for the range, 60 for the tickets, and 50 passes.
bool CustomRoomHelper::CheckFee(int fee) {
  const CustomOnlineGameModeInfo preset = options_->Preset();
  if (fee < preset.minFee) {
    const std::string number = std::to_string(preset.minFee);
    Refuse(*customFee, {.fa = "ورودی میز باید دست‌کم " + number + " باشد",
                        .en = "Table fee must be at least " + number});
  } else if (fee > preset.maxFee) {
    const std::string number = std::to_string(preset.maxFee);
    Refuse(*customFee,
           {.fa = "ورودی میز باید حداکثر " + number + " باشد", .en = "Table fee must be at most " + number});
  } else if (fee > Economy::FreeTickets()) {
    Refuse(*customFee, Economy::WhyFewTickets(feeIsTooHigh));
  } else {
    return true;
  }
  return false;
}

bool CustomRoomHelper::CheckPassword() {
  const std::string& password = customPassword->Text();
  // The password is optional, so an empty field passes. Text that folds to nothing is refused at
  // any length; "abc" is too short and "abcd" is enough.
  if (password.empty() || (!Folded(password).empty() && Utf16Length(password) > minRoomPasswordLength)) return true;
  const std::string number = std::to_string(minRoomPasswordLength);
  Refuse(*customPassword, {.fa = "رمز میز باید بیشتر از " + number + " حرف باشد",
                           .en = "Table password must be more than " + number + " characters"});
  return false;
}

bool CustomRoomHelper::HasPreview() const {
  return options_->Map().isCustom && options_->Map().mapType != MapType::ZoruZada;
}

void CustomRoomHelper::CreatePreviewCustomRoom() {
  const OnlineGameModeInfo& map = options_->Map();
  OnlineGameManager& games = OnlineUIHelper::instance->GetOnline().games;
  // The checks write a message only when they refuse something, so the previous one must be
  // cleared first.
  customErrorTxt->Set({});
  // The voice ban is checked again, since it may have begun after Init opened the form.
  if (!games.CheckConnection() || !CheckVoiceBan(map)) return;
  if (!map.isCustom) {
    if (!EntryFee::Check(map) || !CheckName() || !CheckPassword()) return;
    // The raw text is the same as Name() here, because there is no preview, so it is what
    // CheckName has just accepted.
    return games.CreateRoom(customRoomNameToCreate->Text(), customPassword->Text(), customBio->Text());
  }
  // Works on a copy: the fee goes into this table, not into options_.
  CustomTable table = options_->Chosen();
  table.fee = Fee();
  if (!CheckName() || !CheckFee(table.fee) || !CheckPassword()) return;
  if (!HasPreview()) {
    // CreateRoom receives only the three texts, so the chosen rules and the fee must be handed
    // over before it.
    games.SetCurrentRoomInfo(table);
    return games.CreateRoom(customRoomNameToCreate->Text(), customPassword->Text(), customBio->Text());
  }
  UIManager::instance->ClosePanel(GetObject());
  // Passes Name() rather than the raw text, so that the preview has the filled-in name. The
  // callback shows the form again without Init, which would empty the fields and reset the
  // options.
  RoomPreview::Page().OpenOwn(map, {Name(), customPassword->Text(), table},
                              [form = Ref<Object>(GetObject())] { UIManager::instance->ShowOver(form); });
}

}  // namespace veloria
