#pragma once

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"

namespace veloria {

class Button;
class CinemaPage;
class VideoHelper;

// The cinema's feed and the ways into its page. Whoever leads there from elsewhere says what is to follow:
//
//   CinemaManager::Instance->OpenAnd([](CinemaManager& cinema) { cinema.ShowContent(17); });
class CinemaManager : public Component {
 public:
  static constexpr double delayBetweenRefresh = 10;  // seconds
  static inline Ref<CinemaManager> Instance;

  Ref<Button> cinemaBtn;  // in the menu

  // 0: there is no cinema now, which is also what an unreadable setting means.
  static int CinemaStatus();
  // The feed has come since the start: the doors are open.
  bool IsOpen() const { return feed_.HasCome(); }

  void Init();
  // Reads the feed. `canCheckNewData` marks the door in the menu when there is more than the player has seen.
  void GetData(bool canCheckNewData);
  // Only while the page is open, and not too often. `clearCache` also fetches the pictures again.
  void Refresh(bool clearCache);

  // The door: opens the page from its start, with all that is new marked as seen. `then` follows once it is shown.
  void OpenCinemaPanel() { OpenAnd({}); }
  void OpenAnd(std::function<void(CinemaManager& cinema)> then);
  // All that there is has been seen.
  void SetData();

  // On the open page: glides to an item of a row and opens it, as a tap does. Does nothing when no row has it.
  void ShowContent(int contentId);
  // The tour of the game.
  void ShowTutorial();
  // The running tables of a map.
  void ShowLiveRooms(const std::string& gameMode);

  // Shows an item by its kind, over the page.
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
