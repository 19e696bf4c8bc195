#pragma once

#include "base/Words.h"
#include "rooms/RoomList.h"
#include "tablelist/ListedRoom.h"

namespace veloria {

class CustomRoomHelper;
class LiveRoomRows;
class RoomPassword;
class Toggle;
class Translation;
class VipRoomRows;
struct CategoryModel;

// The tables of a map. One tab lists the tables that wait for players, and the other one those that can be watched. The
// list is loaded when the page opens, when a tab is tapped, and by a button.
class OnlineVipUIHelper : public RoomList {
 public:
  Ref<Translation> title;
  Ref<Translation> condition;
  Ref<Object> tabs;  // the tabs for playing and for watching; hidden if nothing can be watched
  Ref<Toggle> roomListButton;
  Ref<Toggle> visitorListButton;
  Ref<Object> hasVisitorWarning;
  Ref<Object> refreshBtn;
  Ref<VipRoomRows> rooms;
  Ref<LiveRoomRows> liveRooms;
  Ref<Translation> createText;
  Ref<Object> liveRoomsButton;  // the button that opens the cinema, another page of the game

  void Open(const OnlineGameModeInfo& map) override;
  void OfferAgain(const OwnRoom& room) override;
  void Show(const std::vector<RealTimeRoomInfo>& list) override;
  void ShowRefusal(const Words& why) override;

  void OnClickVipRoomList(bool visitor);
  // Loads the list of tables again. Afterwards the button for this is disabled for a while.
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
  void RestRefresh();
  Routine Read(std::vector<RealTimeRoomInfo> list);
  // Called when a row is tapped. Spectators and players who return enter at once. Others first see what the table
  // costs, and may need its password.
  void JoinRoom(const ListedRoom& room);
  void Preview(const ListedRoom& room);
  void AskPassword(const ListedRoom& room);

  OnlineGameModeInfo map_;  // the map whose tables are listed, as the catalogue describes it
  Ref<CustomRoomHelper> form_;
  Ref<RoomPassword> password_;
  bool isVisitor_ = false;  // whether the tab for spectators is open
  double refreshRestsUntil_ = 0;
  double asksAgainAt_ = 0;
  // the server's reply with the list of tables, if it came while the list was hidden
  std::optional<std::vector<RealTimeRoomInfo>> unread_;
  RoutineHandle reading_;
};

}  // namespace veloria
