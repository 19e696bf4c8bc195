/*
 * Shows and hides the menu's tiles by name and sets the numbers on their badges. A tile that is
 * wanted but covered by a rival stays in `wanted_`, so it can appear once the rival is withdrawn.
 */
#include "menu/MenuSigns.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(MenuSigns)

void MenuSigns::Show(const std::string& sign, bool isWanted) {
  if (isWanted) {
    wanted_.insert(sign);
  } else {
    wanted_.erase(sign);
  }
  Object& place = *GetObject().Get(sign).Parent();
  // A tile that lies directly in the row shares its place with no rival.
  if (&place == &GetObject()) return GetObject().Get(sign).SetActive(isWanted);
  bool isFree = true;
  for (Object* rival : place.Children()) {
    const bool isShown = isFree && wanted_.contains(rival->name);
    rival->SetActive(isShown);
    isFree = isFree && !isShown;
  }
  place.SetActive(!isFree);
}

void MenuSigns::Mark(const std::string& sign, int number) {
  Object& badge = GetObject().Get(sign + "/badge");
  // Zero hides the badge; its label is written all the same.
  badge.SetActive(number != 0);
  badge.Get("label").Get<Text>().text = std::to_string(number);
}

}  // namespace veloria
