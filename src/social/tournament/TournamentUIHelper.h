#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Image;
class RemoteImage;
class Translation;

// Shows news of the tournament, with its badge.
void TellOfTournament(const Words& news);

// The window that is shown before the tournament begins and after its end: a picture from the server and one button.
class TournamentInfoPanel : public Component {
 public:
  Ref<RemoteImage> picture;
  Ref<Translation> okText;

  void Show(bool isOver);
  void OnClickOk();
  static void Describe(Type& type);

 private:
  std::string link_;
};

// The tournament in the menu: the sign with the main prize, the window that a tap on it opens, and the news of points.
// It also makes games and gifts count for the tournament.
class TournamentUIHelper : public Component {
 public:
  static inline Ref<TournamentUIHelper> instance;

  void OnClickMainMenuTournamentButton();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Follow();
  void ShowSign();
  void Show(const std::string& board);
  Routine ChangeTournamentCupSprite();
  Routine TellPoints();

  std::vector<Picture> prizes_;  // the pictures of the prizes; several cups take turns
  bool takesPoints_ = false;
  int points_ = 0;  // points that were counted, but not told yet
  bool flies_ = false;
  RoutineHandle telling_;
};

}  // namespace veloria
