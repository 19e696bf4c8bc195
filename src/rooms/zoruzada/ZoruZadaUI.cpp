/*
 * Runs the screen of a talk room. Show takes in each state of the room: it calls Begin when the
 * room is a new one, hands an ended room to ShowEnd, and otherwise refreshes the clock, voices,
 * members, donations and chat. The last state stays in now_, from which Update and the handlers of
 * taps build their own view between two calls of Show. Leave empties now_, so that even the same
 * room begins afresh next time. What the player does to the room goes out through Room().
 */
#include "rooms/zoruzada/ZoruZadaUI.h"

#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "chat/ChatObstacle.h"
#include "engine/Describe.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Language.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/online/core/ConfigDataUtil.h"
#include "games/progression/AchievementManager.h"
#include "games/progression/Deeds.h"
#include "games/progression/TutorialHint.h"
#include "games/table/InGameSetting.h"
#include "player/OwnId.h"
#include "player/PresentGame.h"
#include "player/economy/ProfileUpload.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/visitors/VisitorDonations.h"
#include "rooms/visitors/VisitorReactions.h"
#include "rooms/zoruzada/ZoruZadaMemberWindow.h"
#include "rooms/zoruzada/ZoruZadaSettings.h"
#include "rooms/zoruzada/ZoruZadaTime.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaHelper)
VELORIA_COMPONENT(ZoruZadaUI)

namespace {

// Turns a line of the room's records into a message of the common chat, so that the public chat's
// window can show it.
MessageData Line(const models::zoruzada::RoomChatData& line) {
  chat::Properties properties;
  if (!line.properties.empty()) {
    for (const auto& [key, value] : line.properties) properties[key] = value;
  }
  MessageData message;
  message.messageId = line.id;
  message.senderId = line.senderId;
  message.message = line.message;
  // The records count in seconds, the chat in milliseconds: 1700000000 becomes 1700000000000.
  message.createAt = line.sendTimeInUnix * 1000;
  message.property = MsgProperty::Read(properties);
  message.isMine = line.senderId == OwnId();
  message.isRemoved = line.isDeleted;
  return message;
}

// How many seconds the voice chat may take to connect. After that, the player's network probably blocks it.
constexpr float voicesTake = 15;
const Words noVoices{
    .fa = "شبکهٔ شما صدا را عبور نمی‌دهد. شبکهٔ دیگری را امتحان کنید",
    .en = "Your network lets no voices through. Try another one"};
const Words feeIsReturned{
    .fa = "شبکهٔ شما صدا را عبور نمی‌دهد. ورودی اتاق به شما برگشت",
    .en = "Your network lets no voices through. You have the room's fee back"};

int SumOf(const models::RoomPlayerDonationData& donations) {
  int sum = 0;
  for (const models::RoomPlayerDonation& gift : donations.roomPlayerDonations) sum += gift.amount;
  return sum;
}

}  // namespace

void ZoruZadaUI::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaUI, voice, cafeNameText, cafeBioText, nameWithoutBio, time, adminSetting, creator, admin,
                 speakersParent, listeners, speakerHint, microphoneHint, roomIdText, chat, microphone, microphoneText,
                 microphoneWave, voiceEffect, faces, donateIndicator, currentDonateAmount, currentDonateText, donations,
                 donateSteps, donateItems, adminPanel, roomOptionPanel, endPanel, timeSpent);
  VELORIA_OPERATIONS(ZoruZadaUI, EnableDisableLocalVoice, OnClickComment, OnClickWrite, OnClickRoomSetting,
                     OnClickDonate, SetDonationGoal, OnClickEnd);
}

void ZoruZadaUI::Awake() {
  OnlineUIHelper::instance->GetOnline().core.said.Add(*this, [this](const Remark& remark) {
    // Remarks from elsewhere arrive through the same channel, so the kind has to be checked.
    if (remark.kind == Remark::Kind::InZoruZada) ShowReaction(remark.playerId, remark.what);
  });
}

OnlineZoruZadaRoomManager& ZoruZadaUI::Room() { return OnlineUIHelper::instance->GetOnline().zoruZada; }

// --- The room ---

