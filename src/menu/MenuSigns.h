#pragma once

#include <string>
#include <vector>

#include "base/DateTime.h"
#include "engine/draw/Picture.h"
#include "engine/ui/MovingKeys.h"
#include "engine/ui/ScrollRect.h"
#include "menu/MenuSign.h"

namespace veloria {

// The menu's row of tiles, which show what is going on today. The menu's template has a line for each tile. A subject
// shows its tile while it has something to offer, and tells its state:
//   MenuSigns::instance->Show("dailyReward", SignState::Ready());
class MenuSigns : public ScrollRect, public MovingKeys {
 public:
  static inline Ref<MenuSigns> instance;

  // Shows a tile. If its words change with the time, `clock` is asked for them each second.
  void Show(const std::string& name, const SignState& state = {}, std::function<Words()> clock = {});
  // Closes a tile until this moment of the server's clock. Then `open` is called.
  void Close(const std::string& name, DateTime opens, std::function<void()> open);
  void Hide(const std::string& name);
  // Shows on a tile the picture of the prize that can be won there.
  void ShowPrize(const std::string& name, const Picture& prize);
  // Scrolls to a tile and returns it, so that a coin or a prize can fly there.
  Object& Reveal(const std::string& name);

  void Awake() override;
  void OnEnable() override;
  void OnPotentialDrag(const PointerEvent& event) override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  MenuSign& Find(const std::string& name) const;
  void Arrange();
  void Go();
  Routine ShowAll();
  void GlideTo(Object& sign, float seconds);
  void Rest();

  Ref<Object> ways_;  // the buttons above the row; they use its place while it is empty
  std::vector<Ref<MenuSign>> signs_;
  std::vector<MenuSign*> shown_;  // the visible tiles, in the order of the row
  float width_ = 0;               // the width of the row's visible part on a phone
  float gone_ = 1;                // how far the tiles have moved to their new places, from 0 to 1
  float waysFrom_ = 0;
  float waysAt_ = 0;
  bool wasShown_ = false;  // whether the row has already glided from its end to its beginning
  float sinceAsked_ = 0;   // the seconds since the tiles with a clock were updated
  RoutineHandle gliding_;
};

}  // namespace veloria
