#pragma once

#include <memory>
#include <optional>

#include "base/Words.h"
#include "maps/OnlineDoor.h"
#include "online/entry/Online.h"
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

  Ref<Object> onlineRooms;   // the parent of everything that is shown around the tables
  Ref<Object> onlineCovers;  // the parent of the pages that cover the whole screen

  OnlineUIHelper();
  ~OnlineUIHelper() override;

  // The parts of online play, which are made when they are first needed.
  Online& GetOnline();
  WaitPage& Cover();

  // --- The way in ---
  void ConnectToLobby(std::function<void()> goOn) override;
  void OpenCategory(const std::string& serverId, std::function<void()> onReady) override;
  void OpenMap(const OnlineGameModeInfo& map) override { OpenMap(map, {}); }
  void OpenPrivateMap(const OnlineGameModeInfo& map, const std::string& serverId) override;
  void MakeRoom(const OnlineGameModeInfo& map, const std::string& serverId, const OwnRoom& room) override;
  void PlayAgain(const OnlineGameModeInfo& map, const std::string& serverId,
                 const std::optional<OwnRoom>& made) override;
  // Connects to the server for a category of the lobby, for a player who has been let into online play already.
  void ConnectToCategory(const std::string& serverId, std::function<void()> onReady);
  // Connects a player who wants to go to one table without the lobby. `onAllowed` is called when the back end lets them
  // into online play.
  void ConnectToTable(std::function<void()> onAllowed, OnlineSession::Way way = OnlineSession::Way::In);
  // Stops waiting for the lobby, for one of its categories or for a game there. False when the player isn't on their
  // way into online play.
  bool GiveUpWayIn();

  // Takes the player out of their present room, so that they can go to another one. False when their game has begun:
  // then they stay.
  bool GoesOver();

  // Notes from which screen a spectator has come to a table: when they leave the table, `back` leads there instead of
  // to the lobby.
  void ReturnAfter(const std::string& roomId, std::function<void()> back) {
    wayBack_.ReturnAfter(roomId, std::move(back));
  }
  // Leads back to the interrupted game on this map.
  void LongRejoin(const OnlineGameModeInfo& map) { wayBack_.LongRejoin(map); }

  // Closes the panel that a spectator has opened. False if none is open.
  bool CloseSpectatorsPanel();

  // Whether the player sits in a waiting room.
  bool IsWaitingForGame() const;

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
  // Whether online play is open for the player; if it isn't, they are told.
  bool MayEnter();
  // Opens a map of the lobby. `made` is the table that the player had made there, if they want to play again.
  void OpenMap(const OnlineGameModeInfo& map, std::optional<OwnRoom> made);
  // Connects to the match server, if maps of the lobby belong to it.
  void ConnectToMatches();
  void Close();
  OnlineWaitUIHelper& WaitingRoom();
  AroundTable& Around();
  OnlineVisitorUIHelper& Visitors();
  ZoruZadaUI& ZoruZada();
  void CloseCover();
  // Ends the links to the servers of rooms and matches soon after the player has left online play.
  void EndLinksOutside();
  void EndLinks();
  // Whether a game, or the link for it, is being sought for the player, while no seat is kept that they could lose.
  bool IsSearching() const;
  // Whether the player looks for a table in a map's list.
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
  std::optional<OwnRoom> made_;    // the table that the player has made before, which they are offered to make again
  std::function<void()> onReady_;  // called when the connection to the server is there
  // whether the player is in online play: from the tap on its button in the menu until they are back in the menu
  bool isInside_ = false;
  float outside_ = 0;  // seconds since the player has left online play
  bool isAtTable_ = false;
  bool isReturning_ = false;  // whether the player goes straight to a table, past the lobby
  LostLink lostLink_{*this};
  WayBack wayBack_{*this};
  RoutineHandle entering_;
};

}  // namespace veloria
