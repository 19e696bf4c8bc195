#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

class Button;
class ScrollRect;
class Translation;

// The rules of the talk rooms, in which players only talk. All players must accept them before they enter their first
// talk room, and can read them again later.
class ZoruZadaRules : public Component {
 public:
  Ref<Object> panel;
  Ref<ScrollRect> scroller;
  Ref<Translation> rules;
  Ref<Object> tick;  // the tick in the checkbox by which the player accepts the rules of the talk rooms
  Ref<Object> check;
  Ref<Button> accept;
  Ref<Object> bottomScrollerBtn;

  // Asks the player to accept the rules of the talk rooms, if necessary. `onDone` is called when the player may enter.
  static void Show(std::function<void()> onDone);
  static void Read();

  void Check();
  void Accept();
  void MoveToBottom();

  void Update() override;
  static void Describe(Type& type);

 private:
  // Loads the rules of the talk rooms from the server and passes them to `onDone`. The text is empty if they can't be
  // loaded.
  static void Fetch(std::function<void(ZoruZadaRules&, const std::string& text)> onDone);
  // Shows the rules of the talk rooms. If `onDone` is given, the player must accept them.
  void Open(const std::string& text, std::function<void()> onDone);

  std::function<void()> onDone_;
  bool glidesDown_ = false;
};

}  // namespace veloria
