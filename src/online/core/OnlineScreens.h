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
// The words that the player reads while a game is sought or made for them.
inline const Words findingGame{.fa = "در جستجوی بازی", .en = "Finding game"};
inline const Words creatingGame{.fa = "ایجاد بازی", .en = "Creating game"};
inline const Words joiningGame{.fa = "در حال پیوستن به بازی", .en = "Joining game"};
inline const Words returningToGame{.fa = "در حال بازگشت به بازی ...", .en = "Returning to the game ..."};
// The words that warn a player who lets their turns pass.
inline const Words lastIdleTurn{
    .fa = "اگر نوبت بعدی را هم بازی نکنید، از بازی بیرون می‌روید",
    .en = "Play your next turn, or you are out of the game"};

// How a ping is shown: in green, yellow or red, or as no connection.
enum class PingQuality { None, Good, Fair, Bad };
constexpr PingQuality QualityOf(int milliseconds) {
  if (milliseconds < 0 || milliseconds > 10'000) return PingQuality::None;
  return milliseconds <= 400 ? PingQuality::Good : milliseconds <= 800 ? PingQuality::Fair : PingQuality::Bad;
}

// How the player leaves a table.
struct Leaving {
  bool becomesInactive = false;  // not by the player's own wish: their seat is kept and they may come back
  bool needsCoolDown = false;    // the map's card has to wait before it can be chosen again
  bool goesToMainMenu = false;   // else to the online lobby
  bool wasPlaying = false;       // the player gave up a game that had begun
  std::string roomId = {};       // the room that was left, or that didn't let the player in
  bool operator==(const Leaving&) const = default;
};

// What online play shows beside the table itself. It knows no screen: whoever has one overrides the functions that
// belong to it. All of them are called on the main thread.
class OnlineScreens {
 public:
  virtual ~OnlineScreens() = default;

  // --- Messages ---
  // Shows a banner that leaves by itself; a new one replaces it.
  virtual void ShowPopup(const Words& words) {}
  // Shows a banner with a sound, for a player who may be looking elsewhere.
  virtual void Warn(const Words& words) { ShowPopup(words); }
  // Shows the page that covers everything while something is awaited, until other words come or the time is over.
  virtual void ShowWaitPage(const Words& words) {}
  virtual void CloseWaitPage(const Words& words, float seconds) {}
  // Opens the door for VIP players, with a sound. `go` is called after that, if the player still wants to go there.
  virtual void OpenVipDoor(std::function<void()> go) { go(); }
  // Shows that the VIP door stays shut, and why.
  virtual void RefuseVip(const Words& why) { ShowPopup(why); }
  // Tells the player that a seat which they have paid for waits for them. `go` leads somewhere else, and is called once
  // they give that seat up.
  virtual void OfferSeat(std::function<void()> go) { go(); }
  // Shows words that stay until the player closes them: why they may not play online, or what they have lost while they
  // were away.
  virtual void ShowNotice(const Words& words) {}
  // Tells the player that a table didn't let them in.
  virtual void ShowRefusal(const Words& why) { CloseWaitPage(why, 2); }
  // Shows the server's message to this player. If they have to leave, that follows by itself.
  virtual void ShowPlayerMessage(const models::PlayerMessageData& message) {}

  // --- The connection ---
  // Shows that the link is lost and being restored (`ShowConnecting`), or that it is there again (`ShowConnected`).
  virtual void ShowConnecting() {}
  virtual void ShowConnected() {}
  // Tells the player that the server can't be reached, and then leads to the main menu.
  virtual void ShowTimeOut() {}
  // Tells the player that the server lets nobody in; its maps stay covered.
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
  // Shows everything that stands around the table of a room: seats, marks, spectators, waiting room. Called when any of
  // it has changed.
  virtual void ShowRoom(const RoomView& room) {}
  // Shows a Daro Rize room; called whenever it has changed, from its beginning to its end.
  virtual void ShowZoruZada(const ZoruZadaView& room) {}
  // Shows that the seats are taken, and the game begins in a moment.
  virtual void ShowReadyGame() {}
  // Shows whether the table is catching up with a game that has been going on.
  virtual void ShowSyncing(bool isSyncing) {}
  virtual void ShowLowConnection(const std::string& playerId, bool isLow) {}
  // Lets the hakem's picker take no more taps.
  virtual void DisableHokmChoice() {}
  // Removes the table from the screen, since the player is out of the room for whatever reason.
  virtual void OnLeft(const Leaving& leaving) {}
};

}  // namespace veloria
