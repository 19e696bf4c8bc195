#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "models/backend/Replies.h"
#include "models/room/Notices.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

struct RoomView;
struct ZoruZadaView;

inline const Words somethingWentWrong{.fa = "مشکلی در ارتباط پیش آمده :(", .en = "Something went wrong"};
inline const Words unreachable{.fa = "ارتباط با سرور ممکن نشد.\nلطفاً دوباره تلاش کنید.",
                               .en = "Cannot connect to server.\nPlease try later."};
inline const Words linkLost{.fa = "ارتباط شما با سرور قطع شد.",
                            .en = "Your connection to the server has been disconnected."};
inline const Words wrongPassword{.fa = "رمز عبور اشتباه است!", .en = "Wrong password!"};
inline const Words gameWasOver{.fa = "بازی تمام شده است!", .en = "The game is over!"};
inline const Words voiceNeedsVip{.fa = "برای استفاده از این قابلیت نیاز به اشتراک VIP دارید",
                                 .en = "You don't have a VIP membership"};
// The messages that the player reads while a game is searched or made for them.
inline const Words findingGame{.fa = "در جستجوی بازی", .en = "Finding game"};
inline const Words creatingGame{.fa = "ایجاد بازی", .en = "Creating game"};
inline const Words joiningGame{.fa = "در حال پیوستن به بازی", .en = "Joining game"};
inline const Words returningToGame{.fa = "در حال بازگشت به بازی ...", .en = "Returning to the game ..."};
// The warnings for a player who lets their turns run out.
inline const Words lastIdleTurn{
    .fa = "اگر نوبت بعدی را هم بازی نکنید، از بازی بیرون می‌روید",
    .en = "Play your next turn, or you are out of the game"};

// How the screen shows the connection's ping: in green, yellow or red, or as no connection.
enum class PingQuality { None, Good, Fair, Bad };
constexpr PingQuality QualityOf(int milliseconds) {
  if (milliseconds < 0 || milliseconds > 10'000) return PingQuality::None;
  return milliseconds <= 400 ? PingQuality::Good : milliseconds <= 800 ? PingQuality::Fair : PingQuality::Bad;
}

// How and why the player leaves an online table.
struct Leaving {
  bool becomesInactive = false;  // the player was removed for inactivity; they keep their seat and may come back
  bool needsCoolDown = false;    // the player must wait before they can choose the same map again
  bool goesToMainMenu = false;   // the player is led to the main menu, otherwise to the online lobby
  bool wasPlaying = false;       // the player leaves a game that had already begun
  std::string roomId = {};       // the id of the room that was left, or that refused the player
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
  // Shows the opening of the VIP door, with a sound. `go` is called at the end, if the player still wants to enter.
  virtual void OpenVipDoor(std::function<void()> go) { go(); }
  // Tells the player that they can't enter the VIP area, and why.
  virtual void RefuseVip(const Words& why) { ShowPopup(why); }
  // Tells the player that a seat which they have paid for is kept for them at another table. `go` leads them elsewhere,
  // and is called once they give that seat up.
  virtual void OfferSeat(std::function<void()> go) { go(); }
  // Shows a message that stays until the player closes it: why they may not play online, or what they have lost while
  // they were away.
  virtual void ShowNotice(const Words& words) {}
  // Tells the player that they couldn't join a table.
  virtual void ShowRefusal(const Words& why) { CloseWaitPage(why, 2); }
  // Shows a message that the server has sent to this player. If the player also has to leave the room, a separate event
  // follows.
  virtual void ShowPlayerMessage(const models::PlayerMessageData& message) {}

  // --- The connection ---
  // Shows that the connection is lost and being restored (`ShowConnecting`), or that it works again (`ShowConnected`).
  virtual void ShowConnecting() {}
  virtual void ShowConnected() {}
  // Tells the player that the server can't be reached, and then opens the main menu.
  virtual void ShowTimeOut() {}
  // Tells the player that the server accepts nobody at the moment; its maps can't be chosen.
  virtual void ShowInternalError() {}
  // Shows the ping in milliseconds; -1 without a connection.
  virtual void ShowPing(int milliseconds) {}

  // --- The lobby ---
  virtual void OpenOnlinePanel() {}
  virtual void OpenVipPanel() {}
  // Shows the list of VIP and custom rooms from which the player can choose.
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
  // Disables the buttons by which the hakem chooses the trump suit.
  virtual void DisableHokmChoice() {}
  // Removes the table from the screen, because the player has left the room or was removed from it.
  virtual void OnLeft(const Leaving& leaving) {}
};

}  // namespace veloria
