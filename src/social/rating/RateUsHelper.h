#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// Asks now and then, after an online game, how the player likes the game. Five stars lead to the store's page, fewer to
// a message for the makers. Players who have rated the game aren't asked again.
class RateUsHelper : public Component {
 public:
  static inline Ref<RateUsHelper> Instance;

  std::vector<Ref<Image>> stars;
  Ref<Translation> description;
  Ref<Object> getHelp;  // the field for the message, and its button
  Ref<Object> confirmBtn;

  // Whether the store of this build can be asked.
  static bool CanShowRate();
  // Called when an online game was won. Lets the player be asked, at most every five days.
  static void CheckRatingPanel();
  static bool CanShowRateUs();
  // Whether the player will be asked after their next win.
  static bool IsDue();
  // Asks the player for a rating if enough time has passed since the last question. With `alwaysShow` also asks those
  // who have already rated the game.
  static void ShowRatingPanel(bool alwaysShow);
  static void OpenRatingPanel();
  // Asks after an online game that was won, once the player has seen their gains. False when nobody is asked now; else
  // `onAnswered` is called when the player has answered.
  static bool AskAfterWin(std::function<void()> onAnswered);

  void OnClickStar(int index);
  void OnClickSkip();
  void OnClickConfirmBtn();
  void OnClickGetHelpBtn();

  void Awake() override;
  static void Describe(Type& type);

 private:
  static void Show();
  // Closes the window, and clears it for the next time.
  void Close();
};

// A button that asks at once. It is only shown where this build's store can be asked.
class RatingButton : public Component {
 public:
  void Press() { RateUsHelper::OpenRatingPanel(); }
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
