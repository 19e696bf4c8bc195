#include "chat/DozuRizUtil.h"

#include "analytics/GameAnalyticsUtil.h"
#include "chat/ChatManager.h"
#include "economy/Economy.h"
#include "economy/ProfileUpload.h"
#include "models/json/Model.h"
#include "realtime/rooms/RevavIzodaroRealTime.h"
#include "services/backend/Social.h"
#include "settings/Configuration.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

namespace {

using Steps = ChallengeStepUtil;

std::string Condition(const Challenge::Step& step, const char* key) {
  std::string value;
  Steps::TryGetWinConditionItemValue(&step, key, value);
  return value;
}

// Anybody may have written it.
std::optional<models::DozuRizRoomPayload> ReadRoom(const std::string& payload) {
  try {
    return models::FromJson<models::DozuRizRoomPayload>(payload);
  } catch (const std::exception&) {
    return {};
  }
}

// The game to which a map belongs.
const Challenge::Step* GameOf(const Challenge::Step& map) {
  const Challenge* games = Challenge::Find(Configuration::GameData(), "online_maps_categories");
  if (!games) return nullptr;
  const auto found = std::ranges::find(games->steps, Condition(map, "category_type"),
                                       [](const Challenge::Step& game) { return Condition(game, "category_type"); });
  return found == games->steps.end() ? nullptr : &*found;
}

}  // namespace

std::optional<DozuRizUtil::Words> DozuRizUtil::GetDozuRizJoinRoomMessage(const std::string& payload) {
  const auto room = ReadRoom(payload);
  const Challenge* maps = Challenge::Find(Configuration::GameData(), "online_maps_data_v2");
  const Challenge::Step* map = room && maps ? maps->FindStep(room->gameMode) : nullptr;
  const Challenge::Step* game = map ? GameOf(*map) : nullptr;
  if (!game) return {};
  const std::string fee = UIManager::SetNut(room->roomFee);
  const bool isFree = room->roomFee < 1;
  return Words{"در " + Condition(*game, "name_fa") + " یک " + Condition(*map, "name_fa") + " ساخته" +
                   (isFree ? "" : "\nبا ورودی " + fee),
               "Created " + Condition(*game, "name_en") + " Room In " + Condition(*map, "name_en") +
                   (isFree ? "" : "\nWith " + fee + " Entry Fee")};
}

void DozuRizUtil::JoinRoomFromChat(const std::string& payload) {
  const auto room = ReadRoom(payload);
  if (room && joinRoom) joinRoom(*room);
}

void DozuRizUtil::NotifyGameInChat(int cost, std::function<void(bool isCalled)> onDone) {
  if (!Economy::CheckCanPayTicketPrice(cost, false)) return;
  const auto pay = [cost, onDone](const Post::Respond&) {
    constexpr const char* sink = "SendGameNotification";
    Economy::DecreaseTicket(cost, sink);
    GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, static_cast<float>(cost),
                                        "Ingame", sink);
    ProfileUpload::SaveOnline();
    UIManager::instance->OpenErrorPanel("Send message successful", "پیام فرستاده شد");
    onDone(true);
  };
  const auto fail = [onDone](const Post::Respond&) {
    UIManager::instance->OpenErrorPanel("Something went wrong try again", "مشکلی پیش آمد، دوباره تلاش کنید");
    onDone(false);
  };
  const auto onAnswer = [pay, fail](bool isSure) {
    PopupManager::instance->ClosePopup();
    const auto& room = RevavIzodaroRealTime::Get().CurrentRoom();
    if (!isSure || !room) return;
    Social::NotifyGame(room->id, {"Global", ChatManager::instance->TierOfPlayer().serverID}, "", pay, fail);
  };
  PopupManager::instance->CreatePopup("آیا مطمئن هستید؟", "Are you sure?", PopupManager::type::Question, onAnswer);
}

}  // namespace veloria
