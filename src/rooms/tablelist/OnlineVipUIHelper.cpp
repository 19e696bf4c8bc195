#include "rooms/tablelist/OnlineVipUIHelper.h"

#include "base/FindBy.h"
#include "base/Words.h"
#include "chat/AdminCommands.h"
#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Language.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/maps/Goal.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/entry/EntryFee.h"
#include "games/online/zoruzada/ZoruZadaView.h"
#include "player/OwnId.h"
#include "player/economy/Economy.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/tablelist/CustomRoomHelper.h"
#include "rooms/tablelist/RoomPassword.h"
#include "rooms/tablelist/RoomPreview.h"
#include "rooms/tablelist/RoomRows.h"
#include "ui/UIManager.h"
#include "ui/doors/CinemaDoor.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(OnlineVipUIHelper)
VELORIA_COMPONENT(VipRoomRows)
VELORIA_COMPONENT(LiveRoomRows)

namespace {

// After the player has loaded the list of tables again, the button for it is hidden for this many seconds.
constexpr double refreshRests = 5;
constexpr double emptyListStands = 3;
// For so many seconds after a game at a friend's own table the player waits for that friend's next one. Making one
// takes that long.
constexpr double tableIsAwaited = 45;

const Words watchInstead{.fa = "یک بازی در جریان است؛ تماشایش کنید.", .en = "A game is going on: tap “Watch”."};

OnlineGameManager& Games() { return OnlineUIHelper::instance->GetOnline().games; }

}  // namespace

void LayEmptyTable(const ListController& list, models::MapType game) {
  const auto* const shown = FindBy(MapCatalogue::onlineCategories, &CategoryModel::categoryType, game);
  if (shown) list.noContentObj->Get("emptyTable").Get<Image>().picture = shown->emptyTable;
}

void LiveRoomRows::LetPin(std::vector<RealTimeRoomInfo> list) {
  pin_ = nullptr;
  if (!ChatManager::instance->configs.IsModerator(OwnId())) return;
  // Lets moderators announce the listed games in the public chat. An announcement needs the data that the server has
  // sent about the game, so these are kept; all rows share one copy.
  pin_ = [list = std::make_shared<const std::vector<RealTimeRoomInfo>>(std::move(list))](const ListedRoom& room) {
    const auto pinned = std::ranges::find(*list, room.id, &RealTimeRoomInfo::id);
    if (pinned != list->end()) AdminCommands::PinLiveGame(*pinned);
  };
}

void OnlineVipUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(OnlineVipUIHelper, title, condition, tabs, roomListButton, visitorListButton, hasVisitorWarning,
                 refreshBtn, rooms, liveRooms, createText, liveRoomsButton);
  VELORIA_OPERATIONS(OnlineVipUIHelper, OnClickVipRoomList, UpdateRoomList, OpenCreateRoomPanel,
                     GoToCinemaFromVipLobby);
}

void OnlineVipUIHelper::Awake() {
  rooms->join = liveRooms->join = [this](const ListedRoom& room) { JoinRoom(room); };
  const Translation& words = *rooms->noContentObj->FindBelow<Translation>();
  whenEmpty_ = {.fa = words.fa, .en = words.en};
}

void OnlineVipUIHelper::GoToCinemaFromVipLobby() { CinemaDoor::instance->OpenTables(map_.id); }

void OnlineVipUIHelper::Open(const OnlineGameModeInfo& map) {
  map_ = map;
  UIManager::instance->OpenPanel(GetObject());
  title->Set(map.name);
  condition->Set({});
  const auto* const game = FindBy(MapCatalogue::onlineCategories, &CategoryModel::categoryType, map.mapType);
  if (game) ShowCondition(*game);
  LayEmptyTable(*rooms, map.mapType);
  LayEmptyTable(*liveRooms, map.mapType);
  createText->Set(CustomRoomHelper::TitleFor(map.mapType));
  tabs->SetActive(map.haveVisitor);
  liveRoomsButton->SetActive(map.haveVisitor && CinemaDoor::instance && CinemaDoor::instance->IsOpen());
  ShowTab(false);
  RestRefresh();
}

