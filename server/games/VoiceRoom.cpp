/*
 * Holds the rules of a talk room, from its settings through its running time to its end. Handlers
 * change the records setup_, state_, members_ and donations_ and then call Push, which turns them
 * into properties at that moment, so a change must come before its push. The first profile that
 * reaches Introduce makes its player the creator and calls Begin; until then OnRpc drops all other
 * calls. Written lines from guests (Write) and residents (Say) meet in AddLine, which gives them
 * ids and trims the chat. OnTick ends the room, offers more time, replaces absent leaders and lets
 * residents speak.
 */
#include "server/games/VoiceRoom.h"

#include <ctime>

#include "base/FindBy.h"
#include "base/Random.h"
#include "server/core/MessageProperties.h"
#include "server/games/Players.h"
#include "server/games/Silence.h"

namespace veloria::server {

using models::OnlinePlayerState;
using models::RoomOnlinePlayer;
using models::RoomState;
using models::zoruzada::RoomChatData;

namespace {

// Limits the life time that is asked for when the room is created. Minutes bought later in BuyTime
// come on top of it.
constexpr int longestLifeInMinutes = 24 * 60;
// How many seconds a speaker may be away from a talk room before they lose their place.
constexpr int longestAbsence = 60;
constexpr int mostSpeakers = 20;  // how many people may speak in a talk room; every client shows a seat for each
// Signed, because AddLine compares it with the distance between two iterators.
constexpr std::ptrdiff_t mostLines = 100;
// The longest line that somebody can write in a talk room, in bytes. The game allows 1,000 letters of up to three bytes
// each, and the line may quote another one.
constexpr std::size_t longestLine = 7000;
// How many bytes all written lines of a talk room may have together, since each new line sends all of them to
// everybody.
constexpr std::size_t longestLines = 200'000;
constexpr std::size_t longestBio = 2000;
constexpr std::chrono::minutes offerComes{2};
// Shorter than longestAbsence, so somebody else can lead the room while an absent creator's place
// is still being kept.
constexpr std::chrono::seconds leadersAreAwaited{20};

const Words sentOut = {.fa = "شما را از این اتاق بیرون کردند", .en = "You were removed from this room"};
const Words leadsNow = {
    .fa = "سازندهٔ اتاق رفته است. حالا شما آن را اداره می‌کنید",
    .en = "The room's creator is away. You lead it now"};
const Words silenced = {
    .fa =
        "گفتگوی شما بسته است، پس نمی‌توانید توضیحی برای اتاق بنویسید",
    .en = "Your chat is closed, so you can't describe the room"};
const Words roomIsRenamed = {.fa = "گفتگوی شما بسته است، پس این اتاق با نام خودتان و بدون توضیح ساخته شد",
                             .en = "Your chat is closed, so this room was made with your own name and no description"};
const Words offer = {.fa = "اتاق به‌زودی بسته می‌شود. زمان بیشتری می‌خرید؟",
                     .en = "The room closes soon. Buy more time?"};

net::TextMap PropertiesOf(const RoomChatData& line) {
  // A line without properties gives an empty value instead of an empty map, a difference that
  // Write tests before it stores the properties.
  if (line.properties.empty()) return {};
  return std::map<std::string, std::string>(line.properties.begin(), line.properties.end());
}

// Returns the name, avatar and badges of a resident, which are stored with each line that they write in a talk room.
models::Dictionary<std::string, models::Text> SignatureOf(const RoomOnlinePlayer& player) {
  // Borders of -2 and below are turned into numbers from 0 upwards: -2 gives 0 and -5 gives 3. Any
  // border above -2 gives -1.
  return std::map<std::string, models::Text, std::less<>>{
      {"NickName", player.name},
      {"avatar", std::to_string(player.avatar)},
      {"xp_level", std::to_string(player.level)},
      {"legendary_boarder", std::to_string(player.border <= -2 ? -player.border - 2 : -1)},
      {"verification_type", std::to_string(static_cast<int>(player.verificationType))}};
}

}  // namespace

void VoiceRoom::OnCreated() {
  setup_.roomState = RoomState::Waiting;
  // A wish of 0 minutes becomes 1, and one of 5,000 becomes 1,440. Begin relies on this, since it
  // computes the end of the room from this value without checking it again.
  setup_.lifeTimeInMinutes = std::clamp(setup_.lifeTimeInMinutes, 1, longestLifeInMinutes);
  setup_.speakersCount = std::clamp(setup_.speakersCount, 2, mostSpeakers);
  if (!setup_.roomName.empty()) setup_.roomName = services_.censored(setup_.roomName);
  if (!setup_.roomBio.empty()) setup_.roomBio = services_.censored(setup_.roomBio);
  // The description stands in both records. Code that replaces the text of the whole room, such as
  // ReplaceTextsOf and Label, has to write both, while a leader's later change in SetUp touches
  // just the one in state_.
  state_.bio = setup_.roomBio;
  // Limits how long a speaker may be away and keep their place, since other people may want it.
  net::RoomDataRequestPacket absence;
  absence.action = net::RoomActions::SetPlayersTtl;
  absence.playersTtl = longestAbsence;
  room_.ChangeSetting(room_.Id(), absence);
  // The time left is a plain 0 here, since endsAt_ gets its value in Begin, when the first player
  // has sent a profile.
  room_.SetProperties(room_.Id(), {models::Property(setup_),
                                   models::Property(state_),
                                   models::Property(members_),
                                   models::Property(donations_),
                                   {"room_remaining_time_data", "0"}});
  room_.CloseProperties();
}

// Refuses a player by throwing; the result only tells whether they may enter without the password.
// The order of the checks matters: a moderator passes even a ban as long as the room isn't over,
// and a banned player gets the same refusal whether the room is over or not.
bool VoiceRoom::CheckEntry(const std::string& player) {
  if (setup_.roomState != RoomState::Ended && services_.isModerator(player)) return true;
  const auto& banned = state_.bannedPlayerIds;
  if (std::ranges::find(banned, player) != banned.end()) {
    throw RoomRefusal(RoomRefusal::RoomIsNotOpen, "You may not come back");
  }
  if (setup_.roomState == RoomState::Ended) throw RoomRefusal(RoomRefusal::RoomIdNotExist, "The room is over");
  // The creator of a talk room may enter without its password, which they may never have seen: a clan's talk room gets
  // a password automatically.
  return player == state_.creatorId;
}

// Called when a player invites a friend to the talk room. If a leader of the room does so, the friend may speak as soon
// as they come, and a ban on them is lifted.
void VoiceRoom::OnInvited(const std::string& host, const std::string& friendId, bool isOpen) {
  // The ban list and called_ belong to the leaders, so an invitation from an ordinary member
  // changes neither.
  if (!isOpen || friendId.empty() || !IsLeader(host)) return;
  called_.insert(friendId);
  // Only a lifted ban is pushed. The invitation itself is in no record; it waits in called_ until
  // Introduce looks for it.
  if (std::erase(state_.bannedPlayerIds, friendId) > 0) Push({}, state_);
}

void VoiceRoom::OnJoined(const std::string& player) {
  // The player has a seat now but is no member before their profile arrives. Introduce then calls
  // Forget for them.
  if (!services_.isModerator(player)) removals_.WatchSilence(player);
  room_.TellVoices();
  // No creator is recorded before the first profile, so the maker is recognised as the only player
  // seated in a room that has no creator yet.
  const bool isMaker = state_.creatorId.empty() && room_.Seated().size() == 1;
  if (isMaker && IsSilenced(services_, player)) ReplaceTextsOf(player);
}

void VoiceRoom::ReplaceTextsOf(const std::string& maker) {
  // Kept for the comparison below: if the room already had this name and no description, nothing
  // changes and the player gets no notice.
  const models::zoruzada::RoomStaticData wished = setup_;
  setup_.roomName = NameFor(services_, maker);
  setup_.roomBio = state_.bio = std::string();
  if (setup_ == wished) return;
  Push({}, setup_, state_);
  Notify(room_, maker, roomIsRenamed);
}

// An inactive player stays in the member list and keeps a speaker's place. Just their state
// changes, which ReplaceAbsentAdmin reads to see who is here.
void VoiceRoom::OnInactive(const std::string& player) { SetState(player, OnlinePlayerState::Left); }
void VoiceRoom::OnReturned(const std::string& player) {
  SetState(player, OnlinePlayerState::Synced);
  // When the creator of a talk room comes back, they are offered more time for the room once again, since their game
  // may have been restarted and have forgotten the first offer.
  if (player == state_.creatorId) isTimeOffered_ = false;
}

void VoiceRoom::SetState(const std::string& player, OnlinePlayerState state) {
  RoomOnlinePlayer* const member = Find(members_.onlinePlayers, player);
  // Stops a repeated report of the same state from sending the whole member list to everybody
  // again.
  if (!member || member->playerState == state) return;
  member->playerState = state;
  Push({}, members_);
}

void VoiceRoom::OnLeft(const std::string& player) {
  // Comes before the membership check, since somebody may leave without ever having sent a
  // profile.
  removals_.Forget(player);
  if (!IsMember(player)) return;
  std::erase_if(members_.onlinePlayers, [&](const RoomOnlinePlayer& member) { return member.playerId == player; });
  std::erase(state_.speakerPlayerIds, player);
  // An admin who leaves loses the post, but creatorId stays, so that CheckEntry and Introduce
  // still recognise the creator when they come back.
  if (state_.adminId == player) state_.adminId = std::string();
  Push({.after = apart}, members_, state_);
}

void VoiceRoom::OnRpc(const std::string& player, const std::string& function, const net::Value::List& arguments) {
  const RoomCall call{function, arguments};
  // Must stand before the membership check, because this call is what makes a player a member.
  if (function == "OnPlayerJoinData") return Introduce(player, ReadProfile(call));
  // From here on the caller is in members_ and the room is running. Donate relies on this when it
  // looks up the giver.
  if (!IsMember(player) || setup_.roomState != RoomState::Started) return;
  if (function == "OnChooseAdmin") return ChooseAdmin(player, call.Text(1));
  if (function == "OnResetAdmin") return ChooseAdmin(player, "");
  if (function == "OnChooseSpeaker") return ChooseSpeaker(player, call.Text(1), call.Flag(2));
  if (function == "OnKickPlayer") return SendOut(player, call.Text(1), false);
  if (function == "OnBanPlayer") return SendOut(player, call.Text(1), true);
  if (function == "OnNewChat") return Write(player, call.Read<RoomChatData>(0));
  if (function == "OnDeleteChat") return Delete(player, call.Text(1));
  if (function == "OnDonate") return Donate(player, call.Number(1));
  if (function == "OnBuyExtraTime") return BuyTime(player, call.Number(1));
  // SetUp doesn't check rights itself, unlike the handlers above that are meant for leaders, so
  // the check has to stand here.
  if (IsLeader(player)) SetUp(player, call);
}

void VoiceRoom::Introduce(const std::string& player, RoomOnlinePlayer profile) {
  removals_.Forget(player);
  // A second profile from the same member is ignored, which keeps both the member list and the
  // speaker list free of duplicates.
  if (IsMember(player)) return;
  services_.attest(player, profile);
  const bool isFirst = state_.creatorId.empty();
  const auto& others = members_.onlinePlayers;
  // These fields are set after the profile has been read, so that the room's own values replace
  // whatever the client sent in them.
  profile.playerId = player;
  profile.playerType = models::OnlinePlayerType::Player;
  profile.playerState = OnlinePlayerState::Synced;
  // Counts the members before this one is added: with 4 others the newcomer gets 5. The number is
  // stored in one byte, so it stops at 255 instead of starting again at 0.
  profile.firstJoinOrder = static_cast<std::uint8_t>(isFirst ? 1 : std::min<std::size_t>(others.size() + 1, 255));
  members_.onlinePlayers.push_back(std::move(profile));
  const bool isCreatorBack = player == state_.creatorId;
  if (isCreatorBack) isTimeOffered_ = false;
  // Has to follow push_back, because SpeakTo counts the guest among the members. It doesn't push
  // its changes; the push below does.
  if (residentChat_) SpeakTo(player);
  // New guests may speak at once in a talk room of residents, or if a leader has invited them.
  const bool maySpeak = residents_ > 0 || called_.contains(player);
  // A returning creator gets a place even when all are taken, while others need a free one.
  if (isCreatorBack || (maySpeak && state_.HasSpeakerPlace(setup_))) state_.speakerPlayerIds.push_back(player);
  // In a room of residents setup_ goes along too, since SpeakTo may have put the room's name into
  // another language.
  residentChat_ ? Push({.after = apart}, setup_, members_, state_) : Push({.after = apart}, members_, state_);
  if (isFirst) Begin(player);
}

// Fills a new room with residents and a short earlier conversation. The first person becomes the
// creator through Introduce and Begin, and the second becomes the admin. It expects a room without
// members or lines, since Say and the loop over the former lines count from the start of both
// lists.
void VoiceRoom::SeatResidents(std::vector<RoomOnlinePlayer> people,
                              const std::shared_ptr<const talk::Phrases>& phrases) {
  constexpr std::size_t saidBefore = 6;
  // How many seconds pass between two chat lines that residents write in a talk room.
  constexpr std::int64_t betweenLines = 70;
  for (std::size_t i = 0; i < people.size(); ++i) {
    const std::string id = people[i].playerId;
    Introduce(id, people[i]);
    if (i == 1) ChooseAdmin(state_.creatorId, id);
  }
  // Set after the loop on purpose: while it is 0, Introduce gives no free speaker's places, so the
  // residents after the second come in as listeners.
  residents_ = static_cast<int>(people.size());
  // Falls back on the room's usual text if the room has no English property, so both languages
  // have something to show.
  const auto inEnglish = [this](const char* property, const std::string& usual) {
    const auto words = room_.GetProperties().find(property);
    return words == room_.GetProperties().end() ? usual : words->second;
  };
  name_ = {.fa = setup_.roomName, .en = inEnglish("name_en", setup_.roomName)};
  bio_ = {.fa = state_.bio, .en = inEnglish("bio_en", state_.bio)};
  // Created after the residents have been introduced, so that Introduce doesn't take one of them
  // for a guest and call SpeakTo.
  residentChat_.emplace(phrases, std::time(nullptr));
  const std::vector<talk::ResidentChat::Remark> said = residentChat_->Former(saidBefore);
  for (const talk::ResidentChat::Remark& remark : said) Say(remark);
  // Say stamps each line with the present time, so the lines are moved back afterwards. With 6
  // lines the first moves back 420 seconds and the last 70.
  for (std::size_t i = 0; i < said.size(); ++i) {
    state_.chatData[i].sendTimeInUnix -= betweenLines * static_cast<std::int64_t>(said.size() - i);
  }
}

void VoiceRoom::Say(const talk::ResidentChat::Remark& remark) {
  // Residents are seated first, so they stand at the front of the list. With 5 residents, a remark
  // by number 7 goes to index 2. residents_ must not be 0 here.
  const RoomOnlinePlayer& speaker = members_.onlinePlayers[remark.by % static_cast<std::size_t>(residents_)];
  RoomChatData line{.senderId = speaker.playerId,
                    .message = speaksEnglish_ ? remark.words.en : remark.words.fa,
                    .properties = SignatureOf(speaker),
                    .sendTimeInUnix = std::time(nullptr)};
  // The line that is answered may have been trimmed by AddLine in the meantime; the remark is then
  // written without a quote.
  if (const RoomChatData* const answered = FindBy(state_.chatData, &RoomChatData::id, remark.answered)) {
    net::TextMap quote{{{"reply", "True"}, {"r_messageId", remark.answered}}};
    // The brackets add each key with an empty text, so all four are in the map before Quote
    // receives it.
    for (const char* key : {"r_name", "r_msg", "r_clientId", "r_verification_type"}) (*quote)[key];
    Quote(Quoted{answered->senderId, answered->message, PropertiesOf(*answered)}, quote);
    for (const auto& [key, value] : *quote) line.properties[key] = value;
  }
  AddLine(std::move(line));
  // Must follow AddLine, which gives the line its id. Remarks that read the same in both languages
  // are left out, since SpeakTo has nothing to change in them.
  if (remark.words.fa != remark.words.en) inBoth_[state_.chatData.back().id] = remark.words;
}

void VoiceRoom::SpeakTo(const std::string& guest) {
  // The guest is already counted: with 5 residents, 6 members go on, but 7 mean a second guest,
  // and the room keeps the language it has.
  if (std::ssize(members_.onlinePlayers) > residents_ + 1) return;
  speaksEnglish_ = services_.readsEnglish(guest);
  // Lines that guests wrote aren't in inBoth_ and stay as they are.
  for (RoomChatData& line : state_.chatData) {
    const auto words = inBoth_.find(line.id);
    if (words != inBoth_.end()) line.message = speaksEnglish_ ? words->second.en : words->second.fa;
  }
  Label(speaksEnglish_, setup_, state_);
}

// Writes to the records it is given, not to the room's own, so SpeakTo can change the room while
// ShowTo labels mere copies.
void VoiceRoom::Label(bool inEnglish, models::zoruzada::RoomStaticData& setup,
                      models::zoruzada::RoomDynamicData& state) const {
  setup.roomName = inEnglish ? name_.en : name_.fa;
  setup.roomBio = state.bio = inEnglish ? bio_.en : bio_.fa;
}

void VoiceRoom::Begin(const std::string& creator) {
  const std::chrono::minutes life(setup_.lifeTimeInMinutes);
  // The end is kept twice: endsAt_ is what the server measures by, and endAtInUnix is the same
  // moment as a calendar time in the record. Whoever moves one must move the other, as BuyTime
  // does.
  endsAt_ = Clock::now() + life;
  state_.creatorId = creator;
  state_.adminId = std::string();
  // Replaces the whole list, including a place that Introduce may just have given to the creator.
  state_.speakerPlayerIds = {creator};
  state_.canChat = true;
  state_.createdInUnix = std::time(nullptr);
  state_.endAtInUnix = state_.createdInUnix + std::chrono::seconds(life).count();
  // Preparing and Started are pushed one after the other, each as its own change, instead of going
  // straight to the second.
  setup_.roomState = RoomState::Preparing;
  Push({.after = apart}, setup_);
  setup_.roomState = RoomState::Started;
  Push({.after = apart}, setup_, state_);
}

Properties VoiceRoom::ForView(int view, const Properties& changes) const {
  // ViewOf gives this view to everybody who is neither a member nor a moderator. Changes that
  // don't touch the dynamic record need no replacement, as the chat is in that record.
  if (view != outside || !changes.contains(models::propertyOf<models::zoruzada::RoomDynamicData>)) return {};
  models::zoruzada::RoomDynamicData shown = state_;
  shown.chatData = nullptr;
  return {models::Property(shown)};
}

Properties VoiceRoom::ShowTo(const std::string& reader) const {
  // Works on copies, so each reader sees the name and description in their own language, whatever
  // language the residents are speaking at the moment. Rooms without residents have just one set
  // of texts.
  if (!residentChat_) return {};
  models::zoruzada::RoomStaticData setup = setup_;
  models::zoruzada::RoomDynamicData state = state_;
  state.chatData = nullptr;
  Label(services_.readsEnglish(reader), setup, state);
  return {models::Property(setup), models::Property(state)};
}

std::map<std::string, VoiceRights> VoiceRoom::Voices() const {
  if (setup_.roomState == RoomState::Ended) return {};
  // The set must exist before the loop below inserts into it. A room without speakers thus gives
  // an empty set, not a missing one.
  VoiceRights rights{.speakers = std::set<std::string>()};
  for (const std::string& player : room_.Seated()) {
    // A seated player who hasn't sent a profile yet is left out, unless they are a moderator.
    if (IsMember(player) || services_.isModerator(player)) rights.members.insert(player);
  }
  for (const models::Text& speaker : state_.speakerPlayerIds) rights.speakers->insert(speaker);
  return {{room_.Id() + "_DARO_RIZE", std::move(rights)}};
}

void VoiceRoom::OnTick() {
  // Both run before the state is checked, so that waiting removals and pushes go on before the
  // room starts and after it has ended.
  removals_.Tick();
  pushes_.Tick();
  if (setup_.roomState != RoomState::Started) return;
  const Seconds left = TimeLeft();
  // Happens once, since the next tick already stops at the check for Started.
  if (left <= Seconds(0)) {
    setup_.roomState = RoomState::Ended;
    return Push({.after = apart}, setup_);
  }
  // The exchange runs only when the time is short, so the flag is set with the first offer and
  // blocks further ones. If 5 minutes are bought with 1 left, the flag is cleared and the offer
  // returns when the 6 minutes have shrunk to 2.
  if (left <= offerComes && !std::exchange(isTimeOffered_, true)) {
    Notify(room_, state_.creatorId, offer, {{{"player_buy_extra_time", models::Text("set_buy_extra_time")}}});
  }
  ReplaceAbsentAdmin();
  if (residentChat_) {
    const bool hasGuests = std::ssize(members_.onlinePlayers) > residents_;
    if (const auto remark = residentChat_->Speak(hasGuests, Clock::now())) Say(*remark);
  }
  // A push without records carries just the time left. It is sent after 10 seconds without any
  // other push, to keep the clients' countdown right.
  if (Clock::now() >= pushes_.SentAt() + std::chrono::seconds(10)) Push({});
}

void VoiceRoom::ReplaceAbsentAdmin() {
  const Clock::time_point now = Clock::now();
  const auto isHere = [this](const std::string& player) {
    const RoomOnlinePlayer* const member = Find(members_.onlinePlayers, player);
    return member && member->playerState == OnlinePlayerState::Synced;
  };
  // Moves along on each tick while a leader is here, so the wait counts from the last tick that
  // saw one. A newly appointed admin ends the wait the same way.
  if (isHere(state_.creatorId) || isHere(state_.adminId)) ledAt_ = now;
  if (now < ledAt_ + leadersAreAwaited) return;
  // If neither the creator nor the admin of a talk room has been here for a while, the speaker who has been here
  // longest becomes the admin or, without a speaker, the listener who has been here longest.
  std::vector<std::string> members(state_.speakerPlayerIds.begin(), state_.speakerPlayerIds.end());
  // Speakers appear twice in this list, which does no harm because the search takes the first
  // match, and speakers come first.
  for (const RoomOnlinePlayer& member : members_.onlinePlayers) members.push_back(member.playerId);
  const auto next = std::ranges::find_if(members, isHere);
  // With nobody here the room stays as it is, and the next tick tries again.
  if (next == members.end()) return;
  Appoint(*next);
  Notify(room_, *next, leadsNow);
}

// An empty `member` dismisses the admin without naming another. The creator can't take the post
// themselves.
void VoiceRoom::ChooseAdmin(const std::string& player, const std::string& member) {
  if (player == state_.creatorId && member != player && (member.empty() || IsMember(member))) Appoint(member);
}

void VoiceRoom::Appoint(const std::string& admin) {
  const models::Text former = std::exchange(state_.adminId, admin);
  if (former == admin) return;
  auto& speakers = state_.speakerPlayerIds;
  // The former admin is taken out first and comes back last. If A hands over to the listener B,
  // the speakers C, A become C, B and, with a free place, C, B, A. The new admin gets a place
  // without a check for a free one.
  const bool wasSpeaking = std::erase(speakers, former) > 0;
  if (!admin.empty() && !state_.IsSpeaker(admin)) speakers.push_back(admin);
  // When another admin is appointed, the former one moves to an ordinary speaker's place, if one is free.
  if (wasSpeaking && state_.HasSpeakerPlace(setup_)) speakers.push_back(former);
  Push({}, state_);
}

void VoiceRoom::ChooseSpeaker(const std::string& player, const std::string& member, bool speaks) {
  // The creator's place can't be taken away. A request that changes nothing stops here, which also
  // keeps a speaker from being listed twice.
  if (!IsLeader(player) || !IsMember(member) || member == state_.creatorId || speaks == state_.IsSpeaker(member)) {
    return;
  }
  if (speaks) {
    if (!state_.HasSpeakerPlace(setup_)) return;
    state_.speakerPlayerIds.push_back(member);
  } else {
    std::erase(state_.speakerPlayerIds, member);
    // Otherwise the old invitation would count again in Introduce when the member leaves and
    // returns.
    called_.erase(member);
  }
  Push({}, state_);
}

void VoiceRoom::SendOut(const std::string& player, const std::string& member, bool forEver) {
  if (!IsLeader(player) || !IsMember(member) || member == state_.creatorId || member == player) return;
  // The member isn't taken out of the records here; OnLeft does that when they are gone.
  removals_.SendOut(member, sentOut);
  // Takes back the member's invitation to speak, so that they can't speak at once if they return to the talk room.
  called_.erase(member);
  if (!forEver) return;
  // The ban outlasts the member's stay: CheckEntry refuses them until a leader's invitation lifts
  // it in OnInvited.
  state_.bannedPlayerIds.push_back(member);
  Push({}, state_);
}

void VoiceRoom::Write(const std::string& player, const RoomChatData& line) {
  // The size is that of the whole line as text, with its properties, not of the message alone.
  // When the chat is closed, leaders can still write.
  if ((!state_.canChat && !IsLeader(player)) || line.message.empty() || models::ToString(line).size() > longestLine) {
    return;
  }
  net::TextMap properties = PropertiesOf(line);
  if (!services_.signs(player, properties)) return;
  DropLink(properties);
  const auto named = line.properties.find("r_messageId");
  // The quoted words passed on come from the room's own copy of the line, not from what the client
  // sent. An id that is no longer in the chat counts as no quote.
  const RoomChatData* const quoted =
      named == line.properties.end() ? nullptr : FindBy(state_.chatData, &RoomChatData::id, named->second);
  if (quoted) {
    Quote(Quoted{quoted->senderId, quoted->message, PropertiesOf(*quoted)}, properties);
  } else {
    Quote({}, properties);
  }
  models::Dictionary<std::string, models::Text> signedProperties = nullptr;
  if (properties) {
    signedProperties = std::map<std::string, models::Text, std::less<>>(properties->begin(), properties->end());
  }
  // Takes just the message and the checked properties from the client. The sender and the time are
  // set here, and the id in AddLine.
  AddLine({.senderId = player,
           .message = line.message,
           .properties = std::move(signedProperties),
           .sendTimeInUnix = std::time(nullptr)});
  // Needs the id that AddLine has just given, and relies on the new line still being the last one.
  if (residentChat_) residentChat_->OnWritten(player, state_.chatData.back().id, line.message, Clock::now());
}

void VoiceRoom::AddLine(RoomChatData line) {
  auto& lines = state_.chatData;
  line.id = NewRandomId();
  lines.push_back(std::move(line));
  // Deletes the oldest lines of a talk room when there are too many, or when all together are too long.
  auto oldest = lines.end();
  // Walks back from the newest line and stops at the first that no longer fits, so `oldest` ends
  // on the earliest line to keep. Of 40 lines with 7,000 bytes each, the newest 28 make 196,000
  // bytes and stay; the 29th would make 203,000, so 12 are deleted.
  for (std::size_t size = 0; oldest != lines.begin() && lines.end() - oldest < mostLines; --oldest) {
    size += models::ToString(*std::prev(oldest)).size();
    if (size > longestLines) break;
  }
  lines.erase(lines.begin(), oldest);
  Push({}, state_);
}

void VoiceRoom::Delete(const std::string& player, const std::string& id) {
  RoomChatData* const line = FindBy(state_.chatData, &RoomChatData::id, id);
  // Writers may delete their own lines and leaders any line. The entry stays in the list with a
  // notice in place of its words.
  if (!line || (line->senderId != player && !IsLeader(player))) return;
  Erase(*line);
  Push({}, state_);
}

// Removes the words of a deleted line from the room's record, since people who come later read that record, too.
void VoiceRoom::Erase(RoomChatData& line) {
  line.isDeleted = true;
  line.message = removalNotice;
  // Each answer carries its own copy of the quoted words in r_msg, so clearing the line alone
  // would leave them readable there.
  for (RoomChatData& other : state_.chatData) {
    const auto answered = other.properties.find("r_messageId");
    if (answered != other.properties.end() && answered->second == line.id) other.properties["r_msg"] = removalNotice;
  }
}

void VoiceRoom::OnDeleted(const std::string& player) {
  bool hasSpoken = false;
  for (RoomChatData& line : state_.chatData) {
    if (line.senderId != player) continue;
    Erase(line);
    hasSpoken = true;
  }
  // Sends one push after the loop instead of one for each line, since each push carries the whole
  // chat.
  if (hasSpoken) Push({}, state_);
}

void VoiceRoom::SetUp(const std::string& player, const RoomCall& call) {
  if (call.name == "OnChatEnable") {
    state_.canChat = call.Flag(1);
  } else if (call.name == "OnChooseBio" && call.Text(1).size() <= longestBio) {
    // A silenced leader is told why and nothing is pushed. The same rule holds for a silenced
    // maker in OnJoined.
    if (IsSilenced(services_, player)) return Notify(room_, player, silenced);
    state_.bio = services_.censored(call.Text(1));
  } else if (call.name == "OnSetupDonation" && call.Number(1) > 0) {
    // Naming a goal above 0 is also what opens donations; Donate adds nothing while canDonate is
    // false.
    state_.donationGoal = call.Number(1);
    state_.canDonate = true;
  } else {
    // Unknown calls, descriptions that are too long and goals of 0 or less end here, without a
    // push.
    return;
  }
  Push({}, state_);
}

void VoiceRoom::Donate(const std::string& player, int amount) {
  if (!services_.isOffered(amount)) return;
  // Dereferenced without a check, because OnRpc lets only members get this far.
  const RoomOnlinePlayer& giver = *Find(members_.onlinePlayers, player);
  if (state_.canDonate && AddDonation(donations_, giver, 0, amount)) Push({}, donations_);
}

void VoiceRoom::BuyTime(const std::string& player, int minutes) {
  // Time can be bought only while an offer is open, and each offer is good for one purchase of 1
  // to 60 minutes.
  if (player != state_.creatorId || !isTimeOffered_ || minutes < 1 || minutes > 60) return;
  isTimeOffered_ = false;
  endsAt_ += std::chrono::minutes(minutes);
  // Moves the calendar end by the same span as endsAt_: 20 minutes add 1,200 seconds.
  state_.endAtInUnix += 60 * minutes;
  Push({}, state_);
}

// A member is somebody whose profile has been accepted, which is not the same as having a seat in
// the room.
bool VoiceRoom::IsMember(const std::string& player) const {
  const auto& members = members_.onlinePlayers;
  return std::ranges::find(members, player, &RoomOnlinePlayer::playerId) != members.end();
}

Seconds VoiceRoom::TimeLeft() const { return endsAt_ - Clock::now(); }

Properties::value_type VoiceRoom::RemainingTime() const {
  // Shows 0 when the end has passed or hasn't been set yet, as in a push before Begin. Fractions
  // are cut off, so 59.9 seconds are sent as 59.
  return {"room_remaining_time_data", std::to_string(static_cast<int>(std::max(0.0, TimeLeft().count())))};
}

}  // namespace veloria::server