void ZoruZadaUI::Show(const ZoruZadaView& room, const OnlineGameModeInfo& map) {
  // A room that hasn't started leaves now_ untouched, so that Begin still runs when the talk
  // starts.
  if (room.setup.roomState < models::RoomState::Started) return;
  // Must be compared before now_ is replaced. Begin in turn reads the new now_, and so has to come
  // after that.
  const bool isNew = now_.roomId != room.now.roomId;
  now_ = room.now;
  map_ = map;
  if (isNew) Begin(room);
  // Begin has already run here if the player comes into a room that is over, so the end window
  // still finds a prepared screen.
  if (room.setup.roomState == models::RoomState::Ended) return ShowEnd(room);
  // Both labels get the name, but only one is shown: the first stands together with a bio, the
  // second alone.
  cafeNameText->text = nameWithoutBio->text = Present(ZoruZadaView::ShownName(room.setup.roomName));
  cafeBioText->text = room.state.bio;
  cafeNameText->GetObject().SetActive(!room.state.bio.empty());
  nameWithoutBio->GetObject().SetActive(room.state.bio.empty());
  adminSetting->SetActive(room.IsLocalLeader());
  time->Follow(room);
  // Without an address, no connection is tried now, and the next state is searched for it again.
  // The ending of the channel's name keeps it apart from the channel of a game table, which is
  // named by the room's id alone.
  if (const std::string* const address = room.now.records.TextOf("voice_addr")) {
    voice->Connect(now_.roomId + "_DARO_RIZE", ConfigDataUtil::GetVoiceAddress(*address));
  }
  // Switches the player's microphone off when they are no longer among the speakers.
  if (!room.IsSpeaker(room.now.localPlayerId)) voice->CloseMicrophone();
  ShowMembers(room);
  ShowDonations(room);
  ShowChat(room);
}

void ZoruZadaUI::Begin(const ZoruZadaView& room) {
  UIManager::instance->Sit(GetObject());
  PresentGame::gameMode = PresentGame::GameMode::Online;
  PresentGame::roomId = now_.roomId;
  InGameSetting::isTalk = true;
  roomIdText->text = now_.roomId.substr(0, 8);
  // The end and the time without voices belong to one room. Left over from the last one, they
  // would keep this talk's end from being counted, or report missing voices at once.
  isOver_ = false;
  voicelessFor_ = 0;
  adminPanel->GetObject().SetActive(false);
  roomOptionPanel->GetObject().SetActive(false);
  // The end window must be closed here, because ShowEnd does nothing while it is open.
  for (const Ref<Object>& part : {endPanel, faces, donateSteps, donateItems}) part->SetActive(false);
  time->Begin(room);
  ClansManager::instance->AnnounceZoruZada(now_.roomId, room.setup.roomName);
  // Leaves the public chat, because the player now writes in the chat of this room.
  ChatManager::instance->CloseAndDisconnect();
  chat->ClearPublicMessages();
  // Sends what the player writes to this room instead of the public chat, whose window is used
  // here.
  chat->input->publish = [](const std::string& text, const chat::Properties& properties) {
    Room().OnNewChat(text, properties);
  };
  // Tells the chat that it has no earlier messages, so that it stops waiting for them. The messages of this talk room
  // come with the room's records instead.
  chat->ReceiveHistory(GlobalChatType::Public, {});
}

void ZoruZadaUI::Leave() {
  if (!IsOpen()) return;
  voice->Disconnect();
  donations->Reset();
  chat->ClearPublicMessages();
  chat->input->Clear();
  // Has to be emptied together with the list on the screen. Otherwise a next room with the same
  // listeners would seem unchanged, and its list would stay empty.
  listening_.clear();
  listeners->SetEmpty();
  time->Leave();
  now_ = {};
  InGameSetting::isTalk = false;
  GetObject().SetActive(false);
}

// Sorts the members by role, then fills the two fixed places of the creator and the admin, the
// seats on the stage and the list of listeners.
void ZoruZadaUI::ShowMembers(const ZoruZadaView& room) {
  using Role = ZoruZadaView::Role;
  // These point into the room's own list, so they are good only during this call. The listeners
  // are therefore copied before they go to their list.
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
    // Puts the highest score first, and keeps the room's order among equals, so that people don't
    // swap places without a reason: scores of 5, 9 and 5 become 9, then the two fives as they
    // came.
    std::ranges::stable_sort(*members, std::greater(), [](const auto* player) { return GetPlayerScore(*player); });
  }
  // An empty place is only hidden and keeps the id of the member it showed last. Code that
  // searches the places by id has to check that they are shown.
  const auto seat = [&](ZoruZadaPlayer& place, const models::RoomOnlinePlayer* player) {
    place.GetObject().SetActive(player != nullptr);
    if (player) place.Show(*player, room);
  };
  seat(*creator, leader);
  seat(*admin, second);
  // The creator and the admin have places of their own, so a room for 8 speakers needs 6 seats
  // here. Seats are added but not removed; those without a speaker are hidden below. The count is
  // compared as a signed number, because the difference can fall below zero.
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
    // Describes what the list must react to: who listens, in which order, who is the admin and in
    // what state each player is. With a state of 2, the id "abc" gives "abc2", and "abc*2" for the
    // admin.
    ids.push_back(std::string(player->playerId) + (player->playerId == room.state.adminId ? "*" : "") +
                  std::to_string(static_cast<int>(player->playerState)));
  }
  // There is something to hint at only if a leader could bring a listener onto a free place now.
  speakerHint->SetActive(room.IsLocalLeader() && !listening.empty() && room.HasSpeakerPlace());
  microphoneHint->SetActive(room.IsSpeaker(room.now.localPlayerId) && !room.IsLocalLeader());
  // Loads the list only if one of these descriptions or their order has changed, because Show also
  // runs for changes that don't concern the listeners.
  if (std::exchange(listening_, ids) != ids) listeners->LoadData(std::move(people), Reload::InPlace);
}

