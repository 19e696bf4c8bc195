#pragma once

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"

namespace veloria {

class Button;
class CinemaPage;
class VideoHelper;

// Reads the cinema's feed and opens its page. Other pages that lead into the cinema say what is to happen there:
//
//   CinemaManager::Instance->OpenAnd([](CinemaManager& cinema) { cinema.ShowContent(17); });
class CinemaManager : public Component {
 public:
  static constexpr double delayBetweenRefresh = 10;  // the shortest time between two readings of the feed, in seconds
  static inline Ref<CinemaManager> Instance;

  Ref<Button> cinemaBtn;  // the cinema's button in the menu

  // The configured state of the cinema. 0 means that there is none now. A setting that can't be read counts as 0, too.
  static int CinemaStatus();
  // Whether the cinema can be opened, because its feed has come since the start.
  bool IsOpen() const { return feed_.HasCome(); }

  void Init();
  // Reads the feed. With `canCheckNewData`, marks the cinema's button in the menu if there are items that the player
  // hasn't seen.
  void GetData(bool canCheckNewData);
  // Reads the cinema's feed again, if the page is open and the last reading was some seconds ago. `clearCache` also
  // downloads the pictures again.
  void Refresh(bool clearCache);

  // Opens the page at its beginning, and counts everything new as seen. `OpenAnd` then calls `then`, once the page is
  // shown.
  void OpenCinemaPanel() { OpenAnd({}); }
  void OpenAnd(std::function<void(CinemaManager& cinema)> then);
  // Marks all items of the cinema as seen by the player.
  void SetData();

  // Scrolls the open page to an item and opens it, as a tap would. Does nothing if no row has this item.
  void ShowContent(int contentId);
  // Shows the film that explains the game.
  void ShowTutorial();
  // Shows the running tables of a map, which the player can watch.
  void ShowLiveRooms(const std::string& gameMode);

  // Shows a film, picture or news item of the cinema over the page.
  void Show(const CinemaFeed::Item& item);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Take(const std::string& reply, bool canCheckNewData);
  void OpenDoors(bool areOpen);
  void OnVideoFinished(int contentId);

  CinemaFeed feed_;
  Ref<CinemaPage> page_;
  Ref<VideoHelper> video_;
  double refreshedAt_ = 0;
};

}  // namespace veloria
