#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "base/Words.h"
#include "games/maps/OnlineDoor.h"
#include "games/online/entry/Online.h"
#include "rooms/LostLink.h"
#include "rooms/WayBack.h"

namespace veloria {

namespace matches {
class Matches;
}
class AroundTable;
class OnlineVisitorUIHelper;
class OnlineWaitUIHelper;
class RoomList;
class WaitPage;
class ZoruZadaUI;

// Online play as the player sees it, except for the tables themselves. This component owns the only `Online` object,
// tells the player what the game waits for and what went wrong, and brings them from the lobby to a table and back. The
// lobby reaches it through OnlineDoor.
class OnlineUIHelper : public Component, public OnlineScreens, public OnlinePlay {
 public:
  static inline Ref<OnlineUIHelper> instance;

  Ref<Object> onlineRooms;   // the parent object of online play's screens, such as the list of rooms
  Ref<Object> onlineCovers;  // the parent object of pages that cover the whole screen, such as the waiting page

  OnlineUIHelper();
  ~OnlineUIHelper() override;

  // `GetOnline` returns the object that handles online play, and `Cover` the page that covers the screen while the
  // player waits. Both are created when they are first needed.
  Online& GetOnline();
  WaitPage& Cover();

  // --- The way in ---
  void ConnectToLobby(std::function<void()> goOn) override;
  void OpenCategory(const std::string& serverId, std::function<void()> onReady) override;
  void OpenMap(const OnlineGameModeInfo& map) override { OpenMap(map, {}); }
  void OpenPrivateMap(const OnlineGameModeInfo& map, const std::string& serverId) override;
  void MakeRoom(const OnlineGameModeInfo& map, const std::string& serverId, const OwnRoom& room) override;
  void PlayAgain(const OnlineGameModeInfo& map, const std::string& serverId, const NextRoom& next) override;
  // Connects to the server for one of the lobby's categories of tables. The player must already have been let into
  // online play.
  void ConnectToCategory(const std::string& serverId, std::function<void()> onReady);
  // Connects a player who wants to go to one table without the lobby. `onAllowed` is called when the back end lets them
  // into online play.
  void ConnectToTable(std::function<void()> onAllowed, OnlineSession::Way way = OnlineSession::Way::In);
  // Cancels the player's way into online play: they no longer wait for the lobby, for one of its categories or for a
  // game. Returns false if they weren't on their way.
  bool GiveUpWayIn();

  // Takes the player out of their present room, so that they can go to another one. Returns false if their game has
  // already begun, because then they have to stay.
  bool LeaveWaitingRoom();

  // Stores the way back for a spectator who has come to a table from another screen than the lobby. When they leave the
  // table, `back` is called and leads to that screen.
  void ReturnAfter(const std::string& roomId, std::function<void()> back) {
    wayBack_.ReturnAfter(roomId, std::move(back));
  }
  void LeaveSeatForFriends(std::function<void()> go) { wayBack_.LeaveSeatForFriends(std::move(go)); }
  // Brings the player back to their interrupted game, which is played on `map`.
  void LongRejoin(const OnlineGameModeInfo& map) { wayBack_.LongRejoin(map); }

  // Closes the panel that a spectator has opened. False if none is open.
  bool CloseSpectatorsPanel();

  // Whether the player sits in a waiting room.
  bool IsWaitingForGame() const;
  // Whether the player may begin the game at the table now.
  bool CanStartGame() const;

  // --- Called by online play ---
  void ShowPopup(const Words& words) override;
  void Warn(const Words& words) override;
  void ShowWaitPage(const Words& words) override;
  void CloseWaitPage(const Words& words, float seconds) override;
  void OpenVipDoor(std::function<void()> go) override;
  void OfferSeat(std::function<void()> go) override;
  void RefuseVip(const Words& why) override;
  void ShowNotice(const Words& words) override;
  void ShowRefusal(const Words& why) override;
  void ShowPlayerMessage(const models::PlayerMessageData& message) override;
  void ShowConnecting() override;
  void ShowConnected() override;
  void ShowTimeOut() override;
  void ShowInternalError() override { CloseCover(); }
  void ShowPing(int milliseconds) override;
  void OpenOnlinePanel() override;
  void OpenVipPanel() override;
  void ShowRooms(const std::vector<RealTimeRoomInfo>& rooms) override;
  void ShowCounters(const models::CounterResponse& counters) override;
  void ShowRoom(const RoomView& room) override;
  void ShowZoruZada(const ZoruZadaView& room) override;
  void ShowSyncing(bool isSyncing) override;
  void DisableHokmChoice() override;
  void ShowLowConnection(const std::string& playerId, bool isLow) override;
  void OnLeft(const Leaving& leaving) override;

  // Called when the player taps the button that makes the replay of missed moves faster.
  void SetFastForward();

  void Awake() override;
  void Update() override;
  void OnPause(bool isPaused) override;
  void OnQuit() override { Close(); }
  void OnDestroy() override { Close(); }
  static void Describe(Type& type);

 private:
  // Whether the player may enter online play. If not, a message tells them why.
  bool CheckOnlineOpen();
  // Opens the map that the player has chosen in the lobby, or on which they play again. `next` is the room that follows
  // their last one.
  void OpenMap(const OnlineGameModeInfo& map, NextRoom next);
  // Connects to the match server, if some of the lobby's tables need it.
  void ConnectToMatches();
  void Close();
  OnlineWaitUIHelper& WaitingRoom();
  AroundTable& Around();
  OnlineVisitorUIHelper& Visitors();
  ZoruZadaUI& ZoruZada();
  void CloseCover();
  // Ends the connections to the servers of rooms and matches soon after the player has left online play.
  void EndLinksOutside();
  void EndLinks();
  // Whether the player is waiting for a connection or for a free seat, and has no seat yet that they could lose.
  bool IsSearching() const;
  // Whether the player is looking at a list of rooms, to choose one of them.
  bool IsChoosing() const;
  Routine EnterVip(std::function<void()> go);

  std::unique_ptr<Online> online_;
  std::unique_ptr<matches::Matches> matches_;
  Ref<WaitPage> cover_;
  Ref<OnlineWaitUIHelper> waitingRoom_;
  Ref<AroundTable> around_;
  Ref<OnlineVisitorUIHelper> visitors_;
  Ref<ZoruZadaUI> zoruZada_;
  Ref<RoomList> rooms_;
  NextRoom next_;                  // the room that follows the one in which the player has just played
  std::function<void()> onReady_;  // called once the game is connected to the server for online play
  // whether the player is in online play: from the tap on its button in the menu until they are back in the menu
  bool isInside_ = false;
  float outside_ = 0;  // seconds since the player has left online play; after a few of them, its connections end
  bool isAtTable_ = false;
  // Whether the player goes straight to a certain online table, without passing through the lobby.
  bool isReturning_ = false;
  LostLink lostLink_{*this};
  WayBack wayBack_{*this};
  RoutineHandle entering_;
};

}  // namespace veloria