void ZoruZadaUI::ShowChat(const ZoruZadaView& room) {
  // Closes the chat's text field for players who may not write now. Moderators who listen secretly can never write.
  chat->isClosed = (!room.state.canChat && !room.IsLocalLeader()) || RejoinRecord::isChatAdmin.Get();
  roomOptionPanel->chatSwitch->SetSilently(room.state.canChat);
  // Shows no messages until the room's list contains the player, because only then are the messages of the computer
  // players in the player's language. Moderators who listen secretly are never in that list, so they don't wait for it.
  if (!room.FindPlayer(room.now.localPlayerId) && !RejoinRecord::isChatAdmin.Get()) return;
  // Goes through the whole list with each state of the room, so lines that have been passed on
  // before come again.
  for (const models::zoruzada::RoomChatData& line : room.state.chatData) {
    // Skips chat messages without properties, because the properties name the message's author.
    if (line.IsValid() && !line.properties.empty()) chat->ReceiveMsg(GlobalChatType::Public, Line(line));
    // Also reaches a line that was shown earlier and has been deleted since, and takes it out of
    // the chat.
    if (line.isDeleted) chat->OnMessageRemoved(GlobalChatType::Public, line.id);
  }
}

void ZoruZadaUI::Update() {
  if (IsOpen()) ShowVoices();
}

void ZoruZadaUI::ShowVoices() {
  const ZoruZadaView room(now_);
  const auto speaks = [&](const models::Text& id) { return voice->LookOf(id) == VoiceLook::Speaking; };
  const bool isAnybodyHeard = std::ranges::any_of(room.state.speakerPlayerIds, speaks);
  // Acts only when the talk starts or falls silent. Otherwise the effect would begin again in
  // every frame.
  if (isAnybodyHeard != voiceEffect->IsPlaying()) isAnybodyHeard ? voiceEffect->Play() : voiceEffect->Stop();
  const std::string& own = now_.localPlayerId;
  const VoiceLook look = room.IsSpeaker(own) ? voice->LookOf(own) : VoiceLook::None;
  microphone->interactable = room.IsSpeaker(own);
  microphoneWave->SetActive(look == VoiceLook::Speaking);
  // This call also counts the time without voices, so it must run exactly once per frame.
  if (!CheckVoices(room)) {
    // Has to come after the rule for speakers above. It lets listeners tap the button too, and the
    // tap then tells them why they hear nothing.
    microphone->interactable = true;
    return microphoneText->Set({.fa = "صدا نیست", .en = "No voice"});
  }
  // The order of these checks matters: a listener has no look of their own either, and would
  // otherwise read the plain label instead of learning that admins choose the speakers.
  if (!microphone->interactable) return microphoneText->Set({.fa = "به انتخاب ادمین", .en = "Admins decide"});
  if (look == VoiceLook::None) return microphoneText->Set({.fa = "میکروفون", .en = "Microphone"});
  look == VoiceLook::Muted ? microphoneText->Set({.fa = "خاموش", .en = "Off"})
                           : microphoneText->Set({.fa = "روشن", .en = "On"});
}

