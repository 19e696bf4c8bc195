#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// Asks now and then, after an online game, how people like the game. Five stars lead to the store's page, fewer to a
// word with those who can make it better. Whoever has rated isn't asked again.
class RateUsHelper : public Component {
 public:
  static inline Ref<RateUsHelper> Instance;

  std::vector<Ref<Image>> stars;
  Ref<Translation> description;
  Ref<Object> getHelp;  // the field for a word, and its button
  Ref<Object> confirmBtn;

  // Whether the store of this build can be asked.
  static bool CanShowRate();
  // An online game was won: he may be asked, at most every five days.
  static void CheckRatingPanel();
  static bool CanShowRateUs();
  // Whether the next win is the time to ask.
  static bool IsDue();
  // Asks when it is time; if wanted, also those who have rated.
  static void ShowRatingPanel(bool alwaysShow);
  static void OpenRatingPanel();
  // After a won online game and its gains. False when nobody is asked now; else it goes on when he has answered.
  static bool AskAfterWin(std::function<void()> onAnswered);

  void OnClickStar(int index);
  void OnClickSkip();
  void OnClickConfirmBtn();
  void OnClickGetHelpBtn();

  void Awake() override;
  static void Describe(Type& type);

 private:
  static void Show();
  // He has answered: next time it begins anew.
  void Close();
};

// Asks at once, where the store of this build can be asked.
class RatingButton : public Component {
 public:
  void Press() { RateUsHelper::OpenRatingPanel(); }
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
