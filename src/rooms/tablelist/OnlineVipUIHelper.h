#pragma once

#include "base/Words.h"
#include "rooms/RoomList.h"
#include "rooms/tablelist/ListedRoom.h"

namespace veloria {

class CustomRoomHelper;
class LiveRoomRows;
class RoomPassword;
class Toggle;
class Translation;
class VipRoomRows;
struct CategoryModel;

// The page that lists the tables of one game map. One tab shows the tables that players can join, and the other one the
// games that they can watch.
class OnlineVipUIHelper : public RoomList {
 public:
  Ref<Translation> title;
  Ref<Translation> condition;
  Ref<Object> tabs;  // the two tabs, for tables to join and games to watch; hidden if no games can be watched
  Ref<Toggle> roomListButton;
  Ref<Toggle> visitorListButton;
  Ref<Object> hasVisitorWarning;
  Ref<Object> refreshBtn;
  Ref<VipRoomRows> rooms;
  Ref<LiveRoomRows> liveRooms;
  Ref<Translation> createText;
  Ref<Object> liveRoomsButton;  // the button that opens the cinema, where players watch films and running games

  void Open(const OnlineGameModeInfo& map) override;
  void OfferAgain(const OwnRoom& room) override;
  void Await(const HostsRoom& room) override;
  void Show(const std::vector<RealTimeRoomInfo>& list) override;
  void ShowRefusal(const Words& why) override;

  void OnClickVipRoomList(bool visitor);
  // Loads the list of tables again, and no longer waits for a friend's next table. Then the button for it is hidden for
  // some seconds.
  void UpdateRoomList();
  void OpenCreateRoomPanel();
  void GoToCinemaFromVipLobby();

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowCondition(const CategoryModel& game);
  void ShowTab(bool visitor);
  // Ends the wait for a friend's next table, and shows the usual list.
  void StopAwaiting();
  // Enters the awaited table if it is among these. Returns false if the player has to choose from the list.
  bool EnterAwaited(const std::vector<ListedRoom>& list);
  void RestRefresh();
  Routine Read(std::vector<RealTimeRoomInfo> list);
  // Called when the player taps a table. Spectators, and players who return to their game, enter at once. Others may
  // first see a preview with the entry fee and the rules, or have to enter a password.
  void JoinRoom(const ListedRoom& room);
  void Preview(const ListedRoom& room);
  void AskPassword(const ListedRoom& room);

  OnlineGameModeInfo map_;  // the game map whose tables are listed, with its settings from the catalogue
  Ref<CustomRoomHelper> form_;
  Ref<RoomPassword> password_;
  // Whether the player has opened the tab with games to watch instead of the tab with tables to join.
  bool isVisitor_ = false;
  std::optional<HostsRoom> awaited_;
  double awaitedUntil_ = 0;
  Words whenEmpty_;  // what stands below an empty list while nobody plays
  double refreshRestsUntil_ = 0;
  double asksAgainAt_ = 0;
  // The server's list of tables, if it came while this page was hidden. It is read when the page is shown again.
  std::optional<std::vector<RealTimeRoomInfo>> unread_;
  RoutineHandle reading_;
};

}  // namespace veloria
