#include "rooms/zoruzada/ZoruZadaUI.h"

#include "analytics/GameAnalyticsUtil.h"
#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "chat/DozuRizUtil.h"
#include "economy/Economy.h"
#include "economy/ProfileUpload.h"
#include "engine/Describe.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/table/InGameSetting.h"
#include "online/core/ConfigDataUtil.h"
#include "online/entry/EntryFee.h"
#include "player/PresentGame.h"
#include "progression/AchievementManager.h"
#include "progression/Deeds.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/TableSeats.h"
#include "rooms/visitors/VisitorDonations.h"
#include "rooms/visitors/VisitorReactions.h"
#include "seats/BasePlayer.h"
#include "social/clans/ClansManager.h"
#include "text/RemainingTime.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaHelper)
VELORIA_COMPONENT(ZoruZadaUI)

namespace {

constexpr int extraMinutes[] = {15, 30, 60};
constexpr int usualPrices[] = {200, 350, 650};

Online& OnlineNow() { return OnlineUIHelper::instance->GetOnline(); }
OnlineZoruZadaRoomManager& TheRoom() { return OnlineNow().zoruZada; }

MessageData Line(const models::zoruzada::RoomChatData& line) {
  chat::Properties properties;
  if (!line.properties.empty()) {
    for (const auto& [key, value] : line.properties) properties[key] = value;
  }
  MessageData message;
  message.messageId = line.id;
  message.senderId = line.senderId;
  message.message = line.message;
  message.createAt = line.sendTimeInUnix * 1000;
  message.property = MsgProperty::Read(properties);
  message.isMine = line.senderId == TableSeats::OwnId();
  message.isRemoved = line.isDeleted;
  return message;
}

int SumOf(const models::RoomPlayerDonationData& donations) {
  int sum = 0;
  for (const models::RoomPlayerDonation& gift : donations.roomPlayerDonations) sum += gift.amount;
  return sum;
}

}  // namespace

void ZoruZadaUI::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaUI, voice, cafeNameText, cafeBioText, countDownTimerText, adminSetting, creator, admin,
                 speakersParent, listeners, roomIdText, chat, microphone, microphoneText, microphoneWave, voiceEffect,
                 faces, donateIndicator, currentDonateAmount, currentDonateText, donations, donateSteps, donateItems,
                 adminPanel, adminPanelClickedAvatar, adminPanelSetSpeaker, adminPanelSetListener,
                 adminPanelEnableAdmin, adminPanelDisableAdmin, adminPanelKick, adminPanelBan, adminPanelVoiceReport,
                 roomOptionPanel, adminSetBio, bio, chatSwitch, adminSettingSendRoomInChat,
                 adminSettingSendRoomInChatBtn, adminSettingSendRoomInChatPriceText, extraTimePanel, timeRemainTitle,
                 extraTimeButton, extraTimePrices, endPanel, timeSpent);
  VELORIA_OPERATIONS(ZoruZadaUI, EnableDisableLocalVoice, OnClickComment, OnClickWrite, SetSpeaker, SetListener,
                     EnableAdmin, DisableAdmin, Kick, Ban, VoiceReport, OnClickRoomSetting, SetBio, SetChat,
                     SendRoomInChat, OpenExtraTime, BuyExtraTime, OnClickDonate, SetDonationGoal, OnClickEnd);
}

// --- The room ---

void ZoruZadaUI::Show(const ZoruZadaView& room, const OnlineGameModeInfo& map) {
  now_ = room.now;
  map_ = map;
  if (room.setup.roomState < models::RoomState::Started) return;
  if (std::exchange(roomId_, room.now.roomId) != room.now.roomId) Begin(room);
  if (room.setup.roomState == models::RoomState::Ended) return ShowEnd(room);
  cafeBioText->text = room.state.bio;
  adminSetting->SetActive(room.IsLocalLeader());
  if (std::exchange(remaining_, room.remaining) != room.remaining) {
    endsAt_ = Time::SinceStart() + room.remaining;
    shownTime_ = -1;
  }
  if (const std::string* const address = room.now.records.TextOf("voice_addr")) {
    voice->Connect(roomId_ + "_DARO_RIZE", ConfigDataUtil::GetVoiceAddress(*address));
  }
  // Who only listens from now on isn't heard any more.
  if (!room.IsSpeaker(room.now.localPlayerId)) voice->CloseMicrophone();
  ShowMembers(room);
  ShowDonations(room);
  ShowChat(room);
}

