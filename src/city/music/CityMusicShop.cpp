/*
 * Runs the song shop of a city: it fetches the listening and purchase counts, opens the list of
 * categories, and goes on to the songs of the chosen one. The two pages share one panel, and
 * ShowCategories switches between them and resets the sorting. Choosing, buying and previewing a
 * song are handed to CityMusic and MusicManager, and the visible song list redraws itself in place
 * whenever CityMusic raises `changed`. A purchase leads straight on to choosing the song, which
 * closes the shop once the city's settings are saved.
 */
#include "city/music/CityMusicShop.h"

#include "base/Log.h"
#include "city/CityManager.h"
#include "city/music/CityMusic.h"
#include "city/music/CityMusicLists.h"
#include "engine/Describe.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Translation.h"
#include "services/backend/Social.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(CityMusicShop)

namespace {

// Tells the server that a song was played or bought. The shop shows all players how often this has happened with each
// song.
void CountSong(const char* action, int id) {
  const std::string song = "MID: [" + std::to_string(id) + "]";
  // The answer comes after this function has returned, so the callbacks hold their own copies of
  // the text. A failure is merely logged, and the player isn't told.
  Social::SetMusicStatistics(
      action, id, [=](const Post::Respond&) { log::Info("SetMusicStatistics Done, " + song); },
      [=](const Post::Respond& reply) {
        log::Warning("SetMusicStatistics Err, " + song + " - Err: [" + reply.data + "]");
      });
}

// Marks a song as no longer new once the player has looked at it.
void NoteSeen(const Music& music) {
  if (!MusicManager::CanRemoveThisMusicFromNewMusicsList(music.id)) return;
  const int category = MusicUtil::GetMusicCategoryIndexByID(music.categoryID);
  // A negative index means that the song's category isn't known, so there is no flag to check.
  if (category >= 0) MusicManager::CheckForDisablingHasNewMusicFlagForMusicCategory(category);
  CityMusic::instance->changed.Invoke();
}

}  // namespace

void CityMusicShop::Describe(Type& type) {
  VELORIA_FIELDS(CityMusicShop, musicShopCategoriesParentObj, musicShopMusicsParentObj, musicShopCategoriesHeaderText,
                 about, musicShopReturnToCategoriesButtonObj, cityMusicCategoriesController, cityMusicsController,
                 sortMusicsButtonObj, sortMusicsText);
  VELORIA_OPERATIONS(CityMusicShop, OnClickOpenMusicShop, OnClickSortMusics, OnClickBackToMusicCategories,
                     OnClickCloseMusicShop);
}

void CityMusicShop::Awake() {
  CityMusic::instance->changed.Add(*this, [this] {
    // Redraws in place, so that a preview or a purchase doesn't send the player back to the top of
    // the list.
    if (musicShopMusicsParentObj->IsShown()) ShowMusics(false);
  });
}

// --- Categories ---

void CityMusicShop::OnClickOpenMusicShop() {
  const auto open = [this](const Post::Respond& reply) {
    const auto read = [&] { MusicManager::SetMusicsStatistics(MusicStatistics::ReadList(reply.data)); };
    // If the counts can't be read, the shop stays closed and the player gets the same message as
    // when the request fails.
    if (!log::Guard("Music statistics", read)) return TellOfBadLink();
    UIManager::instance->OpenPopup(GetObject());
    // Makes the next category count as another one, so its songs load from the start even if it
    // was also the last one opened on the previous visit.
    shownCategory_.clear();
    ShowCategories(true);
    cityMusicCategoriesController->LoadCategories(Reload::FromStart);
  };
  Social::GetMusicStatistics(WhileLoading(open), WhileLoading(&TellOfBadLink));
}

void CityMusicShop::ShowCategories(bool isShown) {
  // Both pages begin with the normal order. SelectMusicCategory relies on this, as it loads the
  // songs after this call.
  Sort(MusicSortType::Normal);
  musicShopCategoriesParentObj->SetActive(isShown);
  musicShopMusicsParentObj->SetActive(!isShown);
  musicShopReturnToCategoriesButtonObj->SetActive(!isShown);
  // SelectMusicCategory shows the button again if the category has songs to sort.
  sortMusicsButtonObj->SetActive(false);
  if (!isShown) return;
  musicShopCategoriesHeaderText->Set({.fa = "دسته‌بندی", .en = "Categories"});
  about->Set({.fa = "آهنگ برای شهر شما", .en = "A song for your city"});
}

void CityMusicShop::OnClickBackToMusicCategories() {
  ShowCategories(true);
  CityMusic::instance->StopMusicPreView();
  cityMusicCategoriesController->LoadCategories(Reload::InPlace);
}

void CityMusicShop::OnClickCloseMusicShop() {
  UIManager::instance->ClosePanel(GetObject());
  CityMusic::instance->StopMusicPreView();
}

