#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The sheet at the foot of a city. It comes up with one of its contents, for which the town makes room, and stands for
// the keys that open them.
class CitySheet : public Component {
 public:
  // By their names: what the sheet shows, the sign of it at its key, and what else belongs to it.
  Ref<Object> contents;
  Ref<Object> keys;
  Ref<Object> titles;
  Ref<Object> town;  // shrinks and moves up
  Ref<Object> arrows;
  Ref<Object> closeSheet;
  Event<const std::string&> opened;

  // A visitor has the keys in sight, and more of them.
  void SetUp(bool isVisitor);
  // A content's key opens it, also in the place of another one, and closes it.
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
  float closedHeight_ = 0;  // what is seen of it while it is closed
  float part_ = 0;          // how far it is open
  Vec2 openAt_;
  Vec2 arrowsAt_;
};

}  // namespace veloria
