#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

class Button;
class ScrollRect;
class Text;

// The rules of Daro Rize, which everybody has to accept before his first room there.
class ZoruZadaRules : public Component {
 public:
  Ref<ScrollRect> scroller;
  Ref<Text> rules;
  Ref<Object> check;
  Ref<Button> accept;
  Ref<Object> bottomScrollerBtn;

  // Asks for consent where it is due; `onDone` is called when he may go on.
  static void Show(std::function<void()> onDone);

  void Check();
  void Accept();
  void MoveToBottom();

  void Update() override;
  static void Describe(Type& type);

 private:
  void Open(const std::string& text, std::function<void()> onDone);

  std::function<void()> onDone_;
};

}  // namespace veloria