// Tells whether the voice chat works or may still be connecting. Once the time for that has run
// out, it also informs the player and tries to return the fee.
bool ZoruZadaUI::CheckVoices(const ZoruZadaView& room) {
  const Online& online = OnlineUIHelper::instance->GetOnline();
  // Counts only time in which voices could be expected: not after the end, not for a player banned
  // from voice chat, and not while the game itself is offline.
  const bool isMissing = !isOver_ && !voice->IsIn() && !VoiceManager::IsVoiceBan() && online.core.service.IsConnected();
  // Adds up the frames without voices and falls back to 0 as soon as there is nothing to wait for.
  // The value of the last frame is needed below.
  const float before = std::exchange(voicelessFor_, isMissing ? voicelessFor_ + Time::DeltaTime() : 0);
  if (voicelessFor_ < voicesTake) return true;
  // True in the one frame that crosses the limit, for example from 14.99 to 15.01. The message and
  // the return of the fee thus come once for each stretch without voices, not in every frame.
  if (before < voicesTake) {
    // A player who hears no voices gets the room's fee back if the talk has lasted for less than this many seconds.
    constexpr int soon = 60;
    // The whole length minus what remains is the time that has passed: of 3600 seconds with 3550
    // left, 50 are gone, which is still soon enough; with 3500 left it is too late.
    const bool isNew = room.state.endAtInUnix - room.state.createdInUnix - room.remaining < soon;
    // The fee is asked for only if the talk is new, and the player reads that it came back only if
    // the return succeeded.
    const bool isReturned = isNew && EntryFee::Return(map_, now_.roomId);
    OnlineUIHelper::instance->ShowPopup(isReturned ? feeIsReturned : noVoices);
  }
  return false;
}

// --- The end ---

void ZoruZadaUI::ShowEnd(const ZoruZadaView& room) {
  // An ended room can reach Show several times. While the window is open, there is nothing more to
  // do.
  if (endPanel->IsActive()) return;
  voice->Disconnect();
  // Closes any window over the talk room. Otherwise the player might not see that the talk is over, and could still pay
  // for something in it.
  UIManager::instance->OpenPanel(GetObject());
  // The open window alone isn't enough to count the talk once: the player can close it, and a
  // further state of the ended room would open it again.
  if (!std::exchange(isOver_, true)) {
    GameAnalyticsUtil::NewProgressionEvent(ProgressionStatus::Complete, "WinGame", "Online");
    // For challenges, a finished talk counts like a won game. For the creator of the room it also counts as a win for
    // achievements.
    const bool isOwn = room.state.creatorId == now_.localPlayerId;
    isOwn ? AchievementManager::CheckMapAchievement(map_.id, AchievementManager::Mode::Online, false)
          : Deeds::Count(map_.id);
  }
  // Shows the length of the whole talk, from the creation of the room to its end, and not how long
  // this player was there.
  timeSpent->text = GetTimeInString(static_cast<int>(room.state.endAtInUnix - room.state.createdInUnix));
  UIManager::instance->OpenPopup(endPanel);
  ProfileUpload::SaveOnline();
}

void ZoruZadaUI::OnClickEnd() {
  UIManager::instance->ClosePopup(endPanel);
  Room().KickPlayerOut({.goesToMainMenu = true});
}

void ZoruZadaUI::OnBack() { UIManager::instance->OpenPopup(UIManager::instance->inGameSetting); }

// Uses up a step back to close an open tray. With none open it returns false, and the step is left
// to the caller.
bool ZoruZadaUI::StepBack() {
  const auto trays = {faces, donateSteps, donateItems};
  if (std::ranges::none_of(trays, [](const Ref<Object>& tray) { return tray->IsActive(); })) return false;
  // An empty Ref equals none of the trays, so this closes all three.
  ToggleTray({});
  return true;
}

// --- Voices and reactions ---

void ZoruZadaUI::EnableDisableLocalVoice() {
  // Without a connection there is no microphone to switch, so the tap explains the trouble
  // instead.
  if (voicelessFor_ >= voicesTake) return OnlineUIHelper::instance->ShowPopup(noVoices);
  if (voice->ToggleMicrophone()) TutorialHint::MarkDone("Tutorial_Microphone");
}

void ZoruZadaUI::ToggleTray(const Ref<Object>& tray) {
  for (const Ref<Object>& other : {faces, donateSteps, donateItems}) {
    // At most one tray is open afterwards. A tap on the open one closes it, and a tap on another
    // opens that and closes the first.
    other->SetActive(other == tray && !other->IsActive());
  }
  if (tray && tray->IsActive()) PlaySound(AudioManager::instance->buttonClickDown);
}

void ZoruZadaUI::OnClickComment() { ToggleTray(faces); }
void ZoruZadaUI::OnClickWrite() {
  ToggleTray({});  // closes the talk room's row of smileys, because it covers the text field for messages
  // Tells the player what keeps them from writing, and doesn't open the text field then.
  if (const auto obstacle = ChatObstacle::Find(*chat, false)) return Tell(obstacle->words);
  chat->input->GetObject().AllBelow<InputField>().front()->Focus();
}

