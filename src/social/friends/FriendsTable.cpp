#include "social/friends/FriendsTable.h"

#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/RejoinRecord.h"
#include "games/table/GameEndPanel.h"
#include "player/ReferralUtil.h"
#include "player/economy/Economy.h"
#include "services/arrival/Arrival.h"
#include "services/backend/Social.h"
#include "social/friends/TableInvitation.h"
#include "social/push/Push.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

using push::Sentence;

namespace {

void TellThatTableIsGone() {
  PopupManager::instance->CreatePopup(
      {.fa =
           "این میز دیگر وجود ندارد.\nاز دوستتان پیوند تازه‌ای بخواهید.",
       .en = "This table no longer exists.\nAsk your friend for a new link."},
      PopupManager::type::Msg, [](bool) { PopupManager::instance->ClosePopup(); });
}

// Asks whether the player pays the entry fee of a friend's table, if there is one, since nothing has told them of it
// yet.
void AskForFee(const NotifData& call, std::function<void()> onYes) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(call.map);
  const int fee = map && !RejoinRecord::IsPaid(call.room_id) ? map->FeeOf(IntegerOrNone(call.room_fee)) : 0;
  // Whoever may not play there, or can't pay, is told so at the table's door, and keeps their seat in another game.
  if (map && (Economy::Level() < map->lvlNeed || !Economy::CanPay(fee, map->coinFee))) return FriendsTable::Join(call);
  if (fee <= 0) return onYes();
  PopupManager::instance->CreatePopup({.fa = "بازی سر این میز ورودی دارد.\nمی‌نشینید؟",
                                       .en = "A game at this table has an entry fee.\nDo you sit down?"},
                                      PopupManager::type::Question, [call, onYes = std::move(onYes)](bool sitsDown) {
                                        PopupManager::instance->ClosePopup();
                                        sitsDown ? onYes() : FriendsTable::Refuse(call, Sentence::notNow);
                                      });
  PopupManager::ShowPrice(Price::Of(fee, map->coinFee));
}

// Leads the player where the services' answer to a link's code tells.
void GoWhere(const std::string& answer) {
  const Json found = Json::Parse(answer);
  const NotifData call = NotifData::Read(found["invitation"]);
  FriendsTable::hasMet = true;
  const bool hasBegun = found["has_begun"].As<bool>();
  const auto go = [call, hasBegun] {
    hasBegun ? void(TableDoor::instance->Watch(call.room_id, call.map)) : FriendsTable::Join(call);
  };
  GameEndPanel::LeaveFor([call, hasBegun, go] {
    const auto pass = [call, go] { TableDoor::instance->LeaveSeatForFriends(call.room_id, go); };
    hasBegun ? pass() : AskForFee(call, pass);
  });
}

void TellThatHostSitsNowhere() {
  PopupManager::instance->CreatePopup(
      {.fa = "دوستتان حالا سر میزی نیست.\nکمی بعد همین پیوند را دوباره باز کنید.",
       .en = "Your friend sits at no table now.\nOpen the same link again a little later."},
      PopupManager::type::Msg, [](bool) { PopupManager::instance->ClosePopup(); });
}

// What the services tell about a link.
struct LinkAnswer {
  std::string where;            // the way to the table; empty when there is none
  bool isHostChoosing = false;  // whether the friend has yet to sit down at their next table
};

// Goes where a link leads. A table that is full begins its game in a moment, and then the player can watch. A friend
// who has just left a table may choose the next one. So the services are asked again until then.
Routine Go(std::string code) {
  constexpr int mostWhileFull = 7, mostWhileChoosing = 13;
  constexpr float gameBegins = 3, tableIsChosen = 5;
  // The game's rules come first, and the friend before everything else.
  const WindowTurn turn(WindowTurn::Rank::Call);
  co_await Until([] { return WindowTurn::IsNext(WindowTurn::Rank::Gain); });
  for (int full = 0, choosing = 0;;) {
    const auto answer = std::make_shared<std::optional<LinkAnswer>>();
    const auto take = [answer](const Post::Respond& reply) { *answer = {.where = reply.data}; };
    const auto fail = [answer](const Post::Respond& error) {
      *answer = {.isHostChoosing = error.data == "no_table_yet"};
      if (!(*answer)->isHostChoosing) error.data == "not_found" ? TellThatTableIsGone() : TellOfBadLink();
    };
    Social::FollowTableLink(code, WhileLoading(take), WhileLoading(fail));
    co_await Until([answer] { return answer->has_value(); });
    const auto [where, isHostChoosing] = **answer;
    if (isHostChoosing) {
      if (++choosing == mostWhileChoosing) co_return TellThatHostSitsNowhere();
      if (choosing == 1) {
        Tell(
            {.fa =
                 "دوستتان دارد بازی بعدی را انتخاب می‌کند. چند لحظه صبر کنید",
             .en = "Your friend is choosing the next game. Wait a moment"});
      }
    } else {
      if (where.empty()) co_return;
      bool isFull = false;
      log::Guard("A link to a table", [&] { isFull = Json::Parse(where).GetChecked("is_full", false); });
      if (!isFull || ++full == mostWhileFull) {
        log::Guard("A link to a table", [&] { GoWhere(where); });
        co_return;
      }
      if (full == 1) {
        Tell({.fa = "میز پر شده است. چند لحظهٔ دیگر بازی را تماشا می‌کنید",
              .en = "The table is full. In a moment you can watch the game"});
      }
    }
    co_await Seconds(isHostChoosing ? tableIsChosen : gameBegins);
    if (WindowTurn::IsAtTable()) co_return;  // the player didn't want to wait
  }
}

}  // namespace

void FriendsTable::Refuse(const NotifData& call, Sentence why) {
  push::SendTo(call.sender_id, {.title = Say(Sentence::answerFrom, {push::OwnName()}), .text = Say(why)});
}

void FriendsTable::Join(const NotifData& call) {
  if (call.map.empty() || call.room_id.empty()) return;  // the invitation doesn't tell which table the friend is at
  hasMet = true;
  TableInvitation::NoteFollowed(call.sender_id);
  GameEndPanel::LeaveFor([call] {
    if (TableDoor::instance && !TableDoor::instance->Join(call)) Refuse(call, Sentence::cannotCome);
  });
}

void FriendsTable::Follow(const NotifData& call) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(call.map);
  if (!map || Economy::CanPay(map->FeeOf(IntegerOrNone(call.room_fee)), map->coinFee)) return Join(call);
  GameEndPanel::LeaveFor([call] { TableDoor::instance->Watch(call.room_id, call.map); });
}

void FriendsTable::FollowLink(const std::string& link) {
  const std::string code = IntentUtil::ValueOf(link, "table");
  if (code.empty()) return;
  if (UIManager::instance->IsAtTable() && !GameEndPanel::IsOpen()) {
    return Tell({.fa = "اول این بازی را تمام کنید، بعد پیوند را دوباره باز کنید",
                 .en = "Finish this game first, then open the link again"});
  }
  // If there was no connection at the start, the player has no account yet.
  Arrival::Complete(
      [code] {
        // Whoever opens a link again, or another friend's, no longer waits for the former one.
        static RoutineHandle going;
        going.Stop();
        going = UIManager::instance->StartRoutine(Go(code));
      },
      TellOfBadLink);
}

}  // namespace veloria
