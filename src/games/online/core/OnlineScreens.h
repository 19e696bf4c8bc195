#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "models/backend/Replies.h"
#include "models/room/Notices.h"
#include "net/realtime/rooms/RealTimeRoom.h"

namespace veloria {

struct RoomView;
struct ZoruZadaView;

inline const Words somethingWentWrong{.fa = "مشکلی در ارتباط پیش آمده :(", .en = "Something went wrong"};
inline const Words unreachable{.fa = "ارتباط با سرور ممکن نشد.\nلطفاً دوباره تلاش کنید.",
                               .en = "Cannot connect to server.\nPlease try later."};
inline const Words linkLost{.fa = "ارتباط شما با سرور قطع شد.",
                            .en = "Your connection to the server has been disconnected."};
inline const Words hostHasLeft{.fa = "میزبان دورهمی را تمام کرد.", .en = "The host has ended the evening."};
inline const Words wrongPassword{.fa = "رمز عبور اشتباه است!", .en = "Wrong password!"};
inline const Words gameWasOver{.fa = "بازی تمام شده است!", .en = "The game is over!"};
inline const Words voiceNeedsVip{.fa = "برای استفاده از این قابلیت نیاز به اشتراک VIP دارید",
                                 .en = "You don't have a VIP membership"};
// The messages that the player reads while a game is searched or made for them.
inline const Words findingGame{.fa = "در جستجوی بازی", .en = "Finding game"};
inline const Words creatingGame{.fa = "ایجاد بازی", .en = "Creating game"};
inline const Words joiningGame{.fa = "در حال پیوستن به بازی", .en = "Joining game"};
inline const Words returningToGame{.fa = "در حال بازگشت به بازی ...", .en = "Returning to the game ..."};
// Messages for players who don't make a move when it is their turn.
inline const Words lastIdleTurn{
    .fa = "اگر نوبت بعدی را هم بازی نکنید، از بازی بیرون می‌روید",
    .en = "Play your next turn, or you are out of the game"};

// How good the connection to the server is, judged by the time that the server takes to answer. The screen shows it as
// a green, yellow or red icon.
enum class PingQuality { None, Good, Fair, Bad };
constexpr PingQuality QualityOf(int milliseconds) {
  if (milliseconds < 0 || milliseconds > 10'000) return PingQuality::None;
  return milliseconds <= 400 ? PingQuality::Good : milliseconds <= 800 ? PingQuality::Fair : PingQuality::Bad;
}

// Describes how and why a player leaves an online table.
struct Leaving {
  // Whether the server keeps the player's seat, so that they can come back.
  bool becomesInactive = false;
  // Whether the player, who leaves a table, must wait before they can play on the same map again.
  bool needsCoolDown = false;
  // Whether the main menu is shown after the player has left the online table; otherwise it is the online lobby.
  bool goesToMainMenu = false;
  bool wasPlaying = false;  // whether the player has given up a running game, to which they can't come back
  std::string roomId = {};  // the id of the online room that the player has left, or that has refused them
  bool operator==(const Leaving&) const = default;
};

// The interface by which online play shows messages, pages and rooms. The functions do nothing by default; a user
// interface overrides those that it needs. All of them are called on the main thread.
class OnlineScreens {
 public:
  virtual ~OnlineScreens() = default;

  // --- Messages ---
  // Shows a message banner that disappears by itself; a new banner replaces the old one.
  virtual void ShowPopup(const Words& words) {}
  // Shows a message banner with a sound, for a player who may not be looking at the screen.
  virtual void Warn(const Words& words) { ShowPopup(words); }
  // Shows a full-screen waiting page, until its text is replaced or its time is over.
  virtual void ShowWaitPage(const Words& words) {}
  virtual void CloseWaitPage(const Words& words, float seconds) {}
  // Lets the player wait a moment, with a sound, before they enter a table for VIP members. Then calls `go`, unless
  // they have turned back.
  virtual void OpenVipDoor(std::function<void()> go) { go(); }
  // Shows the player why they can't enter a table for VIP members.
  virtual void RefuseVip(const Words& why) { ShowPopup(why); }
  // Tells the player that another table still keeps a seat for which they have paid. If they give up that seat, `go` is
  // called, and brings them to the new table.
  virtual void OfferSeat(std::function<void()> go) { go(); }
  // Shows a message that stays until the player closes it, for example that they are banned, or that they have lost a
  // game while they were away.
  virtual void ShowNotice(const Words& words) {}
  // Tells the player that they couldn't join a table.
  virtual void ShowRefusal(const Words& why) { CloseWaitPage(why, 2); }
  // Shows a message that the server has sent to this player. If the message also removes them from the room, that is
  // reported separately.
  virtual void ShowPlayerMessage(const models::PlayerMessageData& message) {}

  // --- The connection ---
  // Shows that the connection is lost and being restored (`ShowConnecting`), or that it works again (`ShowConnected`).
  virtual void ShowConnecting() {}
  virtual void ShowConnected() {}
  // Tells the player that the server can't be reached, and then opens the main menu.
  virtual void ShowTimeOut() {}
  // Tells the player that the server lets nobody in at the moment.
  virtual void ShowInternalError() {}
  // Shows the ping in milliseconds; -1 without a connection.
  virtual void ShowPing(int milliseconds) {}

  // --- The lobby ---
  virtual void OpenOnlinePanel() {}
  virtual void OpenVipPanel() {}
  // Shows the list of rooms from which the player can choose: rooms for VIP members, or rooms that players have made.
  virtual void ShowRooms(const std::vector<RealTimeRoomInfo>& rooms) {}
  virtual void ShowCounters(const models::CounterResponse& counters) {}

  // --- The room ---
  // Shows a room's seats, players, spectators and waiting room. Called whenever any of them has changed.
  virtual void ShowRoom(const RoomView& room) {}
  // Shows a Daro Rize room, where people talk. Called whenever the room has changed, from its beginning to its end.
  virtual void ShowZoruZada(const ZoruZadaView& room) {}
  // Shows that all seats are taken, and that the game begins in a moment.
  virtual void ShowReadyGame() {}
  // Shows whether the table is quickly replaying the moves that the player has missed.
  virtual void ShowSyncing(bool isSyncing) {}
  virtual void ShowLowConnection(const std::string& playerId, bool isLow) {}
  // Disables the buttons with which the player chooses the trump suit.
  virtual void DisableHokmChoice() {}
  // Removes the table from the screen, because the player has left the room or was removed from it.
  virtual void OnLeft(const Leaving& leaving) {}
};

}  // namespace veloria