void ZoruZadaUI::ShowReaction(const std::string& senderId, int face) {
  // A reaction may arrive after the player has left, or from somebody whom the room's list doesn't
  // contain. Neither has a place to show it.
  if (!IsOpen() || !ZoruZadaView(now_).FindPlayer(senderId)) return;
  VisitorReactions& reactions = GetObject().Get<VisitorReactions>();
  // Lets the hearts of other people fly over the screen. The player's own heart has already done so when they tapped
  // it.
  const bool flies = face == Remark::heart && senderId != OwnId();
  // Either way the picture is also shown at the sender's place below. Without one, there is
  // nothing to show.
  const std::optional<Picture> picture = flies ? reactions.Fly(face) : reactions.PictureOf(face);
  if (!picture) return;
  for (ZoruZadaPlayer* const place : GetObject().AllBelow<ZoruZadaPlayer>()) {
    // Hidden seats still carry the id of an earlier speaker, so without the first check the
    // reaction could go to a seat that nobody sees.
    if (place->IsShown() && place->Id() == senderId) place->GetObject().Get<BasePlayer>().ShowReaction(*picture);
  }
}

// --- Windows ---

void ZoruZadaUI::OnClickAvatar(const std::string& playerId) {
  const ZoruZadaView room(now_);
  const models::RoomOnlinePlayer* const player = room.FindPlayer(playerId);
  // The member may have left since their place was drawn. The player's own face opens no window,
  // because its actions are meant for others.
  if (!player || playerId == now_.localPlayerId) return;
  const bool isListener = room.RoleOf(playerId) == ZoruZadaView::Role::Listener;
  // The hint has done its work once a leader taps a listener while it is shown, whatever they
  // choose in the window.
  if (speakerHint->IsActive() && isListener) TutorialHint::MarkDone("Tutorial_Speaker");
  adminPanel->Open(*player, room);
}

void ZoruZadaUI::OnClickRoomSetting() { roomOptionPanel->Open(ZoruZadaView(now_), map_); }

// --- Support ---

void ZoruZadaUI::ShowDonations(const ZoruZadaView& room) {
  // The goal must be above zero here, because the bar's length is divided by it.
  donateIndicator->SetActive(room.state.canDonate && room.state.donationGoal > 0);
  if (!donateIndicator->IsActive()) return;
  const int sum = SumOf(room.donations);
  // Gifts may exceed the goal: 300 of 200 fill the bar to 1 and no further, while the text shows
  // "300 / 200".
  currentDonateAmount->Set(std::min(1.0f, static_cast<float>(sum) / static_cast<float>(room.state.donationGoal)));
  currentDonateText->text = std::to_string(sum) + " / " + std::to_string(room.state.donationGoal);
  donations->ReceiveDonate(room.donations, room.state.creatorId == now_.localPlayerId);
}

void ZoruZadaUI::OnClickDonate() {
  const ZoruZadaView room(now_);
  const bool isReceiver = room.state.creatorId == now_.localPlayerId;
  // The creator, who receives the gifts, gets the choice of goals instead of the gifts. So does
  // another leader as long as donations are off; once they are on, that leader gives like any
  // member.
  if (isReceiver || (room.IsLocalLeader() && !room.state.canDonate)) {
    const auto& steps = room.setup.donationSteps;
    const std::vector<Object*> goals = donateSteps->Get("goals").Children();
    // Shows as many goals as the room offers steps, and hides the buttons left over. If there are
    // more steps than buttons, the last ones don't appear.
    for (std::size_t i = 0; i < goals.size(); ++i) {
      goals[i]->SetActive(i < steps.size());
      if (i < steps.size()) goals[i]->Get("amount").Get<Text>().text = std::to_string(steps.at(i));
    }
    return ToggleTray(donateSteps);
  }
  // Members can give tickets only when the room's list contains them, because nobody would learn of an earlier gift.
  if (!room.FindPlayer(now_.localPlayerId)) return;
  if (!room.state.canDonate) {
    return OnlineUIHelper::instance->ShowPopup(
        {.fa = "هنوز هدفی برای حمایت تعیین نشده است", .en = "There is no goal to support yet"});
  }
  // Closing the tray needs no preparation. To open it, the donations have to agree first; if Open
  // returns false, the tray stays shut.
  if (donateItems->IsActive() || donations->Open()) ToggleTray(donateItems);
}

void ZoruZadaUI::SetDonationGoal(int step) {
  donateSteps->SetActive(false);
  const auto& steps = ZoruZadaView(now_).setup.donationSteps;
  // The number is the button's place in the row, counted from 0 as in OnClickDonate, and not an
  // amount. A place outside the room's steps throws instead of setting a wrong goal.
  Room().OnSetupDonation(steps.at(static_cast<std::size_t>(step)));
}

}  // namespace veloria
