/*
 * Checks how songs are recognised as new and how their counts add up in their categories. The
 * manager keeps its songs in static lists, so the tests change the saved preferences or hand over
 * statistics and then read these lists. Init compares the songs with the saved ones and must run
 * again after the preferences change.
 */
#include "ui/music/MusicManager.h"

#include "player/cosmetics/ShopInfo.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class MusicTest : public MainScene {
 protected:
  static std::vector<bool> CategoriesWithNews() {
    std::vector<bool> news;
    for (const MusicCategory& category : MusicManager::musicCategories) news.push_back(category.hasNewMusic);
    return news;
  }
};

TEST_F(MusicTest, OnlyAddedSongsAreNewAndLightTheirCategory) {
  EXPECT_EQ(MusicManager::musics.size(), 6u);
  EXPECT_THAT(MusicManager::newMusicIDs, testing::IsEmpty()) << "the first start knows nothing older";
  // Of the six songs, 2 and 5 are missing from this list, so these two are new.
  Preferences::SetString("all_music", "[1,3,4,6]");
  MusicManager::Init();
  EXPECT_EQ(MusicManager::newMusicIDs, (std::vector{2, 5}));
  const int category = MusicUtil::GetMusicCategoryIndexByID(MusicUtil::GetMusicByID(2)->categoryID);
  // Songs 2 and 5 share a category. It stays lit after the first is heard and goes dark after the
  // second. Removing a song again returns false.
  for (const auto& [heard, isLit] : {std::pair(2, true), std::pair(5, false)}) {
    EXPECT_TRUE(MusicManager::CanRemoveThisMusicFromNewMusicsList(heard));
    EXPECT_FALSE(MusicManager::CanRemoveThisMusicFromNewMusicsList(heard));
    MusicManager::CheckForDisablingHasNewMusicFlagForMusicCategory(category);
    EXPECT_EQ(MusicManager::musicCategories[static_cast<std::size_t>(category)].hasNewMusic, isLit);
  }
  MusicManager::Init();
  EXPECT_THAT(CategoriesWithNews(), testing::Each(false));
}

TEST_F(MusicTest, CountsBelongToSongsAndTheirCategories) {
  // Song 99 doesn't exist and is ignored. The next list replaces these counts instead of adding to
  // them, so the category has 4 + 3 = 7, and the missing purchase count becomes 0.
  MusicManager::SetMusicsStatistics({{2, 5, 1}, {5, 7, 2}, {99, 9, 9}});
  MusicManager::SetMusicsStatistics(MusicStatistics::ReadList(
      R"({"music_statistics":[{"music_id":5,"listen_count":3,"purchase_count":1},{"music_id":2,"listen_count":4}]})"));
  EXPECT_EQ(MusicUtil::GetMusicByID(2)->listenCount, 4);
  EXPECT_EQ(MusicUtil::GetMusicByID(2)->purchaseCount, 0);
  const MusicCategory& category = *MusicUtil::GetMusicCategoryByID(MusicUtil::GetMusicByID(2)->categoryID);
  EXPECT_EQ(category.listenCount, 7);
  MusicManager::BuyMusicByID(2);
  MusicManager::BuyMusicByID(2);
  EXPECT_EQ(ShopInfo::instance->purchaseMusicsId, std::vector{2});
}

}  // namespace
}  // namespace veloria
