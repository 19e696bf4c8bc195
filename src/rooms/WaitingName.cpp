/*
 * Asks a newcomer for a name: Show decides whether the line appears, CheckLetters trims what is
 * typed to ASCII, and Save has the name checked before passing it to NameChange and hiding the
 * line.
 */
#include "rooms/WaitingName.h"

#include "base/Trim.h"
#include "engine/Describe.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "rooms/OnlineUIHelper.h"
#include "social/friends/FriendsTable.h"
#include "social/profile/NameChange.h"
#include "social/profile/ProfileEditing.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(WaitingName)

void WaitingName::Describe(Type& type) {
  VELORIA_FIELDS(WaitingName, nameField);
  VELORIA_OPERATIONS(WaitingName, CheckLetters, Save);
}

void WaitingName::Show() { GetObject().SetActive(FriendsTable::hasMet && NameChange::IsFirst()); }

// Works on bytes: UTF-8 writes each letter outside ASCII with bytes above 127 only, so cutting at
// the first of them never splits a letter. "Saرا" becomes "Sa".
void WaitingName::CheckLetters(const std::string& name) {
  const auto foreign = std::ranges::find_if(name, [](unsigned char letter) { return letter > 127; });
  if (foreign == name.end()) return;
  nameField->SetText({name.begin(), foreign});
  nameField->ShowError();
  nameField->placeholder->Get<Translation>().Set({.fa = "با حروف انگلیسی: Sara", .en = "In English letters: Sara"});
}

void WaitingName::Save() {
  // Removes spaces at both ends of the name, because phones add one after each word.
  const std::string name(Trim(nameField->Text()));
  // A refused name leaves the line open, so the player can correct it.
  if (const std::optional<Words> refusal = ProfileEditing::CheckName(name)) {
    nameField->ShowError();
    return Tell(*refusal);
  }
  NameChange::Make(name, [](const std::string&) {}, [] { OnlineUIHelper::instance->GetOnline().calls.SendNamed(); });
  GetObject().SetActive(false);
}

}  // namespace veloria