void ZoruZadaUI::Begin(const ZoruZadaView& room) {
  UIManager::instance->OpenPanel(GetObject());
  PresentGame::gameMode = PresentGame::GameMode::Online;
  PresentGame::roomId = roomId_;
  InGameSetting::isTalk = true;
  cafeNameText->text = room.setup.roomName;
  roomIdText->text = roomId_.substr(0, 8);
  remaining_ = -1;
  isOver_ = false;
  for (const Ref<Object>& window :
       {adminPanel, roomOptionPanel, extraTimePanel, endPanel, extraTimeButton, faces, donateSteps, donateItems}) {
    window->SetActive(false);
  }
  if (hasOffer_) ShowOffer();
  for (std::size_t i = 0; i < extraTimePrices.size(); ++i) {
    const bool areGiven = room.setup.extraTimeSteps.size() >= extraTimePrices.size();
    extraTimePrices[i]->text = std::to_string(areGiven ? room.setup.extraTimeSteps.at(i) : usualPrices[i]);
  }
  ClansManager::instance->AnnounceZoruZada(roomId_, room.setup.roomName);
  ChatManager::instance->LeftChat(true, true);  // one talks here now
  chat->ForgetChannels();
  chat->input->publish = [](const std::string& text, const chat::Properties& properties) {
    TheRoom().OnNewChat(text, properties);
  };
}

void ZoruZadaUI::Leave() {
  if (roomId_.empty()) return;
  voice->Disconnect();
  donations->Reset();
  chat->ForgetChannels();
  listening_.clear();
  listeners->SetEmpty();
  roomId_.clear();
  hasOffer_ = false;
  InGameSetting::isTalk = false;
  GetObject().SetActive(false);
}

void ZoruZadaUI::ShowMembers(const ZoruZadaView& room) {
  using Role = ZoruZadaView::Role;
  std::vector<const models::RoomOnlinePlayer*> speaking, listening;
  const models::RoomOnlinePlayer *leader = nullptr, *second = nullptr;
  for (const models::RoomOnlinePlayer& player : room.players.onlinePlayers) {
    const Role role = room.RoleOf(player.playerId);
    if (role == Role::Creator) leader = &player;
    if (role == Role::Admin) second = &player;
    if (role == Role::Speaker) speaking.push_back(&player);
    if (role == Role::Listener) listening.push_back(&player);
  }
  for (auto* const members : {&speaking, &listening}) {
    std::ranges::stable_sort(*members, std::greater(), [](const auto* player) { return GetPlayerScore(*player); });
  }
  const auto seat = [&](ZoruZadaPlayer& place, const models::RoomOnlinePlayer* player) {
    place.GetObject().SetActive(player != nullptr);
    if (player) place.Show(*player, room);
  };
  seat(*creator, leader);
  seat(*admin, second);
  while (static_cast<int>(speakersParent->ChildCount()) < room.setup.speakersCount - 2) {
    Instantiate("rooms/zoruzada/seat", speakersParent.Get());
  }
  const std::vector<Object*> places = speakersParent->Children();
  for (std::size_t i = 0; i < places.size(); ++i) {
    seat(places[i]->Get<ZoruZadaPlayer>(), i < speaking.size() ? speaking[i] : nullptr);
  }
  std::vector<models::RoomOnlinePlayer> people;
  std::vector<std::string> ids;
  for (const auto* const player : listening) {
    people.push_back(*player);
    ids.push_back(std::string(player->playerId) + (player->playerId == room.state.adminId ? "*" : "") +
                  std::to_string(static_cast<int>(player->playerState)));
  }
  if (std::exchange(listening_, ids) != ids) listeners->LoadData(std::move(people), Reload::InPlace);
}

