#pragma once

#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class BeadRing;
class Image;
class Translation;

// The page that covers the screen while the game waits for something, such as a connection, and tells the player what
// it is.
class WaitPage : public Component, public BackStep {
 public:
  enum class Sign { Online, LinkLost, Return };

  Ref<Translation> title;
  Ref<Translation> text;
  Ref<Image> sign;
  Ref<BeadRing> ring;
  Ref<Object> speed;               // the button that hurries a replay
  std::vector<Ref<Image>> arrows;  // the arrows on that button; the more of them are lit, the faster the replay runs

  // Covers the screen with a page that shows these words, the first line in large letters.
  void Show(const Words& words, Sign sign = Sign::Online, bool canHurry = false);
  // Shows these last words for so many seconds, then closes the page.
  void CloseAfter(const Words& words, float seconds);
  void Close() { GetObject().SetActive(false); }
  // Closes the waiting page, but not before its last words were shown for long enough.
  void Finish();
  // Called by the back key: gives up the way into the online lobby; at other times it does nothing.
  bool StepBack() override;

  void Update() override;
  static void Describe(Type& type);

 private:
  RoutineHandle closing_;
};

}  // namespace veloria
