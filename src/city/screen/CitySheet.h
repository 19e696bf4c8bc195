#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The sheet at the lower edge of a city's screen, which slides up with one of several pages, such as the list of
// souvenirs. The city shrinks to make room for it. While the sheet is closed, visitors still see its buttons.
class CitySheet : public Component {
 public:
  // Each of these three objects has one child for every page of the sheet, with the page's name: `contents` has the
  // pages themselves, `keys` the buttons that open them, and `titles` their titles.
  Ref<Object> contents;
  Ref<Object> keys;
  Ref<Object> titles;
  Ref<Object> town;  // the picture of the city, which shrinks and moves up when the sheet opens
  Ref<Object> arrows;
  Ref<Object> closeSheet;
  Event<const std::string&> opened;

  // Prepares the closed sheet for the player who looks at the city. Visitors get the buttons that open the sheet's
  // pages; the city's owner gets the pages' titles instead.
  void SetUp(bool isVisitor);
  // Called by the button of one of the sheet's pages. Opens the page, replaces another page by it, or closes it if it
  // is open.
  void Toggle(std::string content);
  void Close();
  bool IsOpen() const { return !shown_.empty(); }

  void Awake() override;
  void Animate() override;
  static void Describe(Type& type);

 private:
  void Show(const std::string& content);
  void Place();

  std::string shown_;
  float closedHeight_ = 0;  // the height of the part of the sheet that is visible while it is closed
  float part_ = 0;          // how far the sheet is open, from 0 to 1
  Vec2 openAt_;
  Vec2 arrowsAt_;
};

}  // namespace veloria