void ZoruZadaUI::ShowAt(ZoruZadaPlayer& place, const models::RoomOnlinePlayer& player) {
  place.Show(player, ZoruZadaView(now_));
}

void ZoruZadaUI::ShowChat(const ZoruZadaView& room) {
  // A moderator who came unseen only reads.
  chat->isClosed = (!room.state.canChat && !room.IsLocalLeader()) || RejoinRecord::isChatAdmin.Get();
  chatSwitch->SetSilently(room.state.canChat);
  if (room.state.chatData.empty()) return;
  for (const models::zoruzada::RoomChatData& line : room.state.chatData) {
    if (line.IsValid()) chat->RecieveMsg(GlobalChatType::Public, Line(line));
    if (line.isDeleted) chat->OnMessageRemoved(GlobalChatType::Public, line.id);
  }
}

// --- Time ---

void ZoruZadaUI::Update() {
  if (remaining_ >= 0) ShowTime();
  adminSettingSendRoomInChatBtn->interactable = Time::SinceStart() >= postRestsUntil_;
  if (IsOpen()) ShowVoices();
}

void ZoruZadaUI::ShowVoices() {
  const ZoruZadaView room(now_);
  const auto speaks = [&](const models::Text& id) { return voice->LookOf(id) == VoiceLook::Speaking; };
  const bool isAnybodyHeard = std::ranges::any_of(room.state.speakerPlayerIds, speaks);
  if (isAnybodyHeard != voiceEffect->IsPlaying()) isAnybodyHeard ? voiceEffect->Play() : voiceEffect->Stop();
  const std::string& own = now_.localPlayerId;
  const VoiceLook look = room.IsSpeaker(own) ? voice->LookOf(own) : VoiceLook::None;
  microphone->interactable = room.IsSpeaker(own);
  microphoneWave->SetActive(look == VoiceLook::Speaking);
  if (!microphone->interactable) return microphoneText->Set("به انتخاب مدیر", "Leaders decide");
  if (look == VoiceLook::None) return microphoneText->Set("میکروفون", "Microphone");
  look == VoiceLook::Muted ? microphoneText->Set("خاموش", "Off") : microphoneText->Set("روشن", "On");
}

void ZoruZadaUI::ShowTime() {
  const int left = std::max(0, static_cast<int>(std::ceil(endsAt_ - Time::SinceStart())));
  if (std::exchange(shownTime_, left) == left) return;
  constexpr Color white{1, 1, 1}, yellow{1, 235 / 255.0f, 4 / 255.0f}, red{1, 0, 0};
  countDownTimerText->color = left >= 180 ? white : left >= 60 ? yellow : red;
  countDownTimerText->text = GetTimeInString(left);
}

void ZoruZadaUI::ShowTimeRemain(const std::string& fa, const std::string& en) {
  timeRemainTitle->Set(fa, en);
  const bool isNew = !std::exchange(hasOffer_, true);
  if (isNew && IsOpen()) ShowOffer();
}

void ZoruZadaUI::ShowOffer() {
  extraTimeButton->SetActive(true);
  OpenExtraTime();
}

void ZoruZadaUI::OpenExtraTime() {
  if (!extraTimePanel->IsActive()) UIManager::instance->OpenPopup(extraTimePanel);
}

void ZoruZadaUI::BuyExtraTime(int offer) {
  const auto place = static_cast<std::size_t>(offer);
  const int price = std::stoi(extraTimePrices.at(place)->text);
  if (Economy::TicketsAtHand() < price) {
    AudioManager::instance->PlayAudioEffect(AudioManager::instance->dontPlay);
    return OnlineUIHelper::instance->ShowPopup({"شما بلیط کافی ندارید", "You Don't Have Enough Ticket"});
  }
  PopupManager::Ask("آیا از خرید زمان اضافه مطمئن هستید؟", "Are you Sure to Buy Extra Time?", [this, place, price] {
    Close(extraTimePanel);
    if (!IsOpen() || !OnlineNow().core.service.IsConnected()) return OnlineUIHelper::instance->ShowPopup(unreachable);
    extraTimeButton->SetActive(false);
    hasOffer_ = false;
    EntryFee::PayExtraTime(price, roomId_, ZoruZadaView(now_).state.endAtInUnix);
    TheRoom().OnBuyExtraTime(extraMinutes[place]);
    AudioManager::instance->PlayAudioEffect(AudioManager::instance->buyItem);
  });
  PopupManager::ShowPrice({.tickets = price});
}

