#pragma once

#include "lists/PooledList.h"
#include "music/MusicManager.h"

namespace veloria {

class Image;
class MusicCover;
class Text;
class Translation;

// What a category and a song look like in the shop.
class CityMusicTile : public Component {
 public:
  Ref<Translation> titleText;
  Ref<Text> viewCountsText;
  Ref<Text> purchaseCountsText;
  Ref<MusicCover> cover;
  Ref<Object> newBadgeObj;

  static void Describe(Type& type);

 protected:
  // For either kind of record.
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
  // Leaves out those without songs.
  void LoadCategories(Reload how);
};

// A song: to be heard, to be bought, and to be chosen by its owner.
class CityMusicsCellViewRow : public CityMusicTile {
 public:
  Ref<Translation> artistNameText;
  Ref<Object> selectButtonObj;
  Ref<Object> buyButtonObj;
  Ref<Object> selectedObj;  // it is the city's song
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
  // A song can be heard once its cover is here.
  void ShowKeys();

  int id_ = -1;
};

class CityMusicsController : public PooledList<Music, CityMusicsCellViewRow, &Music::id> {
 public:
  // The greatest first.
  void LoadMusics(std::vector<Music> musics, MusicSortType type, Reload how);
};

}  // namespace veloria
