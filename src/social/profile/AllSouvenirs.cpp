/*
 * Loads a player's souvenirs from the server page by page and shows them in a window. Opening
 * resets the paging state and asks for page 0, whose reply sets the page count and the collection
 * text and brings up the window. Later replies are only appended, each requested when the list
 * reports its end, until an empty page stops the requests.
 */
#include "social/profile/AllSouvenirs.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "player/economy/Economy.h"
#include "player/economy/Levels.h"
#include "services/backend/Social.h"
#include "services/packs/AssetBundleManager.h"
#include "ui/UIManager.h"
#include "ui/lists/scrolling/PageTurner.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileAllSouvenirsCellView)
VELORIA_COMPONENT(ProfileAllSouvenirsController)
VELORIA_COMPONENT(AllSouvenirs)

// --- A page ---

void ProfileAllSouvenirsCellView::Describe(Type& type) { VELORIA_FIELDS(ProfileAllSouvenirsCellView, souvenirItems); }

void ProfileAllSouvenirsCellView::SetData(const std::vector<SouvenirClientData>& souvenirs) {
  for (std::size_t i = 0; i < souvenirItems.size(); ++i) {
    // With four items and three souvenirs, the last item is hidden and gets no data.
    souvenirItems[i]->GetObject().SetActive(i < souvenirs.size());
    if (i < souvenirs.size()) souvenirItems[i]->SetData(souvenirs[i]);
  }
}

// --- All pages ---

void AllSouvenirs::Describe(Type& type) { VELORIA_FIELDS(AllSouvenirs, allSouvenirsController, pages, collection); }

void AllSouvenirs::Awake() {
  allSouvenirsController->List().snapped.Add(*this, [](auto&&...) { PlaySound(AudioManager::instance->exp); });
  allSouvenirsController->OnListEnded.Add(*this, [this] {
    // The number stays 0 until a first page has been read, so an end reported before that asks for
    // nothing.
    if (requestPageNumber_ > 0) AskForPage();
  });
}

void AllSouvenirs::Open(const std::string& playerId) {
  AllSouvenirs& panel = Panels::Page<AllSouvenirs>("main/all-souvenirs");
  panel.playerId_ = playerId;
  panel.requestPageNumber_ = 0;
  // A request for another player may still be running. Without this reset, AskForPage would return
  // at once; the old reply is dropped later because its player id differs.
  panel.isGetSouvenirsRequestRunning_ = panel.isSouvenirDataEnded_ = false;
  panel.AskForPage();
}

// Requests the next page of a player's souvenirs from the server. When the first page has come, the window opens.
void AllSouvenirs::AskForPage() {
  if (isGetSouvenirsRequestRunning_ || isSouvenirDataEnded_) return;
  isGetSouvenirsRequestRunning_ = true;
  UIManager::instance->ShowLoading(true);
  const bool isFirst = requestPageNumber_ == 0;
  // The answer is ignored if the window shows the souvenirs of another player by now.
  const auto take = [self = Ref(*this), playerId = playerId_, isFirst](const std::function<bool()>& read) {
    if (!self || self->playerId_ != playerId) return;
    UIManager::instance->ShowLoading(false);
    // Cleared after a failed request, too. The number is then unchanged, so the same page is
    // requested when the list ends again.
    self->isGetSouvenirsRequestRunning_ = false;
    if (!read() && isFirst) TellOfFailure();
  };
  Social::GetClientSouvenirs(
      playerId_, requestPageNumber_,
      [this, take, isFirst](const Post::Respond& reply) {
        take([&] { return log::Guard("GetClientSouvenirs", [&] { Receive(reply.data, isFirst); }); });
      },
      [take](const Post::Respond&) { take([] { return false; }); });
}

void AllSouvenirs::Receive(const std::string& reply, bool isFirst) {
  const Json page = Json::Parse(reply);
  std::vector<SouvenirClientData> souvenirs = SouvenirClientData::ReadList(page["souvenirs"]);
  // A short page doesn't count as the end, so one more request follows the last filled page.
  isSouvenirDataEnded_ = souvenirs.empty();
  ++requestPageNumber_;
  // Later pages must not bring the window to the front or play the click again.
  if (!isFirst) {
    if (!isSouvenirDataEnded_) allSouvenirsController->AddData(std::move(souvenirs));
    return;
  }
  const int perPage = allSouvenirsController->itemsPerRow;
  // Rounds up: 9 souvenirs at 4 per page give (9 + 3) / 4 = 3 pages. A total of 0 still gives 1.
  pages->totalPage = std::max((page.GetChecked("total_count", 0) + perPage - 1) / perPage, 1);
  ShowCollection(page.GetChecked("kinds", 0));
  // Opens the window with the souvenirs, or brings it to the front if it is open behind other windows.
  UIManager::instance->ShowOver(GetObject());
  AudioManager::instance->PlayButtonClick();
  isSouvenirDataEnded_ ? allSouvenirsController->SetEmpty() : allSouvenirsController->LoadData(souvenirs);
}

void AllSouvenirs::ShowCollection(int kinds) {
  Words words;
  // Older servers don't tell the number.
  if (kinds > 0) {
    const std::string count = std::to_string(kinds), all = std::to_string(Catalogues::Get().souvenirsData.size());
    words = {.fa = count + " از " + all + " یادگاری. ", .en = count + " of " + all + " souvenirs. "};
  }
  const std::vector<Experience>& levels = Levels();
  // An index in this list is the level's number. The start is capped at the list's end, so a
  // player at the last level finds nothing: with 50 entries and level 49, the search begins at 50.
  const auto next = std::find_if(levels.begin() + std::min<std::ptrdiff_t>(Economy::Level() + 1, std::ssize(levels)),
                                 levels.end(), [](const Experience& level) { return level.bringsSouvenir; });
  if (playerId_ == OwnId() && next != levels.end()) {
    const std::string level = std::to_string(next - levels.begin());
    words.fa += "بعدی در سطح " + level;
    words.en += "The next one at level " + level;
  }
  collection->Set(words);
}

}  // namespace veloria
