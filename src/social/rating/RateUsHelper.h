#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// Asks the player now and then, after an online game, how they like the app. Five stars lead to the app store's page,
// fewer to a message for the developers. Players who have rated the app aren't asked again.
class RateUsHelper : public Component {
 public:
  static inline Ref<RateUsHelper> instance;

  std::vector<Ref<Image>> stars;
  Ref<Translation> description;
  // In the dialog that asks for a rating: the text field for a message to the developers, and its button.
  Ref<Object> getHelp;
  Ref<Object> confirmBtn;

  // Whether the player can rate the game in the app store for which this version was built.
  static bool CanShowRate();
  // Called when the player has won an online game. Allows the game to ask for a rating, at most every five days.
  static void CheckRatingPanel();
  static bool CanShowRateUs();
  // Asks the player for a rating if enough time has passed since the last question. With `alwaysShow` also asks those
  // who have already rated the game.
  static void ShowRatingPanel(bool alwaysShow);
  static void OpenRatingPanel();
  // Asks the player to rate the game after they have won online and seen their prizes. Returns false if the player
  // isn't asked this time.
  static bool AskAfterWin();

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

// A button with which the player can rate the game at any time. It is only shown if the app store for which this
// version was built can be opened.
class RatingButton : public Component {
 public:
  void Press() { RateUsHelper::OpenRatingPanel(); }
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
