/*
 * Puts the player into the voice channel of their table and keeps a voice sign at the seats.
 * Follow takes in the changes of the room: it joins the channel or, once the game is over,
 * remembers the company in talk_ and leaves. Update then draws the signs from the channel's state,
 * and opens the microphone when the channel named by roomToTalk has been joined. Taps on a sign
 * come back through Press and Report.
 */
#include "rooms/voice/GameVoice.h"

#include <algorithm>

#include "base/AtStart.h"
#include "engine/scene/SceneFiles.h"
#include "games/online/core/ConfigDataUtil.h"
#include "player/OwnId.h"
#include "player/economy/VipManager.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/TableSeats.h"
#include "ui/popups/SecurePageOffer.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(GameVoice)

namespace {

VELORIA_AT_START { ChannelVoice::tellOfMicrophone = TellOfMicrophone; }

// How long friends may take from the end of a game to the beginning of their next one, and still be heard there.
constexpr std::chrono::minutes companyPauses{3};

std::set<std::string> PeopleAt(const RoomView& room) {
  std::set<std::string> people;
  for (const models::RoomOnlinePlayer& seated : room.meta.orderedRoomOnlinePlayers) {
    const bool isPerson = seated.playerType == models::OnlinePlayerType::Player && !IsResident(seated);
    if (isPerson) people.insert(seated.playerId);
  }
  return people;
}

}  // namespace

bool GameVoice::MayTalk() const { return isWithFriends_ || VipManager::VIP() || VipManager::VIPm(); }

void GameVoice::Follow(const RoomView& room, const OnlineGameModeInfo& map) {
  isWithFriends_ = room.IsWithFriends();
  // Ends the voice chat when the game is over. The result covers the seats then, so players couldn't see that the
  // others still hear them.
  if (room.meta.roomState == models::RoomState::Ended) {
    // Has to run before Leave, because it asks whether the player is still in the channel with an
    // open microphone.
    if (IsIn() && !Service().IsMuted()) talk_ = {PeopleAt(room), Clock::now() + companyPauses};
    return Leave();
  }
  const std::string* const address = room.now.records.TextOf("voice_addr");
  if (!room.HasVoices(map) || !room.IsMember() || !address) return;
  place_ = "InGameVoice Map : " + map.id + " _ RoomID : " + room.now.roomId;
  Connect(room.now.roomId, ConfigDataUtil::GetVoiceAddress(*address));
  // Takes the memory out of talk_, so that it counts for one table. Later changes of this room
  // find no company, and can't open a microphone that the player has closed since.
  const Talk last = std::exchange(talk_, {});
  const std::set<std::string> people = PeopleAt(room);
  // Everybody here must have been there before, but some may be missing: after A, B and C, a table
  // of A and B passes, while A and D, or A alone, doesn't.
  const bool isSameCompany =
      Clock::now() < last.until && people.size() > 1 && std::ranges::includes(last.people, people);
  if (isSameCompany && MayTalk()) roomToTalk = room.now.roomId;
}

void GameVoice::Leave() {
  Disconnect();
  for (const Ref<PlayerVoiceUI>& mark : marks_) {
    if (mark) mark->GetObject().Destroy();
  }
  marks_.clear();
}

void GameVoice::Update() {
  ChannelVoice::Update();
  if (!IsMine()) return;
  if (!roomToTalk.empty() && IsIn() && Service().IsAvailable()) {
    // Clears the wish even if another channel was joined, so that it is tried once.
    const bool isThere = std::exchange(roomToTalk, "") == Service().ChannelName();
    if (isThere) ToggleMicrophone();
  }
  for (BasePlayer* const player : TableSeats::All()) {
    auto* mark = player->GetObject().FindBelow<PlayerVoiceUI>();
    if (!mark) {
      mark = &Instantiate("rooms/seat-voice", &player->GetObject()).Get<PlayerVoiceUI>();
      mark->voice = this;
      marks_.push_back(mark);
    }
    mark->Show(player->playerId, LookOf(player->playerId), HasSpoken(player->playerId));
  }
}

void GameVoice::Press(const std::string& playerId) {
  if (playerId != OwnId()) return static_cast<void>(VoiceManager::ToggleMember(playerId));
  OnlineUIHelper& ui = *OnlineUIHelper::instance;
  // Asks for the right to talk only when the microphone would open. Closing it is possible for
  // everybody.
  const bool opens = LookOf(playerId) == VoiceLook::Muted;
  if (opens && !MayTalk()) return ui.ShowPopup(voiceNeedsVip);
  ToggleMicrophone();
}

void GameVoice::Report(const std::string& playerId) {
  OnlineUIHelper::instance->GetOnline().seats.ReportUserVoice(playerId, place_);
}

}  // namespace veloria