void CityMusicShop::OnBack() {
  // Goes back one step at a time: from the songs to the categories, and from there out of the
  // shop.
  musicShopMusicsParentObj->IsActive() ? OnClickBackToMusicCategories() : OnClickCloseMusicShop();
}

// --- Songs ---

void CityMusicShop::SelectMusicCategory(std::string id) {
  const MusicCategory* category = MusicUtil::GetMusicCategoryByID(id);
  // The exchange stores the new id, which ShowMusics reads below, and gives the old one for
  // comparison. Opening "a" after "b" loads from the start; going back and opening "a" again
  // reloads it in place.
  const bool isAnother = std::exchange(shownCategory_, id) != id;
  ShowCategories(false);
  musicShopCategoriesHeaderText->Set(category ? category->name : Words());
  ShowMusics(isAnother);
  // Taken after ShowMusics, when the controller holds the songs of this category rather than those
  // of the last one. The English text reads "0 songs", "1 song", "2 songs".
  const std::string count = std::to_string(cityMusicsController->GetData().size());
  about->Set({.fa = count + " آهنگ", .en = count == "1" ? "1 song" : count + " songs"});
  sortMusicsButtonObj->SetActive(!cityMusicsController->GetData().empty());
}

void CityMusicShop::ShowMusics(bool isFromStart) {
  cityMusicsController->LoadMusics(MusicUtil::GetCategoryAllMusics(shownCategory_), musicSortType_,
                                   isFromStart ? Reload::FromStart : Reload::InPlace);
}

void CityMusicShop::OnClickSortMusics() {
  // Each tap moves one step round the circle: by id, by listens, by purchases, and by id again.
  Sort(musicSortType_ == MusicSortType::Normal                     ? MusicSortType::SortByPreviewListenCount
       : musicSortType_ == MusicSortType::SortByPreviewListenCount ? MusicSortType::SortByPurchaseCount
                                                                   : MusicSortType::Normal);
  ShowMusics(true);
}

void CityMusicShop::Sort(MusicSortType type) {
  musicSortType_ = type;
  // In the normal order the label is hidden, so it doesn't matter that the line below sets it to
  // the word for purchases.
  sortMusicsText->GetObject().SetActive(type != MusicSortType::Normal);
  const bool isByListens = type == MusicSortType::SortByPreviewListenCount;
  sortMusicsText->Set({.fa = isByListens ? "بازدید" : "خرید", .en = isByListens ? "Preview" : "Purchase"});
}

void CityMusicShop::OnClickSelectMusic(int id) {
  const Music* music = MusicUtil::GetMusicByID(id);
  if (!music) return;
  NoteSeen(*music);
  // The save ends some time later, when the shop may already be closed. The city's music is
  // playing again by then, so closing has no preview left to stop.
  const auto close = [this] {
    if (IsShown()) OnClickCloseMusicShop();
  };
  // If the save fails, the loading sign goes away and the shop stays open.
  CityMusic::instance->SetThisMusic(*music, WhileLoading(close), &UIManager::HideLoading);
}

void CityMusicShop::OnClickBuyMusic(int id) {
  const Music* music = MusicUtil::GetMusicByID(id);
  if (!music) return;
  {
    const Preferences::Hold hold;  // the payment and the bought song are written to the disk together
    // Payment comes first, and a song that can't be paid for is neither handed over, chosen nor
    // counted.
    if (!CityMusic::TryBuyThisMusic(*music)) return;
    MusicManager::BuyMusicByID(id);
  }
  // Lets the song's row swap its buy button before the city's settings are saved, since the song
  // is already owned.
  CityMusic::instance->changed.Invoke();
  OnClickSelectMusic(id);
  CountSong("purchase", id);
}

void CityMusicShop::OnclickPlayPreview(int id) {
  Music* music = MusicUtil::GetMusicByID(id);
  if (!music) return;
  NoteSeen(*music);
  CityMusic::instance->PlayMusic(id, true);
  UIManager::instance->ShowLoading(true);
  // Hides the loading sign when the song is loaded. This also happens if the player has closed the shop meanwhile.
  CityManager::instance->StartRoutine([=]() -> Routine {
    co_await While([] { return CityMusic::instance->musicPlayerHelper->isLoading; });
    // Raises the count shown on this device without asking the server again. If the preview was
    // stopped or replaced while loading, the id no longer matches and nothing is added.
    if (CityMusic::instance->playingMusicPreviewID == id) ++music->listenCount;
    CityMusic::instance->changed.Invoke();
    UIManager::HideLoading();
  });
  // Sent without waiting for the file to load, so the server is told of the tap even if the count
  // above stays as it was.
  CountSong("listen", id);
}

}  // namespace veloria
