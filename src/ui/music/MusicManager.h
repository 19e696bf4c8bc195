#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// A song that players can buy and play in their cities.
struct Music {
  int id = 0;
  int price = 0;
  int listenCount = 0;
  int purchaseCount = 0;
  Words name;
  Words artistName;
  SouvenirPriceType priceType = SouvenirPriceType::None;
  std::string categoryID;
  std::string imageUrl;
  std::string fileUrl;
  std::string previewFileUrl;
  std::string linkUrl;
};

struct MusicCategory {
  std::string id;
  Words name;
  std::string imageUrl;
  int listenCount = 0;  // how many times players have listened to songs of this category
  int purchaseCount = 0;
  std::vector<int> musicIDs;
  bool hasNewMusic = false;
};

// How often all players together have listened to a song and bought it.
struct MusicStatistics {
  int MusicID = 0;
  int ListenCount = 0;
  int PurchaseCount = 0;

  // Reads the server's list of how often each song was played and bought. Throws Error if the text can't be read.
  static std::vector<MusicStatistics> ReadList(std::string_view reply);
};

enum class MusicSortType { Normal, SortByPreviewListenCount, SortByPurchaseCount };

// The list of all songs, and of those that were added since the game was last started.
class MusicManager {
 public:
  static inline std::vector<MusicCategory> musicCategories;
  static inline std::vector<Music> musics;
  static inline std::vector<int> newMusicIDs;

  static void Init();

  static void SetMusicsStatistics(const std::vector<MusicStatistics>& musicStatisticsList);
  // Marks a song as bought. This function takes no money.
  static void BuyMusicByID(int id);

  // Marks a song as not new any more. Gives false if it wasn't new.
  static bool CanRemoveThisMusicFromNewMusicsList(int id);
  static void CheckForDisablingHasNewMusicFlagForMusicCategory(int categoryIndex);
};

// Finds songs and categories of songs. The functions return null if nothing was found. Their pointers become invalid
// when the list of songs is loaded again.
class MusicUtil {
 public:
  static Music* GetMusicByID(int id);
  static MusicCategory* GetMusicCategoryByID(std::string_view id);
  // Returns the position of a category in the list of all categories of songs, or -1 if there is no such category.
  static int GetMusicCategoryIndexByID(std::string_view id);
  static std::vector<Music> GetCategoryAllMusics(std::string_view id);
};

}  // namespace veloria
