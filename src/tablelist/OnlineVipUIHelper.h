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

// The tables of one map: on one tab those that wait for players, on the other those that can be watched. Asked for on
// entering, at a tap on a tab and by the button.
class OnlineVipUIHelper : public RoomList {
 public:
  Ref<Translation> title;
  Ref<Translation> condition;
  Ref<Object> tabs;  // away where there is nothing to watch
  Ref<Toggle> roomListButton;
  Ref<Toggle> visitorListButton;
  Ref<Object> hasVisitorWarning;
  Ref<Object> refreshBtn;
  Ref<VipRoomRows> rooms;
  Ref<LiveRoomRows> liveRooms;
  Ref<Translation> createText;
  Ref<Object> liveRoomsButton;  // to the cinema

  void Open(const OnlineGameModeInfo& map) override;
  void OfferAgain(const OwnRoom& room) override;
  void Show(const std::vector<RealTimeRoomInfo>& list) override;
  void ShowRefusal(const Words& why) override;

  void OnClickVipRoomList(bool visitor);
  // Asks again. The button rests for a while after it.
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
  // From the tap on a row: a player who watches or comes back goes in at once, others see what the table costs and may
  // have to know its password.
  void JoinRoom(const ListedRoom& room);
  void Preview(const ListedRoom& room);
  void AskPassword(const ListedRoom& room);

  OnlineGameModeInfo map_;  // as the catalogue has it
  Ref<CustomRoomHelper> form_;
  Ref<RoomPassword> password_;
  bool isVisitor_ = false;  // the spectators' tab is open
  double refreshRestsUntil_ = 0;
  double asksAgainAt_ = 0;
  std::optional<std::vector<RealTimeRoomInfo>> unread_;  // an answer that came while the list was hidden
  RoutineHandle reading_;
};

}  // namespace veloria
