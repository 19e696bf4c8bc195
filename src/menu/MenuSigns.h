#pragma once

#include <string>
#include <vector>

#include "base/DateTime.h"
#include "engine/draw/Picture.h"
#include "engine/ui/MovingKeys.h"
#include "engine/ui/ScrollRect.h"
#include "menu/MenuSign.h"

namespace veloria {

// The menu's row of what goes on today. The menu's template has a line for each tile; a subject shows its own while it
// has something to offer, and says what its state is:
//   MenuSigns::instance->Show("dailyReward", SignState::Ready());
class MenuSigns : public ScrollRect, public MovingKeys {
 public:
  static inline Ref<MenuSigns> instance;

  // Words that change by themselves are asked for by `clock`, each second.
  void Show(const std::string& name, const SignState& state = {}, std::function<Words()> clock = {});
  // Closed until that moment of the server's clock, in which `open` is called.
  void Close(const std::string& name, DateTime opens, std::function<void()> open);
  void Hide(const std::string& name);
  // What one plays for.
  void ShowPrize(const std::string& name, const Picture& prize);
  // Brings a tile into view and returns it, for what is about to fly there.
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

  Ref<Object> ways_;  // above the row; they reach down into its place while it is empty
  std::vector<Ref<MenuSign>> signs_;
  std::vector<MenuSign*> shown_;  // in their order
  float width_ = 0;               // of the view on a phone
  float gone_ = 1;                // so far on the way to this order
  float waysFrom_ = 0;
  float waysAt_ = 0;
  bool wasShown_ = false;  // from its end to its beginning
  float sinceAsked_ = 0;   // for the state of those with a clock, in seconds
  RoutineHandle gliding_;
};

}  // namespace veloria
