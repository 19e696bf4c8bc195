#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Image;
class RemoteImage;
class Translation;

// Shows a message about the tournament, with the tournament's badge.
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

// The tournament in the main menu: the button with the main prize, the window that it opens, and the messages about new
// points. This class also makes games and gifts count for the tournament.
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

  std::vector<Picture> prizes_;  // the pictures of the main prizes; if there are several, they are shown in turn
  bool takesPoints_ = false;
  int points_ = 0;  // tournament points that were won, but not shown to the player yet
  bool flies_ = false;
  RoutineHandle telling_;
};

}  // namespace veloria
