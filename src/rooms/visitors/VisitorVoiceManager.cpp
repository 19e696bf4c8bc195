/*
 * Runs the voice chat of a table's spectators, its list of people, and the small window for one of
 * them. Follow takes each new state of the room, joins the channel and reloads the list; Dispose
 * undoes this when the player leaves. The rows ask the manager how each voice looks whenever they
 * update, so a mute shows without reloading the list. A tap on an avatar hands that person's id to
 * the window, which keeps it for the profile or the report.
 */
#include "rooms/visitors/VisitorVoiceManager.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/ui/Button.h"
#include "games/online/core/ConfigDataUtil.h"
#include "player/OwnId.h"
#include "player/economy/VipManager.h"
#include "rooms/OnlineUIHelper.h"
#include "ui/doors/ProfileDoor.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(VisitorVoiceMemberUIHelper)
VELORIA_COMPONENT(VisitorVoiceList)
VELORIA_COMPONENT(VisitorVoiceManager)
VELORIA_COMPONENT(VisitorVoiceProfileOptionHelper)

namespace {

const Words noVoice{.fa = "در این میز این قابلیت در دسترس نیست", .en = "This feature is not available at this table"};

}  // namespace

// --- The channel ---

void VisitorVoiceManager::Describe(Type& type) {
  VELORIA_FIELDS(VisitorVoiceManager, voiceMemberController, microphone, options);
  VELORIA_OPERATIONS(VisitorVoiceManager, EnableDisableLocalVoice);
}

void VisitorVoiceManager::Follow(const RoomView& room) {
  hasVoice_ = room.meta.haveVisitorVoice;
  const std::string* const address = room.now.records.TextOf("voice_addr");
  const bool isListed = room.FindPlayer(room.now.localPlayerId) != nullptr;
  // The flag for Open is already stored above, so Open can give its reason even if nothing is
  // joined here.
  if (!hasVoice_ || !room.IsVisitor() || !isListed || !address) return;
  Connect(room.now.roomId + "_VISITOR", ConfigDataUtil::GetVoiceAddress(*address));
  std::vector<models::RoomOnlinePlayer> people;
  std::vector<std::string> ids;
  for (const models::RoomOnlinePlayer* const visitor : room.Visitors()) {
    people.push_back(*visitor);
    ids.push_back(visitor->playerId);
  }
  // Stores the new ids and compares the old ones with them in one step. The list is loaded again
  // only if somebody came, went or changed places, not at every change of the room.
  if (std::exchange(members_, ids) != ids) voiceMemberController->LoadData(std::move(people), Reload::InPlace);
}

void VisitorVoiceManager::Dispose() {
  Disconnect();
  // Without this, returning to a table with the same spectators would look like no change to
  // Follow, and the emptied list would stay empty.
  members_.clear();
  voiceMemberController->SetEmpty();
  options->Close();
}

bool VisitorVoiceManager::Open() const {
  const auto refuse = [](const Words& why) {
    OnlineUIHelper::instance->ShowPopup(why);
    return false;
  };
  if (VoiceManager::IsVoiceBan()) return refuse(voiceIsClosed);
  if (!hasVoice_) return refuse(noVoice);
  const VoiceLook own = LookOf(OwnId());
  // Spectators need VIP to speak. If it ends while their microphone is on, they can still use the microphone until they
  // switch it off.
  const bool isHeard = own == VoiceLook::Open || own == VoiceLook::Speaking;
  // The refusal comes last because it shows a message: it runs only if all tests before it fail,
  // and its false is then the result.
  return isHeard || VipManager::VIP() || VipManager::VIPm() || refuse(voiceNeedsVip);
}

void VisitorVoiceManager::EnableDisableLocalVoice() { ToggleMicrophone(); }

void VisitorVoiceManager::Update() {
  ChannelVoice::Update();
  microphone->Show(LookOf(OwnId()), true);
}

// --- A row ---

void VisitorVoiceMemberUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(VisitorVoiceMemberUIHelper, mark);
  VELORIA_OPERATIONS(VisitorVoiceMemberUIHelper, MuteOtherPlayer, OnClickAvatar);
}

void VisitorVoiceMemberUIHelper::SetData(const models::RoomOnlinePlayer& person) {
  id_ = person.playerId;
  GetObject().Get<BasePlayer>().PlayerSetup(person, {});
  // Set in both directions, because a row that showed the player themselves may later show
  // somebody else.
  for (Button* const key : GetObject().AllBelow<Button>()) key->SetEnabled(id_ != OwnId());
  Update();
}

void VisitorVoiceMemberUIHelper::Update() { mark->Show(VisitorVoiceManager::instance->LookOf(id_), id_ == OwnId()); }

void VisitorVoiceMemberUIHelper::MuteOtherPlayer() {
  if (id_ != OwnId()) VoiceManager::ToggleMember(id_);
}

void VisitorVoiceMemberUIHelper::OnClickAvatar() {
  if (id_ != OwnId()) VisitorVoiceManager::instance->options->SetPanel(GetObject(), id_);
}

// --- What can be done about a spectator ---

void VisitorVoiceProfileOptionHelper::Describe(Type& type) {
  VELORIA_OPERATIONS(VisitorVoiceProfileOptionHelper, Close, ShowProfile, Report);
}

void VisitorVoiceProfileOptionHelper::SetPanel(const Object& face, const std::string& playerId) {
  playerId_ = playerId;
  Object& window = GetObject().Get("window");
  Vec3 place = window.Position();
  // Only x follows the avatar; the window keeps its own height and depth.
  place.x = face.Position().x;
  window.SetPosition(place);
  GetObject().SetActive(true);
}

void VisitorVoiceProfileOptionHelper::ShowProfile() {
  // Closing only hides the window, so the id is still there for the next line.
  Close();
  ProfileDoor::instance->Open(playerId_, false);
}

void VisitorVoiceProfileOptionHelper::Report() {
  Close();
  OnlineUIHelper::instance->GetOnline().seats.ReportUserVoice(playerId_, "Visitor");
}

}  // namespace veloria