// --- The end ---

void ZoruZadaUI::ShowEnd(const ZoruZadaView& room) {
  if (endPanel->IsActive()) return;
  voice->Disconnect();
  if (!std::exchange(isOver_, true)) {
    GameAnalyticsUtil::NewProgressionEvent(ProgressionStatus::Complete, "WinGame", "Online");
    Deeds::Count(map_.id);
    if (room.state.creatorId == now_.localPlayerId) AchievementManager::CheckMapAchievement(map_.id, false);
  }
  timeSpent->text = GetTimeInString(static_cast<int>(room.state.endAtInUnix - room.state.createdInUnix));
  UIManager::instance->OpenPopup(endPanel);
  ProfileUpload::SaveOnline();
}

void ZoruZadaUI::OnClickEnd() {
  Close(endPanel);
  TheRoom().KickPlayerOut(false, false, true);
}

void ZoruZadaUI::Close(const Ref<Object>& window) {
  if (window->IsActive()) UIManager::instance->OpenPopup(window);
}

void ZoruZadaUI::OnBack() { UIManager::instance->OpenPopup(UIManager::instance->inGameSetting); }

// --- Voices and reactions ---

void ZoruZadaUI::EnableDisableLocalVoice() {
  if (const auto problem = voice->ToggleMicrophone()) OnlineUIHelper::instance->ShowPopup(*problem);
}

void ZoruZadaUI::ToggleTray(const Ref<Object>& tray) {
  for (const Ref<Object>& other : {faces, donateSteps, donateItems}) {
    other->SetActive(other == tray && !other->IsActive());
  }
}

void ZoruZadaUI::OnClickComment() { ToggleTray(faces); }
void ZoruZadaUI::OnClickWrite() { chat->input->GetObject().AllBelow<InputField>().front()->Focus(); }

void ZoruZadaUI::ShowReaction(const std::string& senderId, int face) {
  if (!IsOpen() || !ZoruZadaView(now_).FindPlayer(senderId)) return;
  VisitorReactions& reactions = GetObject().Get<VisitorReactions>();
  const std::optional<Picture> picture =
      senderId == TableSeats::OwnId() ? reactions.PictureOf(face) : reactions.Fly(face);
  if (!picture) return;
  for (ZoruZadaPlayer* const place : GetObject().AllBelow<ZoruZadaPlayer>()) {
    if (place->IsShown() && place->Id() == senderId) place->GetObject().Get<BasePlayer>().ShowReaction(*picture);
  }
}

// --- The window of a member ---

void ZoruZadaUI::OnClickAvatar(const std::string& playerId) {
  const ZoruZadaView room(now_);
  const models::RoomOnlinePlayer* const player = room.FindPlayer(playerId);
  if (!player || playerId == now_.localPlayerId) return;
  member_ = playerId;
  const bool isCreator = now_.localPlayerId == room.state.creatorId;
  const bool mayAct = room.IsLocalLeader() && playerId != room.state.creatorId;
  const bool isAdmin = playerId == room.state.adminId;
  const bool speaks = room.IsSpeaker(playerId);
  adminPanelEnableAdmin->SetActive(mayAct && isCreator && !isAdmin);
  adminPanelDisableAdmin->SetActive(mayAct && isCreator && isAdmin);
  adminPanelSetListener->SetActive(mayAct && speaks && !isAdmin);
  adminPanelSetSpeaker->SetActive(mayAct && !speaks && !isAdmin && room.HasSpeakerPlace());
  adminPanelKick->SetActive(mayAct && !speaks);
  adminPanelBan->SetActive(mayAct);
  adminPanelClickedAvatar->PlayerSetup(*player, {});
  if (!adminPanel->IsActive()) UIManager::instance->OpenPopup(adminPanel);
}

