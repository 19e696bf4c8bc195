/*
 * Fills one titled row of the cinema's page, either with films and news or with running games.
 * SetData stores the identity of the row, which Shows later compares to tell whether this object
 * can take newer content for it. An object is built for one layout, so which of its optional parts
 * are set decides what it can show. Scrolling to an item and opening it are left to the row's
 * content controller.
 */
#include "cinema/rows/ContentModeHelper.h"

#include "base/Words.h"
#include "cinema/rows/CinemaContentController.h"
#include "cinema/rows/CinemaMapCellView.h"
#include "engine/Describe.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(ContentModeHelper)

using models::MapType;

namespace {

struct LiveTitle {
  MapType game;
  Words title;
};
// Titles of the live rows by game. For a game without an entry, SetData leaves the title
// unchanged.
const LiveTitle liveTitles[] = {
    {MapType::Hokm, {.fa = "بازی‌های زندهٔ حکم", .en = "Live games in Hokm"}},
    {MapType::Duel, {.fa = "بازی‌های زندهٔ دوئل", .en = "Live games in Duel"}},
    {MapType::SevenDevils,
     {.fa = "بازی‌های زندهٔ زویز ایزواد", .en = "Live games in Zeviz Izevad"}},
    {MapType::HokmThree, {.fa = "بازی‌های زندهٔ سنگ سرا", .en = "Live games in Stone House"}},
    {MapType::Shelem, {.fa = "بازی‌های زندهٔ شلم", .en = "Live games in Shelem"}},
    {MapType::FourBarg, {.fa = "بازی‌های زندهٔ چهار سنگ", .en = "Live games in Four Stones"}},
    {MapType::UNO, {.fa = "بازی‌های زندهٔ اونو", .en = "Live games in Uno"}},
    {MapType::Mafia, {.fa = "بازی‌های زندهٔ مافیا", .en = "Live games in Mafia"}},
    {MapType::Daberna, {.fa = "بازی‌های زندهٔ دبرنا", .en = "Live games in Bingo"}},
    {MapType::Mench, {.fa = "بازی‌های زندهٔ منچ", .en = "Live games in Ludo"}},
    {MapType::Domino, {.fa = "بازی‌های زندهٔ دومینو", .en = "Live games in Domino"}},
    {MapType::ZoruZada, {.fa = "اتاق‌های زندهٔ دارو رایز", .en = "Live talks in Daro Rize"}},
};

// The title alone isn't enough: if two rows are called "New", the first is {"New", 0} and the
// second {"New", 1}.
std::pair<std::string, int> IdOf(const CinemaFeed::Row& row) { return {row.shown.titleEn, row.namesakes}; }

}  // namespace

void ContentModeHelper::Describe(Type& type) {
  VELORIA_FIELDS(ContentModeHelper, title);
  // Each layout sets only the parts that it has: contentController, maps or onlyMap.
  VELORIA_OPTIONAL_FIELDS(ContentModeHelper, contentController, maps, onlyMap);
}

bool ContentModeHelper::Shows(const CinemaFeed::Row& row) const {
  // A live row is matched by its game and layout. When its games spread from one map to several,
  // IsSingle changes and an object with onlyMap no longer fits.
  return game_ == row.game && (row.IsLive() ? bool(onlyMap) == row.IsSingle() : id_ == IdOf(row));
}

void ContentModeHelper::SetData(const CinemaFeed::Row& row) {
  game_ = row.game;
  id_ = IdOf(row);
  if (row.IsLive()) {
    const auto* const found = std::ranges::find(liveTitles, row.game, &LiveTitle::game);
    if (found != std::end(liveTitles)) title->Set(found->title);
    // With onlyMap the row must contain at least one map, as the first one is taken without a
    // check.
    return onlyMap ? onlyMap->SetData(row.maps.front()) : maps->LoadData(row.maps, Reload::InPlace);
  }
  title->Set({.fa = row.shown.titleFa, .en = row.shown.titleEn});
  contentController->Show(row.shown.contents);
}

// A row with a single map has neither list, so nothing happens there.
void ContentModeHelper::GoToStart() {
  if (maps) maps->ReloadList(Reload::FromStart);
  if (contentController) contentController->ReloadList(Reload::FromStart);
}

bool ContentModeHelper::Has(int contentId) const {
  return contentController && contentController->IndexOf(contentId) >= 0;
}
// This and Open need a contentController, so they may only be called for an item for which Has
// returned true.
void ContentModeHelper::GlideTo(int contentId, float seconds) { contentController->JumpTo(contentId, seconds); }
void ContentModeHelper::Open(int contentId) { contentController->Open(contentId); }

}  // namespace veloria
