#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

class Button;
class ScrollRect;
class Translation;

// The rules of Daro Rize, which everybody has to accept before his first room there, and may read again.
class ZoruZadaRules : public Component {
 public:
  Ref<Object> panel;
  Ref<ScrollRect> scroller;
  Ref<Translation> rules;
  Ref<Object> tick;  // says that he accepts
  Ref<Object> check;
  Ref<Button> accept;
  Ref<Object> bottomScrollerBtn;

  // Asks for consent where it is due; `onDone` is called when he may go on.
  static void Show(std::function<void()> onDone);
  static void Read();

  void Check();
  void Accept();
  void MoveToBottom();

  void Update() override;
  static void Describe(Type& type);

 private:
  // Calls back with the text, which is empty when there is none to be had.
  static void Fetch(std::function<void(ZoruZadaRules&, const std::string& text)> onDone);
  // Without `onDone` there is nothing to accept.
  void Open(const std::string& text, std::function<void()> onDone);

  std::function<void()> onDone_;
  bool glidesDown_ = false;
};

}  // namespace veloria
