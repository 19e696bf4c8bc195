#pragma once

#include "ui/Panels.h"
#include "ui/music/MusicManager.h"

namespace veloria {

class CityMusicCategoriesController;
class CityMusicsController;
class Translation;

// The shop in which the owner of a city chooses its song: first the categories, then the songs of one of them.
class CityMusicShop : public Component, public BackListener {
 public:
  static inline Ref<CityMusicShop> instance;

  Ref<Object> musicShopCategoriesParentObj;
  Ref<Object> musicShopMusicsParentObj;
  Ref<Translation> musicShopCategoriesHeaderText;
  Ref<Translation> about;  // in the shop for the city's music: the heading above the list of categories or songs
  Ref<Object> musicShopReturnToCategoriesButtonObj;
  Ref<CityMusicCategoriesController> cityMusicCategoriesController;
  Ref<CityMusicsController> cityMusicsController;
  Ref<Object> sortMusicsButtonObj;
  Ref<Translation> sortMusicsText;

  void OnClickOpenMusicShop();
  void SelectMusicCategory(std::string id);
  void OnClickSortMusics();
  void OnClickBackToMusicCategories();
  void OnClickCloseMusicShop();

  // --- Buttons for a song, by its id; an unknown id does nothing ---
  void OnClickSelectMusic(int id);
  void OnClickBuyMusic(int id);
  void OnclickPlayPreview(int id);

  void OnBack() override;
  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowCategories(bool isShown);
  void ShowMusics(bool isFromStart);
  void Sort(MusicSortType type);

  // The category that was opened last, even if the player has gone back to the list of categories.
  std::string shownCategory_;
  MusicSortType musicSortType_ = MusicSortType::Normal;
};

}  // namespace veloria
