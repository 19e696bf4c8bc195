#pragma once

#include <concepts>
#include <string>

#include "engine/World.h"
#include "ui/Panels.h"
#include "ui/popups/Toast.h"

namespace veloria {

// The central object of the user interface in the main scene. It manages the open panels and the short messages at the
// top of the screen.
class UIManager final : public Component, public Panels, public Toast {
 public:
  static inline Ref<UIManager> instance;

  void Awake() override;
  void Update() override;
  void ExitApp() { World::Get().Quit(); }
  static void Describe(Type& type);

  // Hides the cover that is shown while the game waits for a server's answer. This is a static function, so that it can
  // be passed as a callback.
  static void HideLoading() { instance->ShowLoading(false); }

  // Writes a number as the game shows it: "1234567" becomes "1,234,567", "2.345" becomes "2.35"; a text that isn't a
  // number stays as it is.
  static std::string SetNut(const std::string& number);
  static std::string SetNut(int number);
};

// Covers the page until an answer comes: gives a callback which uncovers it and then calls `onAnswer`, with the answer
// if `onAnswer` takes it. A request with a second callback for errors needs one for each.
template <typename Function>
auto WhileLoading(Function onAnswer) {
  UIManager::instance->ShowLoading(true);
  return [onAnswer = std::move(onAnswer)](const auto&... answer) {
    UIManager::HideLoading();
    if constexpr (std::invocable<const Function&>) {
      onAnswer();
    } else {
      onAnswer(answer...);
    }
  };
}

}  // namespace veloria
