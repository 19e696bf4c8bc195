/*
 * Draws the waiting room of an online table from a view of the room, and passes clicks on its
 * buttons on to the online connection. Show opens the panel if it is closed and otherwise
 * refreshes it: first the map's details, then the buttons and the text about who is awaited, and
 * last the players' places. The class stores no copy of the room, so each call has to bring a
 * complete view. Only the active state of the panel and of some buttons is read back, to tell what
 * has just appeared or may still be clicked.
 */
#include "rooms/OnlineWaitUIHelper.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "games/maps/Goal.h"
#include "games/table/OfflineGames.h"
#include "player/PresentGame.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/WaitingName.h"
#include "rooms/WaitingPlayer.h"
#include "social/clans/ClansManager.h"
#include "social/friends/TableInvitation.h"
#include "social/friends/TimeForFriends.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(OnlineWaitUIHelper)

namespace {

// Tells which of the four places in the waiting room are used when a table is for this many players.
std::vector<std::size_t> PlacesFor(int count) {
  // Place 0 is the local player's, 1 and 3 are at the sides, and 2 is opposite. Two players face
  // each other; with three, the opposite place stays unused. Any other count gets all four.
  if (count == 2) return {0, 2};
  if (count == 3) return {0, 1, 3};
  return {0, 1, 2, 3};
}

}  // namespace

void OnlineWaitUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(OnlineWaitUIHelper, onlinePlayers, sevenDevilsOnlinePlayers, waitBackButton, startRoomBtn, stopButton,
                 friendListBtn, waitingRoomName, waitingRoomCondition, winNumber, remainingCount, ownName);
  VELORIA_OPERATIONS(OnlineWaitUIHelper, OnClickStartRoom, StopWaiting, OnLeaveGameButtonClicked);
}

void OnlineWaitUIHelper::Show(const RoomView& room, const OnlineGameModeInfo& map) {
  PresentGame::gameMode = PresentGame::GameMode::Online;
  if (!GetObject().IsActive()) {
    // Runs only while the panel is closed. A later call for the same room skips this block, so
    // friends and clan aren't told again.
    UIManager::instance->Sit(GetObject());
    const auto isLocal = [&](const models::RoomOnlinePlayer& player) { return room.IsLocal(player); };
    // True when nobody but the local player is listed, which also holds for an empty list.
    const bool isMaker = std::ranges::all_of(room.players.onlinePlayers, isLocal);
    if (isMaker) TimeForFriends::Begin();
    if (map.isPrivate && isMaker) ClansManager::instance->AnnounceTable(room.now.roomId);
  }
  SetWaitingRoomData(map);
  SetRemainingPlayers(room, map.isPrivate);

  const bool isLarge = room.meta.playersCount > 4;
  // Holds indexes into the chosen layout, in the order of the seats: at a table for three, the
  // third seat (i = 2) goes to layout[3]. A large table uses all six places.
  const std::vector<std::size_t> places =
      isLarge ? std::vector<std::size_t>{0, 1, 2, 3, 4, 5} : PlacesFor(room.meta.playersCount);
  const auto& layout = isLarge ? sevenDevilsOnlinePlayers : onlinePlayers;
  // Hides only those places of the waiting room that aren't used. Players who are shown already stay visible, so that
  // the animation of their arrival plays to its end.
  for (const Ref<WaitingPlayer>& place : isLarge ? onlinePlayers : sevenDevilsOnlinePlayers) {
    place->GetObject().SetActive(false);
  }
  for (std::size_t i = 0; i < layout.size(); ++i) {
    if (std::ranges::find(places, i) == places.end()) layout[i]->GetObject().SetActive(false);
  }
  std::vector<RoomView::WaitingSeat> seats = room.WaitingSeats();
  const bool isWaiting = room.meta.roomState == models::RoomState::Waiting;
  isWaiting ? ownName->Show() : ownName->GetObject().SetActive(false);
  for (std::size_t i = 0; i < places.size(); ++i) {
    // Throws if the panel has fewer places than the table needs, instead of reading past the end.
    WaitingPlayer& place = *layout.at(places[i]);
    // The list of seats may be shorter than the places, and a seat in it may have no player; both
    // leave the place free.
    if (i >= seats.size() || !seats[i].player) {
      place.Free();
      continue;
    }
    // Only narrows the permission: a player who couldn't be removed before still can't be, and
    // once the room no longer waits, nobody can.
    seats[i].canRemove &= isWaiting;
    place.Seat(seats[i]);
  }
}

