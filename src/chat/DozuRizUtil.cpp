/*
 * Turns the type and payload of a chat message's button into the function that the button calls,
 * and sends the player's own invitation to a table as a paid trade. WayOf checks a payload before
 * it returns a function, so a damaged one gives a button without effect. NotifyGameInChat puts the
 * room, the tier and the price into a record and hands it to Trades as "call". The functions
 * registered under that name at the start take their data from this record.
 */
#include "chat/DozuRizUtil.h"

#include <limits>

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Numbers.h"
#include "base/WebAddress.h"
#include "chat/ChatManager.h"
#include "chat/ChatObstacle.h"
#include "engine/platform/Application.h"
#include "games/maps/MapCatalogue.h"
#include "models/json/Model.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "ui/doors/CinemaDoor.h"
#include "ui/doors/ShopDoor.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

// Reads the data of a chat message's button. Returns nothing if they are damaged, since any player may have sent them.
template <typename Payload>
std::optional<Payload> Read(const std::string& payload) {
  try {
    return models::FromJson<Payload>(payload);
  } catch (const std::exception&) {
    return {};
  }
}

// The id of the film or news that a message's button opens in the cinema; -1 for all other messages.
int CinemaContent(models::DozuRizMessageType type, const std::string& payload) {
  // News carry the id as a number, while a film's id is first converted by IntegerOrNone. A
  // damaged payload gives -1 too, which WayOf takes as no content.
  if (type == models::DozuRizMessageType::News) {
    const auto news = Read<models::DozuRizNewsPayload>(payload);
    return news ? news->contentId : -1;
  }
  if (type != models::DozuRizMessageType::Cinema) return -1;
  const auto film = Read<models::DozuRizCinemaPayload>(payload);
  return film ? IntegerOrNone(film->contentId) : -1;
}

}  // namespace

std::optional<Words> DozuRizUtil::GetDozuRizJoinRoomMessage(const std::string& payload) {
  const auto room = Read<models::DozuRizRoomPayload>(payload);
  // Nothing is returned for a damaged payload, for a map that the catalogue doesn't have, or for a
  // map whose type has no online category. WayOf relies on this when it uses the method as a test.
  const OnlineMapRecord map = room ? MapCatalogue::FindOnlineMap(room->gameMode) : nullptr;
  if (!map) return {};
  const CategoryModel* game = FindBy(MapCatalogue::onlineCategories, &CategoryModel::categoryType, map->mapType);
  if (!game) return {};
  const auto gold = [](const std::string& text) { return "<color=#F8CB52>" + text + "</color>"; };
  const int pay = map->FeeOf(room->roomFee);
  const std::string fee = gold("<size=29>" + FormatInteger(pay) + "</size>");
  const bool isFree = pay < 1;
  return Words{
      .fa = "در " + gold(game->name.fa) + " یک " + map->name.fa + " ساخته" + (isFree ? "" : "\nبا ورودی " + fee),
      .en = "Created a " + gold(game->name.en) + " table in " + map->name.en +
            (isFree ? "" : "\nwith an entry fee of " + fee)};
}

std::function<void()> DozuRizUtil::WayOf(models::DozuRizMessageType type, const std::string& payload) {
  using Kind = models::DozuRizMessageType;
  constexpr int lastTab = 3;
  if (type == Kind::Url && IsWebAddress(payload)) {
    return [payload] { Application::OpenAddress(payload); };
  }
  // The text itself isn't used here. That it exists proves that the payload can be read and its
  // map is known, so the second Read succeeds and *room has a value.
  if (type == Kind::RoomId && TableDoor::instance && GetDozuRizJoinRoomMessage(payload)) {
    return [room = Read<models::DozuRizRoomPayload>(payload)] { TableDoor::instance->Join(*room); };
  }
  if (type == Kind::Shop && ShopDoor::instance) {
    const auto place = Read<models::DozuRizShopPayload>(payload);
    // The index comes from the message, so it must lie within 0 to 3 before it reaches the shop; a
    // 4 gives no function.
    if (place && place->tabIndex >= 0 && place->tabIndex <= lastTab) {
      return [place] { ShopDoor::instance->Open(place->tabIndex, place->position); };
    }
  }
  if (const int id = CinemaDoor::instance ? CinemaContent(type, payload) : -1; id >= 0) {
    return [id] { CinemaDoor::instance->OpenContent(id); };
  }
  return {};
}

namespace {

void Call(const Json& call, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
  Social::NotifyGame(call["room"].As<std::string>(), {"Global", call["tier"].As<std::string>()}, "", onDone, onError,
                     key);
}

constexpr const char* callSink = "SendGameNotification";

void PayCall(const Json& call) { Economy::DecreaseTicket(call["cost"].As<int>(), callSink); }

void CountCall(const Json& call, const std::string&) {
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, call["cost"].As<float>(),
                                      "Ingame", callSink);
  ProfileUpload::SaveOnline();
}

// Takes the cost from the same record as PayCall, so that the returned sum equals the one paid.
void ReturnCallPrice(const Json& call) {
  Economy::ReturnTickets(call["cost"].As<int>(), callSink);
  TellOfReturn();
}

VELORIA_AT_START {
  Trades::Register("call",
                   {.ask = Call, .pay = PayCall, .done = CountCall, .refused = ReturnCallPrice, .isSingle = true});
}

}  // namespace

void DozuRizUtil::NotifyGameInChat(int cost, std::function<void(double seconds)> rest) {
  if (!Economy::CheckCanPayTicketPrice(cost, false)) return;
  const auto tell = [rest](Trades::State state, const std::string& word) {
    constexpr double pause = 10;
    // After a refusal the price goes back, so the player may try again at once; otherwise they
    // wait 10 seconds. Either value replaces the endless wait that was set when the trade began.
    rest(state == Trades::State::Refused ? 0 : pause);
    if (state == Trades::State::Done) return Tell({.fa = "پیام با موفقیت ارسال شد", .en = "Message sent"});
    if (state == Trades::State::Refused) {
      if (word == "chat_closed") return Tell(chatIsClosed);
      return Tell({.fa = "مشکلی پیش آمد. دوباره تلاش کنید", .en = "Something went wrong. Try again"});
    }
    Tell({.fa = "ارتباط ضعیف است. پیام شما به‌زودی فرستاده می‌شود.",
          .en = "The connection is weak. Your message will be sent soon."});
  };
  PopupManager::Ask(areYouSure, [=] {
    const auto& room = RevavIzodaroRealTime::Get().CurrentRoom();
    // While the question is open, the player may leave the room or spend tickets, so both are
    // checked again.
    if (!room || !Economy::CheckCanPayTicketPrice(cost, false)) return;
    // Infinity blocks another invitation until `tell` learns the outcome. This has to come before
    // Trades::Make, or it could overwrite an answer that arrives at once.
    rest(std::numeric_limits<double>::infinity());
    const std::string tier = ChatManager::instance->TierOfPlayer().serverID;
    Trades::Make("call", Json::Record{{"room", room->id}, {"tier", tier}, {"cost", cost}}, tell);
  });
  PopupManager::ShowPrice({.tickets = cost});
}

}  // namespace veloria