void ZoruZadaUI::SetSpeaker() {
  TheRoom().OnChooseSpeaker(member_, true);
  Close(adminPanel);
}

void ZoruZadaUI::SetListener() {
  TheRoom().OnChooseSpeaker(member_, false);
  Close(adminPanel);
}

void ZoruZadaUI::EnableAdmin() {
  TheRoom().OnChooseAdmin(member_);
  Close(adminPanel);
}

void ZoruZadaUI::DisableAdmin() {
  TheRoom().OnResetAdmin();
  Close(adminPanel);
}

void ZoruZadaUI::Kick() {
  TheRoom().Kick(member_);
  Close(adminPanel);
}

void ZoruZadaUI::Ban() {
  TheRoom().OnBanPlayer(member_);
  Close(adminPanel);
}

void ZoruZadaUI::VoiceReport() {
  if (voice->IsIn()) OnlineNow().seats.ReportUserVoice(member_, "ZoruZada-" + roomId_);
  Close(adminPanel);
}

// --- The room's settings ---

void ZoruZadaUI::OnClickRoomSetting() {
  const ZoruZadaView room(now_);
  adminSetBio->SetActive(now_.localPlayerId == room.state.creatorId);
  bio->SetSilently(room.state.bio);
  const bool canPost =
      map_.notificationCost != -1 && room.setup.roomPassword.empty() && ChatManager::instance->BanReason().empty();
  adminSettingSendRoomInChat->SetActive(canPost);
  adminSettingSendRoomInChatPriceText->text = std::to_string(map_.notificationCost);
  if (!roomOptionPanel->IsActive()) UIManager::instance->OpenPopup(roomOptionPanel);
}

void ZoruZadaUI::SetBio() {
  TheRoom().OnChooseBio(bio->Text());
  Close(roomOptionPanel);
}

void ZoruZadaUI::SetChat(bool isEnable) { TheRoom().OnChatEnable(isEnable); }

void ZoruZadaUI::SendRoomInChat() {
  DozuRizUtil::NotifyGameInChat(map_.notificationCost, [self = Ref<ZoruZadaUI>(*this)](double seconds) {
    if (self) self->postRestsUntil_ = Time::SinceStart() + seconds;
  });
}

// --- Support ---

void ZoruZadaUI::ShowDonations(const ZoruZadaView& room) {
  donateIndicator->SetActive(room.state.canDonate && room.state.donationGoal > 0);
  if (!donateIndicator->IsActive()) return;
  const int sum = SumOf(room.donations);
  currentDonateAmount->Set(std::min(1.0f, static_cast<float>(sum) / static_cast<float>(room.state.donationGoal)));
  currentDonateText->text = std::to_string(sum) + " / " + std::to_string(room.state.donationGoal);
  donations->ReceiveDonate(room.donations, room.state.creatorId == now_.localPlayerId);
}

void ZoruZadaUI::OnClickDonate() {
  const ZoruZadaView room(now_);
  if (room.IsLocalLeader()) {
    const auto& steps = room.setup.donationSteps;
    const std::vector<Object*> goals = donateSteps->Children();
    for (std::size_t i = 0; i < goals.size(); ++i) {
      goals[i]->SetActive(i < steps.size());
      if (i < steps.size()) goals[i]->Get("amount").Get<Text>().text = std::to_string(steps.at(i));
    }
    return ToggleTray(donateSteps);
  }
  if (!room.FindPlayer(now_.localPlayerId)) return;  // nobody would know of it
  if (!room.state.canDonate) {
    return OnlineUIHelper::instance->ShowPopup(
        {"درحال حاضر امکان حمایت وجود ندارد", "There is no goal to support yet"});
  }
  if (donateItems->IsActive() || donations->Open()) ToggleTray(donateItems);
}

void ZoruZadaUI::SetDonationGoal(int step) {
  donateSteps->SetActive(false);
  const auto& steps = ZoruZadaView(now_).setup.donationSteps;
  TheRoom().OnSetupDonation(steps.at(static_cast<std::size_t>(step)));
}

}  // namespace veloria
