#include "games/online/entry/OnlineGameManager.h"

#include "games/online/core/DebugUtil.h"
#include "games/online/entry/EntryFee.h"
#include "games/online/room/RoomOptionUtil.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/VelorServices.h"
#include "services/settings/GameSettings.h"

namespace veloria {

using models::MapType;
using models::RoomType;

namespace {

constexpr const char* gamesName = "OnlineGameManager";

MapType GameOf(const OnlineGameModeInfo& map) { return map.subMapType != MapType::None ? map.subMapType : map.mapType; }

// Whether players who choose this game map then choose a room from a list. Otherwise they are brought into any free
// room.
bool HasLobby(const OnlineGameModeInfo& map) {
  const bool isDuel = map.playersCount == 2 || GameOf(map) == MapType::Duel;
  if (map.isCustom) return true;
  return (map.vip || map.vipm || map.ignoreVip) && !isDuel && !VelorServices::Setting().IsHomeMarket();
}

// The type of the rooms in the list from which players choose: rooms that players have made, or rooms for VIP members.
RoomType ChosenType(const OnlineGameModeInfo& map) { return map.isCustom ? RoomType::Custom : RoomType::Vip; }

}  // namespace

MapKind KindOf(const OnlineGameModeInfo& map) {
  switch (GameOf(map)) {
    case MapType::Duel:
      return {RoomType::Duel, RejoinGameModeEnum::Duel};
    case MapType::SevenDevils:
      return {RoomType::SevenDevils, RejoinGameModeEnum::SevenDevil};
    case MapType::Shelem:
      return {RoomType::Shelem, RejoinGameModeEnum::Shelem};
    case MapType::FourBarg:
      return {RoomType::FourStones, RejoinGameModeEnum::FourStones};
    case MapType::UNO:
      return {RoomType::Uno, RejoinGameModeEnum::Uno};
    case MapType::ZoruZada:
      return {RoomType::ZoruZadaRoom, RejoinGameModeEnum::ZoruZadaRoom};
    case MapType::Mench:
    case MapType::MenchClassic:
      return {RoomType::Mench, RejoinGameModeEnum::Mench};
    default:
      return {RoomType::Normal, RejoinGameModeEnum::Normal};
  }
}

CustomTable TableOf(const models::RoomMetaData& room) {
  return {.fee = room.roomFee,
          .rounds = room.roomCondition,
          .playersCount = room.playersCount,
          .ludoGameType = room.ludoGameType,
          .haveYasa = room.haveYasaInShelem,
          .haveScoreDifference = room.haveYasaInShelem || room.haveScoreDifferenceInShelem,
          .haveSarasNaras = room.haveSarasAndNaras};
}

OnlineGameManager::OnlineGameManager(OnlineCoreManager& core, OnlineRoomManager& room, OnlineActionsManager& actions)
    : core_(core), actions_(actions) {
  room.onGameStarted = [this](const RoomView& view) { OnGameStarted(view); };
}

// --- Choosing a map ---

bool OnlineGameManager::CheckConnection(const OnlineGameModeInfo& map) const {
  if (FinderOf(map).IsConnected()) return true;
  core_.screens.ShowPopup(unreachable);
  return false;
}

bool OnlineGameManager::CheckEntry(const OnlineGameModeInfo& map, int fee) {
  return CheckVip(map) && EntryFee::Check(map, fee);
}

bool OnlineGameManager::Choose(const OnlineGameModeInfo& map) {
  if (!CheckConnection(map)) return false;
  info_ = map;
  bringsCompany_ = false;
  RejoinRecord::isRealTimeRoom.Set(&FinderOf(map) != matches);
  RejoinRecord::isChatAdmin.Set(false);
  RejoinRecord::gameMode.Set(KindOf(map).gameMode);
  return true;
}

void OnlineGameManager::SelectGameMode(const OnlineGameModeInfo& map) {
  const bool hasLobby = HasLobby(map);
  // If the player will choose a room from a list, doesn't check yet whether they can pay the entry fee. The fee depends
  // on the room, and guests of a talk room pay nothing.
  const bool isChosenLater = hasLobby && (!map.isCustom || map.mapType == MapType::ZoruZada);
  if (!CheckEntry(map, isChosenLater ? 0 : map.LeastFee()) || !Choose(map)) return;
  const auto enter = [this, hasLobby] { hasLobby ? RevavIzodaroJoinLobby() : FindRandomRoom(); };
  const bool hasDoor = (map.vip || map.vipm) && !map.ignoreVip && !VelorServices::Setting().IsHomeMarket();
  hasDoor ? core_.screens.OpenVipDoor(enter) : enter();
}

bool OnlineGameManager::IsEntitled(const OnlineGameModeInfo& map) {
  const bool isOpen = map.ignoreVip || (!map.vip && !map.vipm && !map.isCustom);
  return isOpen || VipManager::VIP() || (map.vipm && VipManager::VIPm());
}

bool OnlineGameManager::CheckVip(const OnlineGameModeInfo& map) {
  if (IsEntitled(map)) return true;
  core_.screens.RefuseVip(map.VipRefusal());
  return false;
}

// --- Ways into a room ---

models::OnlineGameModeData OnlineGameManager::Recipe() const {
  const OnlineGameModeInfo& map = *info_;
  // The new online room gets the rules of the map that the player has chosen.
  models::OnlineGameModeData recipe{map};
  recipe.roomType = KindOf(map).roomType;
  recipe.gameMode = map.id;
  recipe.publisher = VelorServicesSetting::NameOf(VelorServices::Setting().publisher);
  recipe.condition = map.winCondition;
  recipe.fee = map.pay;
  recipe.playersCount = static_cast<std::uint8_t>(map.playersCount == 0 ? 4 : map.playersCount);
  recipe.includeChances = map.includeChances;
  // Keeps computer players away from private tables, where players wait for members of their clan.
  recipe.haveAi = !map.isPrivate && GameSettings::HasOnlineAi(map.tournament);
  recipe.categoryType = map.mapType;
  recipe.categorySubType = GameOf(map);
  recipe.lifeTimeInMinutes = map.lifeTime;
  recipe.donationSteps = map.donationSteps;
  recipe.extraTimeSteps = map.extraTimeSteps;
  recipe.abnormalDicePercent = map.ludoAbnormalDicePercent;
  recipe.notPlayCounter = map.ludoPlayTime;
  recipe.haveSarasAndNaras = map.haveSarasNaras;
  recipe.bringsCompany = bringsCompany_;
  return recipe;
}

void OnlineGameManager::Enter(const std::string& roomId, std::function<void()> go) {
  const auto enter = [this, go = std::move(go)] {
    GameAnalyticsUtil::NewProgressionEvent(ProgressionStatus::Start, "StartGame", "Online", info_->id);
    go();
  };
  RejoinRecord::HoldsSeatBeside(roomId) ? core_.screens.OfferSeat(enter) : enter();
}

void OnlineGameManager::FindRandomRoom() {
  Enter({}, [this] {
    core_.screens.ShowWaitPage(findingGame);
    FinderOf(*info_).FindRandomRoom(Recipe());
  });
}

void OnlineGameManager::Join(models::OnlineGameModeData recipe, Coming coming) {
  Enter(recipe.roomName, [this, recipe, coming] {
    RejoinRecord::isChatAdmin.Set(coming == Coming::Unseen);
    core_.onlyWatches = coming == Coming::ToWatch;
    FinderOf(*info_).JoinRoom(recipe);
  });
}

void OnlineGameManager::SetCurrentRoomInfo(const CustomTable& table) {
  if (info_) veloria::SetCurrentRoomInfo(*info_, table);
}

void OnlineGameManager::CreateRoom(const std::string& roomName, const std::string& password, const std::string& bio) {
  if (!info_) return;
  models::OnlineGameModeData recipe = Recipe();
  recipe.roomType = ChosenType(*info_);
  recipe.roomName = roomName;
  recipe.password = password;
  recipe.roomBio = bio;
  Enter({}, [this, recipe] { FinderOf(*info_).CreateRoom(recipe); });
}

void OnlineGameManager::MakeRoom(const OnlineGameModeInfo& map, const std::string& roomName,
                                 const std::string& password) {
  if (CheckEntry(map, map.LeastFee()) && Choose(map)) CreateRoom(roomName, password);
}

void OnlineGameManager::PlayTogether(const OnlineGameModeInfo& map) {
  if (!CheckEntry(map, map.pay) || !Choose(map)) return;
  bringsCompany_ = true;
  // Also a company's own table begins by itself when all seats are taken.
  info_->startRoomManually = false;
  FindRandomRoom();
}

void OnlineGameManager::JoinRoom(const std::string& roomId, const models::RoomMetaData& room,
                                 const std::string& password, bool asVisitor) {
  if (!info_ || !CheckConnection()) return;
  if (info_->isCustom) SetCurrentRoomInfo(TableOf(room));
  models::OnlineGameModeData recipe = Recipe();
  recipe.roomType = ChosenType(*info_);
  recipe.roomName = roomId;
  recipe.password = password;
  const bool isFree = asVisitor || info_->mapType == MapType::ZoruZada || RejoinRecord::IsPaid(roomId);
  if (!isFree && !EntryFee::Check(*info_)) return;
  Join(std::move(recipe), asVisitor ? Coming::ToWatch : Coming::ToPlay);
}

void OnlineGameManager::JoinUnseen(const std::string& roomId) {
  if (!info_ || !CheckConnection()) return;
  models::OnlineGameModeData recipe = Recipe();
  recipe.roomType = ChosenType(*info_);
  recipe.roomName = roomId;
  Join(std::move(recipe), Coming::Unseen);
}

bool OnlineGameManager::CheckInvitation(const OnlineGameModeInfo& map, const Invitation& invitation) {
  // Refuses invitations to clan duels, because there the server chooses the opponents, not the players' friends.
  if (map.IsClanDuel() || map.id == "GlobalDuelV2") return false;
  // Everybody may watch a game, even if their level is too low or they couldn't pay to play there.
  return invitation.onlyWatches ||
         CheckEntry(map, RejoinRecord::IsPaid(invitation.roomId) ? 0 : map.FeeOf(invitation.fee));
}

void OnlineGameManager::AcceptInvitation(const OnlineGameModeInfo& map, const Invitation& invitation) {
  if (!CheckInvitation(map, invitation) || !Choose(map)) return;
  info_->winCondition = invitation.winCondition;
  info_->pay = map.FeeOf(invitation.fee);
  if (invitation.playersCount > 0) info_->playersCount = invitation.playersCount;
  models::OnlineGameModeData recipe = Recipe();
  recipe.roomName = invitation.roomId;
  recipe.password = invitation.password;
  Join(std::move(recipe), invitation.onlyWatches ? Coming::ToWatch : Coming::ToPlay);
}

void OnlineGameManager::RevavIzodaroJoinLobby() {
  core_.screens.OpenVipPanel();
  GetVipRooms();
}

bool OnlineGameManager::GetVipRooms() {
  if (!info_ || !FinderOf(*info_).IsConnected()) return false;
  return FinderOf(*info_).FindRooms(GetRoomClass(ChosenType(*info_)),
                                    {{"have_visitor", info_->haveVisitor ? "True" : "False"},
                                     {"game_mode", info_->id},
                                     {"publisher", VelorServicesSetting::NameOf(VelorServices::Setting().publisher)}},
                                    [this, map = info_->id](const auto& rooms) {
                                      if (info_->id == map) core_.screens.ShowRooms(rooms);
                                    });
}

void OnlineGameManager::RejoinRoom(const OnlineGameModeInfo& map) {
  info_ = map;
  if (map.isCustom) {
    SetCurrentRoomInfo({.fee = RejoinRecord::fee.Get(),
                        .rounds = RejoinRecord::winCondition.Get(),
                        .playersCount = RejoinRecord::playerCount.Get(),
                        .ludoGameType = RejoinRecord::ludoGameType.Get(),
                        .haveYasa = RejoinRecord::shelemYasa.Get(),
                        .haveScoreDifference = RejoinRecord::shelemScoreDeference.Get()});
  }
  models::OnlineGameModeData recipe = Recipe();
  recipe.roomType = RejoinRecord::roomType.Get();
  recipe.roomName = RejoinRecord::roomId.Get();
  recipe.password = RejoinRecord::roomPass.Get();
  RejoinRecord::isRealTimeRoom.Set(true);
  RejoinRecord::gameMode.Set(KindOf(map).gameMode);
  core_.screens.ShowWaitPage(returningToGame);
  actions_.JoinRoom(std::move(recipe));
}

// --- The game begins ---

void OnlineGameManager::OnGameStarted(const RoomView& room) {
  if (!info_) return;
  if (info_->isCustom) {
    CustomTable table = TableOf(room.meta);
    table.fee = std::min(table.fee, info_->pay);  // players never pay more than the fee they were shown
    SetCurrentRoomInfo(table);
  }
  const std::string& roomId = room.now.roomId;
  const bool isBack = RejoinRecord::countedRoomId.Get() == roomId;
  if (!isBack) {
    RejoinRecord::countedRoomId.Set(roomId);
    Economy::IncreaseGameModeOnlineLose(info_->id);
  }
  // A player who returns to the room after an interruption doesn't pay again. If they couldn't pay when the game began,
  // they still play without a fee.
  if (isBack ? RejoinRecord::IsPaid(roomId) : EntryFee::Pay(*info_, roomId, core_.service.LastServerTime())) return;
  // If the player can't pay the entry fee any more, because they have spent their money while they waited, they may
  // play without it. But then they can't win any prize.
  const bool isTold = info_->pay == 0;
  info_->pay = info_->reward = info_->cupReward = 0;
  if (isTold) return;
  DebugUtil::LogError(gamesName, "OnGameStarted", "the fee of a game that has begun can't be paid");
  core_.screens.ShowPopup(
      {.fa = "ورودی این بازی را نداشتید؛ فقط برای تجربه بازی می‌کنید",
       .en = "You couldn't pay this game's fee, so you play for experience alone"});
}

}  // namespace veloria
