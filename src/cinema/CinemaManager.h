#pragma once

#include <functional>

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"

namespace veloria {

class Button;
class CinemaPage;
class VideoHelper;

// Manages the cinema, the game's page for films and news: loads its content and opens the page. Other screens can open
// the page and then do something there, such as showing the item with the number 17:
//
//   CinemaManager::instance->OpenAnd([](CinemaManager& cinema) { cinema.ShowContent(17); });
class CinemaManager : public Component {
 public:
  // The shortest time between two requests for the cinema's content, in seconds.
  static constexpr double delayBetweenRefresh = 10;
  static inline Ref<CinemaManager> instance;

  Ref<Button> cinemaButton;

  // The setting that switches the cinema on. 0 means that there is no cinema; so does a value that can't be read.
  static int CinemaStatus();
  // Whether the cinema's content has been loaded, so that its page can be opened.
  bool IsOpen() const { return feed_.HasCome(); }

  void Init();
  // Loads the cinema's content. With `canCheckNewData`, also marks the cinema's button in the menu if there is
  // something new for the player.
  void GetData(bool canCheckNewData);
  // Loads the cinema's content again if its page is open, but at most once every ten seconds. `clearCache` also
  // downloads all pictures again.
  void Refresh(bool clearCache);

  // Opens the cinema's page at its top, and marks all its content as seen. `OpenAnd` then calls `then`.
  void OpenCinemaPanel() { OpenAnd({}); }
  void OpenAnd(std::function<void(CinemaManager& cinema)> then);
  // Marks everything in the cinema as seen, so that the menu no longer announces it as new.
  void SetData();

  // Scrolls the cinema's page to the film or news item with this id, and opens it. Does nothing if the page doesn't
  // have it.
  void ShowContent(int contentId);
  // Shows the film that explains the game.
  void ShowTutorial();
  // Lists the running games on a map, so that the player can watch one of them.
  void ShowLiveRooms(const std::string& gameMode);

  // Shows a film, picture or news item of the cinema over the page.
  void Show(const CinemaFeed::Item& item);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Read(const std::string& reply, bool canCheckNewData);
  void OpenDoors(bool areOpen);
  void OnVideoFinished(int contentId);

  CinemaFeed feed_;
  Ref<CinemaPage> page_;
  Ref<VideoHelper> video_;
  double refreshedAt_ = 0;
};

}  // namespace veloria
