#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// Asks the player now and then, after an online game, how they like the app. Five stars lead to the app store's page,
// fewer to a message for the developers. Players who have rated the app aren't asked again.
class RateUsHelper : public Component {
 public:
  static inline Ref<RateUsHelper> Instance;

  std::vector<Ref<Image>> stars;
  Ref<Translation> description;
  Ref<Object> getHelp;  // the field for a message to the developers, and its button
  Ref<Object> confirmBtn;

  // Whether the app store of this build can be opened for a rating.
  static bool CanShowRate();
  // Called when the player has won an online game. Allows the question for a rating, at most every five days.
  static void CheckRatingPanel();
  static bool CanShowRateUs();
  // Whether the player will be asked for a rating after their next win.
  static bool IsDue();
  // Asks the player for a rating if enough time has passed since the last question. With `alwaysShow` also asks those
  // who have already rated the game.
  static void ShowRatingPanel(bool alwaysShow);
  static void OpenRatingPanel();
  // Asks for a rating after an online game that the player has won, once they have seen their prizes. Returns false
  // when they aren't asked now; otherwise `onAnswered` is called after their answer.
  static bool AskAfterWin(std::function<void()> onAnswered);

  void OnClickStar(int index);
  void OnClickSkip();
  void OnClickConfirmBtn();
  void OnClickGetHelpBtn();

  void Awake() override;
  static void Describe(Type& type);

 private:
  static void Show();
  // Closes the window for the rating, and clears it for the next time.
  void Close();
};

// A button that asks for a rating at once. It is only shown if the app store of this build can be opened for that.
class RatingButton : public Component {
 public:
  void Press() { RateUsHelper::OpenRatingPanel(); }
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
