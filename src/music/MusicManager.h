#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// A song that a city can play.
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
  int listenCount = 0;  // of all its songs
  int purchaseCount = 0;
  std::vector<int> musicIDs;
  bool hasNewMusic = false;
};

// How often a song was heard and bought by everybody.
struct MusicStatistics {
  int MusicID = 0;
  int ListenCount = 0;
  int PurchaseCount = 0;

  // Throws Error when the reply can't be read.
  static std::vector<MusicStatistics> ReadList(std::string_view reply);
};

enum class MusicSortType { Normal, SortByPreviewListenCount, SortByPurchaseCount };

// The songs that there are, and which of them are new since the last start.
class MusicManager {
 public:
  static inline std::vector<MusicCategory> musicCategories;
  static inline std::vector<Music> musics;
  static inline std::vector<int> newMusicIDs;

  static void Init();

  static void SetMusicsStatistics(const std::vector<MusicStatistics>& musicStatisticsList);
  // Keeps a song as bought; it costs nothing here.
  static void BuyMusicByID(int id);

  // The song isn't new any more; false when it wasn't.
  static bool CanRemoveThisMusicFromNewMusicsList(int id);
  static void CheckForDisablingHasNewMusicFlagForMusicCategory(int categoryIndex);
};

// Looks songs up. Pointers hold until the catalogue is read anew; null when there is none.
class MusicUtil {
 public:
  static Music* GetMusicByID(int id);
  static MusicCategory* GetMusicCategoryByID(std::string_view id);
  // -1 when there is none.
  static int GetMusicCategoryIndexByID(std::string_view id);
  static std::vector<Music> GetCategoryAllMusics(std::string_view id);
};

}  // namespace veloria
