#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Image;
class RemoteImage;
class Translation;

// Shows the player a message about the tournament, with the tournament's badge beside it.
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

// Everything about the tournament in the main menu: the button with a picture of the main prize, the page that it
// opens, and the messages about points that the player has won.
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

  // The pictures of the honour cups that the tournament's best players win; if there are several, they are shown in
  // turn.
  std::vector<Picture> prizes_;
  bool takesPoints_ = false;
  int points_ = 0;  // the tournament points that the player has won but hasn't been told about yet
  bool flies_ = false;
  RoutineHandle telling_;
};

}  // namespace veloria
