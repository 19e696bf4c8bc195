#pragma once

#include "ui/lists/PooledList.h"
#include "ui/music/MusicManager.h"

namespace veloria {

class Image;
class MusicCover;
class Text;
class Translation;

// What the music shop's tiles for song categories and those for single songs have in common.
class CityMusicTile : public Component {
 public:
  Ref<Translation> titleText;
  Ref<Text> viewCountsText;
  Ref<Text> purchaseCountsText;
  Ref<MusicCover> cover;
  Ref<Object> newBadgeObj;

  static void Describe(Type& type);

 protected:
  // Shows a song category or a song in this tile.
  template <typename Shown>
  void ShowTile(const Shown& shown, bool isNew);
};

class CityMusicCategoriesCellViewRow : public CityMusicTile {
 public:
  void SetData(const MusicCategory& category);
  void OnClickSelectMusicCategory();
  static void Describe(Type& type);

 private:
  std::string id_;
};

class CityMusicCategoriesController
    : public PooledList<MusicCategory, CityMusicCategoriesCellViewRow, &MusicCategory::id> {
 public:
  // Lists the song categories, except for those without songs.
  void LoadCategories(Reload how);
};

// A song in the shop: players can listen to it, buy it, and choose it for their city.
class CityMusicsCellViewRow : public CityMusicTile {
 public:
  Ref<Translation> artistNameText;
  Ref<Object> selectButtonObj;
  Ref<Object> buyButtonObj;
  Ref<Object> selectedObj;  // in a list of songs: the mark on the song that plays in the city
  Ref<Text> priceText;
  Ref<Image> currency;
  Ref<Object> playPreviewButton;
  Ref<Object> stopPreviewButton;
  Ref<Object> previewParticleObj;

  void SetData(const Music& music);
  void OnClickSelectMusic();
  void OnClickBuyMusic();
  void OnclickPlayPreview();
  void OnclickStopPreview();
  void OnClickDeselectMusic();
  void Awake() override;
  static void Describe(Type& type);

 private:
  // Shows the song's buttons. The song can't be played before its cover picture is loaded.
  void ShowKeys();

  int id_ = -1;
};

class CityMusicsController : public PooledList<Music, CityMusicsCellViewRow, &Music::id> {
 public:
  // Lists the songs, sorted by how often they were listened to, by how often they were bought, or by their ids. The
  // highest number comes first.
  void LoadMusics(std::vector<Music> musics, MusicSortType type, Reload how);
};

}  // namespace veloria
