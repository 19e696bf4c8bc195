#pragma once

#include "engine/Component.h"
#include "maps/CategoryModel.h"

namespace veloria {

class Image;
class Text;
class Translation;

// The tab of one kind of game below the list of its maps.
class CategoryItem : public Component {
 public:
  CategoryModel model;
  int categoryIndex = 0;  // from 1
  int levelNeed = 0;      // that of its easiest map
  bool hasMaps = false;

  Ref<Image> iconImage;
  Ref<Translation> title;
  Ref<Text> titleText;
  Ref<Object> current;  // shown on the tab whose maps are listed
  Ref<Object> locked;

  void Init(int index, CategoryModel category);
  // What the player may do with it now.
  void Refresh(int playerLevel);
  void ShowCurrent(bool isCurrent);
  bool CanOpen(int playerLevel) const;

  void OnClickCategory();
  static void Describe(Type& type);
};

}  // namespace veloria
