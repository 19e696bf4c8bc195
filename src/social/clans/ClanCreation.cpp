/*
 * Lets the player name a new clan and choose its flag. Awake fills the grid with numbered flag
 * cells; a tap on one goes through ClanCreation::SelectFlag, which keeps the number for
 * CreateClan, updates the preview and marks the cell. CreateClan hands the name and flag to
 * ClansManager, and Finish resets the form and closes it.
 */
#include "social/clans/ClanCreation.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "player/clans/Clans.h"
#include "social/clans/ClansManager.h"
#include "social/clans/ClansScreen.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanFlag)
VELORIA_COMPONENT(ClanCreation)

void ClanFlag::Describe(Type& type) {
  VELORIA_FIELDS(ClanFlag, image, chosen);
  VELORIA_OPERATIONS(ClanFlag, Select);
}

void ClanFlag::Init(int flag) {
  index = flag;
  GetObject().name = "flag" + std::to_string(flag);
  // Numbers below 10 are padded with a zero: 7 gives "clans/flag-07", and 12 gives
  // "clans/flag-12".
  image->picture = Picture::Named((flag < 10 ? "clans/flag-0" : "clans/flag-") + std::to_string(flag));
}

void ClanFlag::Select() {
  PlaySound(AudioManager::instance->selectItem);
  ClanCreation::instance->SelectFlag(index);
}

void ClanCreation::Describe(Type& type) {
  VELORIA_FIELDS(ClanCreation, nameInput, flagsGrid, preview, price, duelLevel);
  VELORIA_OPERATIONS(ClanCreation, CreateClan);
}

void ClanCreation::Awake() {
  nameInput->limit = Clans::Rules().longestName;
  for (int i = 0; i < Clans::Rules().flagCount; ++i) {
    Instantiate("clans/flag-cell", &*flagsGrid).Get<ClanFlag>().Init(i);
  }
  price->text = FormatInteger(ClansManager::Clan_Price());
  const std::string level = std::to_string(Clans::Rules().minimumDuelLevel);
  duelLevel->Set({.fa = "جنگ اکیپ‌ها از سطح " + level + " اکیپ باز می‌شود",
                  .en = "Clan wars open at the clan's level " + level});
  // Comes after the loop, because it marks the chosen cell among those that already exist.
  SelectFlag(0);
}

void ClanCreation::SelectFlag(int flag) {
  flagSelected = flag;
  preview->Show(flag, 0);
  for (ClanFlag* cell : flagsGrid->AllBelow<ClanFlag>()) cell->chosen->SetActive(cell->index == flag);
}

void ClanCreation::CreateClan() { ClansManager::instance->CreateClan(nameInput->Text(), flagSelected); }

// Leaves an empty name and flag 0 behind for the next clan.
void ClanCreation::Finish() {
  nameInput->SetText("");
  SelectFlag(0);
  UIManager::instance->ClosePanel(GetObject());
}

}  // namespace veloria
