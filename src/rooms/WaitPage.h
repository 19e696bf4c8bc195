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
  Ref<Object> speed;  // the button on the waiting page that makes the replay of missed moves faster
  // The arrows on the `speed` button; the faster the replay runs, the more of them are lit.
  std::vector<Ref<Image>> arrows;

  // Covers the screen with a page that shows these words, the first line in large letters.
  void Show(const Words& words, Sign sign = Sign::Online, bool canHurry = false);
  // Shows these words at once for some seconds, and then closes the waiting page.
  void CloseAfter(const Words& words, float seconds);
  void Close() { GetObject().SetActive(false); }
  // Closes the waiting page. If it is showing its last message, that stays for its full time.
  void Finish();
  // Called by the back key: cancels the player's way into online play, if they are on it. Returns false if the key
  // should act on the screen below this page.
  bool StepBack() override;

  void Update() override;
  static void Describe(Type& type);

 private:
  RoutineHandle closing_;
};

}  // namespace veloria
