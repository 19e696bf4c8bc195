#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/DateTime.h"
#include "engine/draw/Picture.h"
#include "engine/ui/MovingKeys.h"
#include "engine/ui/ScrollRect.h"
#include "ui/menu/MenuSign.h"

namespace veloria {

// The row of tiles in the menu, which show what the player can do today, such as collecting the daily reward. The tiles
// are defined in the menu's template. Each part of the game shows its own tile when it has something to offer:
//   MenuSigns::instance->Show("dailyReward", SignState::Ready());
class MenuSigns : public ScrollRect, public MovingKeys {
 public:
  static inline Ref<MenuSigns> instance;

  // Shows a tile in the menu. If its text changes all the time, like a countdown, `clock` is called each second and
  // returns the new text.
  void Show(const std::string& name, const SignState& state = {}, std::function<Words()> clock = {});
  // Shows a tile of the menu as closed until this time, by the server's clock. Then `open` is called.
  void Close(const std::string& name, DateTime opens, std::function<void()> open);
  void Hide(const std::string& name);
  // Shows on a tile the picture of the prize that can be won there.
  void ShowPrize(const std::string& name, const Picture& prize);
  // Scrolls to a tile for a moment and returns it, so that a coin or a prize can fly there.
  Object& Reveal(const std::string& name);

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnPotentialDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void LateUpdate() override;
  static void Describe(Type& type);

 protected:
  void Turn(float notches) override;

 private:
  MenuSign& Find(const std::string& name) const;
  void Arrange();
  void Go();
  Routine AwaitTiles();
  Routine ShowAll();
  Routine PointOutReady();
  void Place();
  // Scrolls the row until it is so far away from its beginning.
  Routine Glide(float goal, float seconds);
  Routine VisitTile(float way);
  // How far the row is scrolled away from its beginning now.
  float Away() const;

  Ref<Object> ways_;  // the menu's buttons above the row of tiles; they become taller while the row is empty
  std::vector<Ref<MenuSign>> signs_;
  std::vector<MenuSign*> shown_;  // the menu's tiles that are visible now, from the beginning of the row to its end
  float width_ = 0;               // the width of the visible part of the row of tiles on a phone
  float gone_ = 1;                // how far the menu's tiles have slid to their new places in the row, from 0 to 1
  float waysFrom_ = 0;
  float waysAt_ = 0;
  bool isAwaited_ = true;  // whether the menu has just opened, so that its first tiles may still come
  // Whether the menu has been shown before, and its row of tiles scrolled through once.
  bool wasShown_ = false;
  // Whether the player has moved the row of tiles. Until then it stands `away_` from its beginning.
  bool isMoved_ = false;
  float away_ = 0;
  float sinceAsked_ = 0;  // seconds since the menu's tiles with a countdown last updated their texts
  RoutineHandle gliding_;
};

}  // namespace veloria
