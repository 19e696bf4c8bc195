#pragma once

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class Opacity;
class Translation;

// A gift's tile in the main menu. While there is nothing to have it is dimmed, takes no tap, and says why.
class MenuGift : public Component {
 public:
  void ShowReady(const Words& words);
  void ShowClosed(const Words& words);
  // It was taken, and there is the next one tomorrow.
  void ShowTaken();
  // Without the services nobody knows whether there is one.
  void ShowOffline();
  // It opens at a level that the player hasn't reached.
  void ShowLevel(int level);

  static void Describe(Type& type);

 private:
  void Show(bool isReady, const Words& words);

  Ref<Object> badge_;
  Ref<Object> ready_;
  Ref<Object> closed_;
};

}  // namespace veloria