// Shows the name of the game, and how many points or rounds win it, if that is the same at all tables.
void OnlineVipUIHelper::ShowCondition(const CategoryModel& game) {
  if (map_.mapType == MapType::ZoruZada) {
    const std::string minutes = std::to_string(map_.lifeTime);
    return condition->Set(
        {.fa = game.name.fa + "، " + minutes + " دقیقه", .en = game.name.en + ", " + minutes + " minutes"});
  }
  if (map_.isCustom || IsShedding(map_.mapType)) return condition->Set(game.name);
  const std::string number = std::to_string(map_.winCondition);
  const Words counted = GoalOf(map_.Game());
  condition->Set(
      {.fa = game.name.fa + "، " + number + " " + counted.fa, .en = game.name.en + ", " + counted.en + " " + number});
}

void OnlineVipUIHelper::ShowTab(bool visitor) {
  StopAwaiting();
  isVisitor_ = visitor;
  roomListButton->SetSilently(!visitor);
  visitorListButton->SetSilently(visitor);
  rooms->GetObject().SetActive(!visitor);
  liveRooms->GetObject().SetActive(visitor);
  hasVisitorWarning->SetActive(!visitor && map_.haveVisitor);
  reading_.Stop();
  unread_.reset();
  rooms->SetEmpty();
  liveRooms->SetEmpty();
  // Hides the text that there are no tables, until the server has answered.
  for (const Ref<Object>& word : {rooms->noContentObj, liveRooms->noContentObj}) word->SetActive(false);
}

void OnlineVipUIHelper::OnClickVipRoomList(bool visitor) {
  if (visitor == isVisitor_) {
    // The player has tapped the tab that is already open, which has switched it off. Switches it on again.
    (visitor ? visitorListButton : roomListButton)->SetSilently(true);
    return;
  }
  ShowTab(visitor);
  Games().GetVipRooms();
}

void OnlineVipUIHelper::UpdateRoomList() {
  StopAwaiting();
  Games().GetVipRooms();
  RestRefresh();
}

void OnlineVipUIHelper::RestRefresh() {
  refreshRestsUntil_ = Time::SinceStart() + refreshRests;
  asksAgainAt_ = Time::SinceStart() + emptyListStands;
  refreshBtn->SetActive(false);
}

void OnlineVipUIHelper::Update() {
  const double now = Time::SinceStart();
  if (awaited_ && now >= awaitedUntil_) {
    StopAwaiting();
    Games().GetVipRooms();
  }
  if (!refreshBtn->IsActive() && now >= refreshRestsUntil_) refreshBtn->SetActive(true);
  // If the list is empty, loads it again every few seconds, because the player may be waiting for a table that a friend
  // is about to make.
  const ListController& list = isVisitor_ ? static_cast<ListController&>(*liveRooms) : *rooms;
  if (!list.noContentObj->IsActive() || now < asksAgainAt_) return;
  asksAgainAt_ = now + emptyListStands;
  Games().GetVipRooms();
}

void OnlineVipUIHelper::Await(const HostsRoom& room) {
  awaited_ = room;
  awaitedUntil_ = Time::SinceStart() + tableIsAwaited;
  rooms->noContentObj->FindBelow<Translation>()->Set(
      {.fa = "در انتظار میز " + room.hostName, .en = "Waiting for " + room.hostName + "'s table"});
  rooms->noContentObj->SetActive(true);
}

void OnlineVipUIHelper::StopAwaiting() {
  awaited_.reset();
  rooms->noContentObj->FindBelow<Translation>()->Set(whenEmpty_);
}

bool OnlineVipUIHelper::EnterAwaited(const std::vector<ListedRoom>& list) {
  const auto isHosts = [this](const ListedRoom& room) {
    return room.meta.roomState == models::RoomState::Waiting && !room.people.empty() &&
           room.people.front().playerId == awaited_->hostId;
  };
  const auto room = std::ranges::find_if(list, isHosts);
  if (room == list.end()) return true;
  const HostsRoom awaited = *std::exchange(awaited_, std::nullopt);
  const bool costsMore = room->meta.roomFee > awaited.fee;
  // If the table has a higher fee now, the player decides.
  costsMore ? StopAwaiting() : Games().JoinRoom(room->id, room->meta, awaited.password);
  return !costsMore;
}

void OnlineVipUIHelper::Show(const std::vector<RealTimeRoomInfo>& list) {
  reading_.Stop();
  unread_ = list;
  if (IsShown()) OnEnable();
}

void OnlineVipUIHelper::OnEnable() {
  if (unread_) reading_ = StartRoutine(Read(*unread_));
}

