/*
 * Builds the shared lists of songs and their categories from the game data and answers questions
 * about them. `Init` reads both lists, enters each song's id in its category and only then looks
 * for new songs, because the categories' flags depend on those ids. `SetMusicsStatistics` later
 * fills in how often songs were heard and bought. The single songs and categories that `MusicUtil`
 * finds are pointers into the lists, so a change made through them changes the lists themselves.
 */
#include "ui/music/MusicManager.h"

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "player/cosmetics/ShopInfo.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

VELORIA_AT_START { StartSteps::Register("MusicManager.Init", &MusicManager::Init); }

// The preference that lists the songs which existed when the game was last started.
constexpr const char* knownKey = "all_music";

// A missing record is logged and then treated like an empty one, so callers can loop over the
// result without a check. The empty list is static because the returned reference must outlive the
// call.
const std::vector<Challenge::Step>& StepsOf(std::string_view record) {
  static const std::vector<Challenge::Step> none;
  if (const Challenge* found = Challenge::Find(Configuration::GameData(), record)) return found->steps;
  log::Error(std::string(record) + " Key Not Found In GameData");
  return none;
}

void ReadCategories() {
  for (const Challenge::Step& step : StepsOf("music_category")) {
    MusicManager::musicCategories.push_back(
        {.id = step.name, .name = ChallengeStepUtil::WordsIn(step, "name"), .imageUrl = step.Text("image_url")});
  }
}

void ReadMusics() {
  for (const Challenge::Step& step : StepsOf("music_data")) {
    // If the price of a song can't be read, leaves this song out of the list and goes on with the others.
    log::Guard("MusicManager Err, song " + step.name, [&] {
      // The whole song is put together before it is added, so a price that can't be read leaves no
      // half-filled entry behind.
      MusicManager::musics.push_back({.id = step.Number("item_id"),
                                      .price = ParseNumber<int>(step.price),
                                      .name = ChallengeStepUtil::WordsIn(step, "name"),
                                      .artistName = ChallengeStepUtil::WordsIn(step, "title"),
                                      .priceType = static_cast<SouvenirPriceType>(step.Number("price_type")),
                                      .categoryID = step.Text("category_type"),
                                      .imageUrl = step.Text("image_url"),
                                      .fileUrl = step.Text("file_url"),
                                      .previewFileUrl = step.Text("preview_file_url"),
                                      .linkUrl = step.Text("link_url")});
    });
  }
}

bool HasNewMusicIn(const MusicCategory& category) {
  return std::ranges::any_of(category.musicIDs,
                             [](int id) { return std::ranges::count(MusicManager::newMusicIDs, id) > 0; });
}

// Finds the songs that were added since the game was last started. When the game is started for the first time, no song
// counts as new.
void FindNewMusics() {
  Json all = Json::List();
  for (const Music& music : MusicManager::musics) all.Add(music.id);
  if (Preferences::Has(knownKey)) {
    log::Guard(knownKey, [&] {
      const Json known = Json::Parse(Preferences::GetString(knownKey));
      for (const Json& id : all.Entries()) {
        // If the stored list is [1,2] and the game now has 1, 2 and 5, only 5 counts as new. If
        // the stored text can't be parsed, the guard ends this step and no song counts as new.
        if (std::ranges::count(known.Entries(), id) == 0) MusicManager::newMusicIDs.push_back(id.As<int>());
      }
    });
  }
  for (MusicCategory& category : MusicManager::musicCategories) category.hasNewMusic = HasNewMusicIn(category);
  // Must come after the comparison, which needs the old list. From now on the current songs count
  // as known, so the next `Init` doesn't report them as new again.
  Preferences::SetString(knownKey, all.Write());
}

}  // namespace

std::vector<MusicStatistics> MusicStatistics::ReadList(std::string_view reply) {
  std::vector<MusicStatistics> list;
  const Json read = Json::Parse(reply);
  for (const Json& entry : read["music_statistics"].Entries()) {
    list.push_back(
        {entry.GetChecked("music_id", 0), entry.GetChecked("listen_count", 0), entry.GetChecked("purchase_count", 0)});
  }
  return list;
}

void MusicManager::Init() {
  musicCategories.clear();
  musics.clear();
  newMusicIDs.clear();
  ReadCategories();
  ReadMusics();
  for (const Music& music : musics) {
    // A song whose category doesn't exist stays in the list of songs but belongs to no category.
    if (MusicCategory* category = MusicUtil::GetMusicCategoryByID(music.categoryID)) {
      category->musicIDs.push_back(music.id);
    }
  }
  FindNewMusics();
}

void MusicManager::SetMusicsStatistics(const std::vector<MusicStatistics>& musicStatisticsList) {
  // The loop below adds to these sums, so without the reset a second call would count everything
  // twice. Two songs heard 10 and 5 times give their category 15.
  for (MusicCategory& category : musicCategories) category.listenCount = category.purchaseCount = 0;
  for (Music& music : musics) {
    const MusicStatistics* found = FindBy(musicStatisticsList, &MusicStatistics::MusicID, music.id);
    // A song that the statistics don't mention gets 0 instead of keeping its number from an
    // earlier call.
    music.listenCount = found ? found->ListenCount : 0;
    music.purchaseCount = found ? found->PurchaseCount : 0;
    if (MusicCategory* category = MusicUtil::GetMusicCategoryByID(music.categoryID)) {
      category->listenCount += music.listenCount;
      category->purchaseCount += music.purchaseCount;
    }
  }
}

void MusicManager::BuyMusicByID(int id) {
  ShopInfo::instance->GrantMusic(id);
  ShopInfo::instance->SaveShopData();
}

// Leaves the category's flag as it is. To update that too, call
// `CheckForDisablingHasNewMusicFlagForMusicCategory` afterwards.
bool MusicManager::CanRemoveThisMusicFromNewMusicsList(int id) { return std::erase(newMusicIDs, id) > 0; }

void MusicManager::CheckForDisablingHasNewMusicFlagForMusicCategory(int categoryIndex) {
  // The index must belong to an existing category. The -1 that `GetMusicCategoryIndexByID` gives
  // for an unknown id becomes a huge number in the cast, and `at` then throws.
  MusicCategory& category = musicCategories.at(static_cast<std::size_t>(categoryIndex));
  category.hasNewMusic = HasNewMusicIn(category);
}

Music* MusicUtil::GetMusicByID(int id) { return FindBy(MusicManager::musics, &Music::id, id); }

MusicCategory* MusicUtil::GetMusicCategoryByID(std::string_view id) {
  return FindBy(MusicManager::musicCategories, &MusicCategory::id, id);
}

int MusicUtil::GetMusicCategoryIndexByID(std::string_view id) {
  const MusicCategory* category = GetMusicCategoryByID(id);
  // The category found lies in the vector itself, so its distance from the first element is its
  // index: the third category gives 2.
  return category ? static_cast<int>(category - MusicManager::musicCategories.data()) : -1;
}

// Returns copies in the order of the full list. They stay valid when the songs are loaded again,
// but changes to them don't reach the list.
std::vector<Music> MusicUtil::GetCategoryAllMusics(std::string_view id) {
  std::vector<Music> found;
  std::ranges::copy_if(MusicManager::musics, std::back_inserter(found),
                       [&](const Music& music) { return music.categoryID == id; });
  return found;
}

}  // namespace veloria
