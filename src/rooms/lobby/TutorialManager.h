#pragma once

#include <functional>

#include "engine/Component.h"
#include "games/maps/MapInfo.h"
#include "ui/Panels.h"

namespace veloria {

class Text;
class Translation;

// Explains in a few pictures how a game is played. The explanation is offered before the player's first game of each
// kind.
class TutorialManager : public Component {
 public:
  static inline Ref<TutorialManager> instance;

  Ref<Object> popupTutorial;  // the window that asks whether the player wants to see the tutorial
  Ref<Translation> question;
  Ref<Object> decline;
  Ref<Object> tutorialStep;  // the window with the pages of the tutorial
  Ref<Translation> stepText;
  Ref<Object> pictures;       // the pictures of a tutorial page, one or several side by side
  Ref<Object> plays;          // what moves on some pages in place of pictures
  Ref<Translation> gameName;  // the name of the game, on the tutorial's first picture
  Ref<Text> pageNumber;
  Ref<Object> previousButton;
  Ref<Object> next;
  Ref<Translation> nextBtnText;
  // Before a game these two take the places of `next` and `previousButton` as soon as the player knows enough to begin.
  Ref<Object> begin;
  Ref<Object> more;

  // Offers the tutorial if the player hasn't seen it. `onDone` is called once when the game may start, but never if the
  // player goes back. It hears whether the tutorial was offered.
  void ShowTutorial(MapType mapType, std::function<void(bool wasOffered)> onDone, bool hasOldRules = false);
  // Shows the game's tutorial without asking the player first. Does nothing if the game has no tutorial.
  void StartTutorial(MapType mapType, bool hasOldRules);
  // Called when the player taps the button for the rules during a game. Shows the rules of this game, or those of the
  // talk room in which the player is.
  void ReadAtTable();
  static bool Has(MapType mapType);
  // Called when the player presses the back key during the tutorial. Closes the tutorial and returns to the list of
  // maps.
  void GoBack();

  static void Describe(Type& type);

 private:
  struct Slide;
  struct Tutorial;
  static const std::vector<Tutorial>& Tutorials();
  static const Tutorial* Find(MapType mapType, bool hasOldRules = false);
  void OnSubmit(bool wantsToSee);
  void Finish();
  void NextTutorial();
  void PreviousTutorial() { ShowSlide(index_ - 1); }
  void Begin();
  void ShowSlides();
  void ShowSlide(std::size_t index);
  void ShowKeys();

  const Tutorial* tutorial_ = nullptr;
  std::size_t index_ = 0;
  std::function<void(bool wasOffered)> onDone_;
};

// The page that shows the tutorial. It tells TutorialManager when the player presses the back key.
class TutorialPanel : public Component, public BackListener {
 public:
  void OnBack() override { TutorialManager::instance->GoBack(); }
};

}  // namespace veloria
