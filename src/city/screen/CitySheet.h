#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The sheet at the foot of a city. It comes up with one of its contents, while the town makes room for it. While the
// sheet is closed, visitors still see its buttons.
class CitySheet : public Component {
 public:
  // The children of these three objects are named after the contents: each content itself, the button that opens it,
  // and its title.
  Ref<Object> contents;
  Ref<Object> keys;
  Ref<Object> titles;
  Ref<Object> town;  // the town, which shrinks and moves up
  Ref<Object> arrows;
  Ref<Object> closeSheet;
  Event<const std::string&> opened;

  // Sets the sheet up for the owner or for a visitor. Only visitors have the buttons on the sheet.
  void SetUp(bool isVisitor);
  // Called by the button of a content. Opens the content, also in place of another one, or closes it.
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
  float closedHeight_ = 0;  // how much of the sheet is seen while it is closed
  float part_ = 0;          // how far the sheet is open
  Vec2 openAt_;
  Vec2 arrowsAt_;
};

}  // namespace veloria
