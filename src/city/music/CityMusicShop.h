#pragma once

#include "music/MusicManager.h"
#include "ui/Panels.h"

namespace veloria {

class CityMusicCategoriesController;
class CityMusicsController;
class Translation;

// Where the owner of a city looks for its song: first the categories, then the songs of one.
class CityMusicShop : public Component, public BackListener {
 public:
  static inline Ref<CityMusicShop> Instance;

  Ref<Object> musicShopCategoriesParentObj;
  Ref<Object> musicShopMusicsParentObj;
  Ref<Translation> musicShopCategoriesHeaderText;
  Ref<Translation> about;  // what is listed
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

  // --- A song, by its id; an unknown one does nothing ---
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

  std::string shownCategory_;  // also after going back to the categories
  MusicSortType musicSortType_ = MusicSortType::Normal;
};

}  // namespace veloria