void OnlineWaitUIHelper::SetWaitingRoomData(const OnlineGameModeInfo& map) {
  waitingRoomName->Set(map.name);
  // Shows the map's name in two lines if it is too long to be read in one.
  Text& name = waitingRoomName->GetObject().Get<Text>();
  // Compares the width that the name would have at its smallest font size with the width of its
  // box, multiplied out to avoid a division. A name 600 wide at size 40 still needs 300 at size
  // 20, so it wraps in a box of 280. The name has to be set before this.
  name.wraps = name.PreferredWidth() * name.smallestSize > name.GetObject().Size().x * name.fontSize;
  const Words goal = GoalOf(map.Game());
  waitingRoomCondition->Set({.fa = goal.fa + ":", .en = goal.en + ":"});
  winNumber->text = std::to_string(map.winCondition);
  UIManager::instance->SetMapBackground(map.background, map.color);
  OfflineGames::Prepare(map);
}

void OnlineWaitUIHelper::SetRemainingPlayers(const RoomView& room, bool isForClan) {
  const int missing = room.MissingPlayers();
  const bool isWaiting = room.meta.roomState == models::RoomState::Waiting;
  const models::RoomOnlinePlayer* const me = room.FindPlayer(room.now.localPlayerId);
  // Full here means that the room also waits for somebody to start it. A full room that starts by
  // itself falls through to the last text below.
  const bool isFull = isWaiting && missing == 0 && room.meta.startRoomManually;
  // The local player may be absent from the room's list, so the pointer is checked before the join
  // order is read.
  const bool canStart = isFull && me && me->firstJoinOrder == 1;
  // Has to come before the button is switched on: the sound plays only when the button changes
  // from hidden to visible, not at each refresh.
  if (canStart && !startRoomBtn->IsActive()) PlaySound(AudioManager::instance->match);
  startRoomBtn->SetActive(canStart);
  stopButton->SetActive(isWaiting && room.AwaitsOwnGuests());
  // Seats are either missing or, with canStart, all taken; a room with haveFirstPlayAi hides the
  // button in both cases.
  friendListBtn->SetActive((canStart || (isWaiting && missing > 0)) && !room.meta.haveFirstPlayAi &&
                           FriendWaitingList::IsUseful());
  waitBackButton->SetActive(isWaiting);
  // Stays empty once the room no longer waits, so that the branches with names are passed over.
  const Words awaited = isWaiting ? room.AwaitedNames() : Words();
  const auto& comes = room.meta.orderedRoomOnlinePlayers;
  // The order of these branches matters, from the most specific text to the most general. The
  // check for an empty list has to precede front().
  if (isForClan && isWaiting && missing > 0 && !comes.empty() && IsResident(comes.front())) {
    remainingCount->Set({.fa = "در انتظار اکیپ.\n" + awaited.fa + "\nبه‌زودی می‌آید",
                         .en = "Waiting for\nyour clan.\n" + awaited.en + "\ncomes soon"});
  } else if (isForClan && isWaiting && missing > 0 && awaited.en.empty()) {
    remainingCount->Set({.fa = "در انتظار\nاکیپ شما", .en = "Waiting for\nyour clan"});
  } else if (!awaited.en.empty()) {
    remainingCount->Set({.fa = "در انتظار\n" + awaited.fa, .en = "Waiting for\n" + awaited.en});
  } else if (isWaiting && missing > 0) {
    const std::string number = std::to_string(missing);
    remainingCount->Set({.fa = "در انتظار\n" + number + " بازیکن",
                         .en = "Waiting for\n" + number + (missing == 1 ? " player" : " players")});
  } else if (isFull) {
    remainingCount->Set({.fa = "در حال انتظار برای\nشروع بازی", .en = "Waiting for\nthe start"});
  } else {
    // Reached when the room no longer waits, or when it is full and needs no manual start.
    remainingCount->Set({.fa = "در حال آماده‌سازی\nبازی...", .en = "Getting\nready..."});
  }
}

// Changes nothing on the screen; the button stays as it is until SetRemainingPlayers runs again.
void OnlineWaitUIHelper::OnClickStartRoom() { OnlineUIHelper::instance->GetOnline().calls.SendStartRoom(); }

// Takes back the message that TableDoorKeeper::AwaitGuests sends with true.
void OnlineWaitUIHelper::StopWaiting() { OnlineUIHelper::instance->GetOnline().calls.SendLinkSent(false); }

void OnlineWaitUIHelper::OnLeaveGameButtonClicked() {
  // Players can leave the waiting room as long as its back button is visible, which is hidden once everybody is there.
  if (waitBackButton->IsActive()) OnlineUIHelper::instance->GetOnline().actions.CancelWaitForPlay(true);
}

}  // namespace veloria
