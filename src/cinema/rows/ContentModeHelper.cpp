#include "cinema/rows/ContentModeHelper.h"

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
  const char* en;
  const char* fa;
};
constexpr LiveTitle liveTitles[] = {
    {MapType::Hokm, "Live Games in Zerandol", "بازی های زنده در زراندول"},
    {MapType::Duel, "Live Games in Duel", "بازی های زنده در دوئل"},
    {MapType::SevenDevils, "Live Games in SevenDevils", "بازی های زنده در زویز ایزواد"},
    {MapType::HokmThree, "Live Games in Stone House", "بازی های زنده در سنگ سرا"},
    {MapType::Shelem, "Live Games in 165 (Shelem)", "بازی های زنده در 165 (شلم)"},
    {MapType::FourBarg, "Live Games in FourStones", "بازی های زنده در چهار سنگ"},
    {MapType::UNO, "Live Games in UNO", "بازی های زنده در اونو"},
    {MapType::Mafia, "Live Games in Mafia", "بازی های زنده در مافیا"},
    {MapType::Daberna, "Live Games in Bingo", "بازی های زنده در دبرنا"},
    {MapType::Mench, "Live Games in Ludo", "بازی های زنده در منچ"},
    {MapType::Domino, "Live Games in Domino", "بازی های زنده در دومینو"},
    {MapType::ZoruZada, "Live Talks in ZoruZada", "میز های زنده در دارو رایز"},
};

}  // namespace

void ContentModeHelper::Describe(Type& type) {
  VELORIA_FIELDS(ContentModeHelper, title);
  VELORIA_OPTIONAL_FIELDS(ContentModeHelper, contentController, maps, onlyMap);
}

bool ContentModeHelper::Shows(const CinemaFeed::Row& row) const {
  return game_ == row.game && (row.IsLive() ? bool(onlyMap) == row.IsSingle() : id_ == row.shown.titleEn);
}

void ContentModeHelper::SetData(const CinemaFeed::Row& row) {
  game_ = row.game;
  id_ = row.shown.titleEn;
  if (row.IsLive()) {
    const auto* const found = std::ranges::find(liveTitles, row.game, &LiveTitle::game);
    if (found != std::end(liveTitles)) title->Set(found->fa, found->en);
    return onlyMap ? onlyMap->SetData(row.maps.front()) : maps->LoadData(row.maps, Reload::InPlace);
  }
  title->Set(row.shown.titleFa, row.shown.titleEn);
  contentController->Show(row.shown.contents);
}

void ContentModeHelper::GoToStart() {
  if (maps) maps->ReloadList(Reload::FromStart);
  if (contentController) contentController->ReloadList(Reload::FromStart);
}

bool ContentModeHelper::Has(int contentId) const {
  return contentController && contentController->IndexOf(contentId) >= 0;
}
void ContentModeHelper::GlideTo(int contentId, float seconds) { contentController->JumpTo(contentId, seconds); }
void ContentModeHelper::Open(int contentId) { contentController->Open(contentId); }

}  // namespace veloria
