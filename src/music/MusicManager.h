#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// A song that can be played in a city.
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
  int listenCount = 0;  // how often players have listened to the songs of this category, all songs together
  int purchaseCount = 0;
  std::vector<int> musicIDs;
  bool hasNewMusic = false;
};

// How often all players together have listened to a song and bought it.
struct MusicStatistics {
  int MusicID = 0;
  int ListenCount = 0;
  int PurchaseCount = 0;

  // Reads the services' statistics about songs. Throws Error if that is impossible.
  static std::vector<MusicStatistics> ReadList(std::string_view reply);
};

enum class MusicSortType { Normal, SortByPreviewListenCount, SortByPurchaseCount };

// The catalogue of songs, and which of them came since the last start.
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

// Finds songs and categories. The pointers are valid until the catalogue is read again, and null if nothing was found.
class MusicUtil {
 public:
  static Music* GetMusicByID(int id);
  static MusicCategory* GetMusicCategoryByID(std::string_view id);
  // The place of a category in the catalogue, or -1 if there is no such category.
  static int GetMusicCategoryIndexByID(std::string_view id);
  static std::vector<Music> GetCategoryAllMusics(std::string_view id);
};

}  // namespace veloria