// Reads the server's list of tables. This is spread over several frames, because a list with hundreds of tables would
// make the game stutter.
Routine OnlineVipUIHelper::Read(std::vector<RealTimeRoomInfo> list) {
  constexpr int roomsAFrame = 50;
  const int beginnersLevel = OnlineUIHelper::instance->GetOnline().core.settings.onlineMaxLevelAi;
  const ListViewer viewer{
      .id = OwnId(), .heldRoom = RejoinRecord::roomId.Get(), .isBeginner = Economy::Level() <= beginnersLevel};
  std::vector<ListedRoom> read;
  int count = 0;
  for (const RealTimeRoomInfo& info : list) {
    if (auto room = ListedRoom::Read(info, viewer.id)) read.push_back(*std::move(room));
    if (++count % roomsAFrame == 0) co_await NextFrame();
  }
  unread_.reset();
  if (isVisitor_) {
    liveRooms->LetPin(std::move(list));
    liveRooms->LoadData(RoomsToWatch(std::move(read)));
  } else if (!awaited_ || !EnterAwaited(read)) {
    rooms->joinUnseen = nullptr;
    if (ChatManager::instance->configs.IsModerator(viewer.id)) {
      rooms->joinUnseen = [](const ListedRoom& room) { Games().JoinUnseen(room.id); };
    }
    const bool isPlayed = map_.haveVisitor && !RoomsToWatch(read).empty();
    rooms->noContentObj->FindBelow<Translation>()->Set(isPlayed ? watchInstead : whenEmpty_);
    rooms->LoadData(RoomsToJoin(std::move(read), viewer));
  }
}

// --- Into a table ---

void OnlineVipUIHelper::OpenCreateRoomPanel() {
  StopAwaiting();
  if (!form_) form_ = BuildPart("tablelist/create", *GetObject().Parent()).Get<CustomRoomHelper>();
  form_->Init(map_);
}

void OnlineVipUIHelper::OfferAgain(const OwnRoom& room) {
  OwnRoom next = room;
  // Whoever has lost the fee may not be able to pay it once more, and neither may the guests who have lost it, too.
  if (map_.isCustom && room.table.fee > Economy::FreeTickets()) next.table.fee = PresetOf(map_, room.table).minFee;
  RoomPreview::Page().OpenOwn(map_, next);
}

void OnlineVipUIHelper::JoinRoom(const ListedRoom& room) {
  if (room.IsRunning()) return Games().JoinRoom(room.id, room.meta, "", !room.isOwn);
  if (!Games().CheckConnection()) return;
  if (room.talk) return room.NeedsPassword() ? AskPassword(room) : Games().JoinRoom(room.id, room.meta, "");
  if (map_.isCustom) return Preview(room);
  if (!EntryFee::Check(map_)) return;
  room.NeedsPassword() ? AskPassword(room) : Games().JoinRoom(room.id, room.meta, "");
}

void OnlineVipUIHelper::Preview(const ListedRoom& room) {
  OnlineGameModeInfo played = map_;
  SetCurrentRoomInfo(played, TableOf(room.meta));
  RoomPreview::Page().Open(played, room.meta.roomName, room.NeedsPassword() ? "*****" : "",
                           {.fa = "ورود به میز", .en = "Join the table"}, [this, room] {
                             if (!room.NeedsPassword()) return Games().JoinRoom(room.id, room.meta, "");
                             UIManager::instance->ClosePanel(RoomPreview::Page().GetObject());
                             AskPassword(room);
                           });
}

void OnlineVipUIHelper::AskPassword(const ListedRoom& room) {
  if (!password_) password_ = BuildPart("tablelist/password", *GetObject().Parent()).Get<RoomPassword>();
  password_->Open(
      room.talk ? Words{.fa = "رمز اتاق", .en = "Room's password"} : Words{.fa = "رمز میز", .en = "Table's password"},
      Present(ZoruZadaView::ShownName(room.meta.roomName)),
      [room](const std::string& password) { Games().JoinRoom(room.id, room.meta, password); });
}

void OnlineVipUIHelper::ShowRefusal(const Words& why) {
  const Ref<Object> top = UIManager::instance->Topmost();
  if (auto* const password = top->Find<RoomPassword>()) return password->ShowRefusal(why);
  if (auto* const preview = top->Find<RoomPreview>()) return preview->ShowRefusal(why);
  StopAwaiting();
  Tell(why);
  // Loads the list of tables again, because it may be outdated if the player couldn't join a table.
  Games().GetVipRooms();
}

}  // namespace veloria
