/*
 * Keeps three tables in step: who may do what in each channel, the channels that have members, and
 * the channel of each player. Requests enter through OnRequest, which passes them to the method
 * for their action; most that aren't allowed end in Refuse. A lost connection doesn't end a
 * membership: OnGone stamps the member with the time, OnArrived takes the stamp away, and
 * RemoveAbsent, run by a timer, removes those whose stamp has grown too old. Every membership ends
 * in Remove, whether by request, by new rights, by muting, by a change of channel or by absence.
 */
#include "server/voice/Voices.h"

#include "base/SeldomLog.h"
#include "models/voice/PacketKind.h"
#include "models/voice/Permission.h"
#include "net/packets/Voice.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

// A player who reconnects within this time keeps their place in the channel. As the timer looks
// every half second, a member may stay slightly longer than this.
constexpr auto memberIsKept = std::chrono::seconds(10);

}  // namespace

Voices::Voices(net::Loop& loop, Core& core) : core_(core), sweep_(loop, [this] { RemoveAbsent(); }) {
  loop.Run([this] { sweep_.Every(std::chrono::milliseconds(500)); });
}

void Voices::Refuse(const std::string& player, const std::string& why) {
  log::WriteSeldom(log::Level::Info, "Voices: " + player + " was refused: " + why);
}

template <net::PacketType Packet>
void Voices::SendToAll(const Channel& channel, Action action, const Packet& packet) {
  // Encoded once before the loop, since all members get the same bytes.
  const net::Bytes payload = net::Encode(packet);
  for (const Member& member : channel.members) {
    if (!member.absentSince) Send(member.player, action, payload);
  }
}

// --- Coming and going ---

void Voices::OnArrived(const std::string& player, net::RemoteConfigPacket& config) {
  const auto place = channelOf_.find(player);
  if (place == channelOf_.end()) return;
  Channel& channel = channels_.at(place->second);
  // The result is used without a check because channelOf_ and the member lists change together:
  // whoever has an entry in channelOf_ is in the members of that channel exactly once. Subscribe
  // and Remove have to keep it so.
  std::ranges::find(channel.members, player, &Member::player)->absentSince.reset();
  // If everyone was absent, the master may be too, and the player who returns first takes over.
  // This has to come before the packet is filled, which names the master.
  CheckMaster(place->second, channel);
  std::vector<std::string> subscribers;
  for (const Member& member : channel.members) subscribers.push_back(member.player);
  config.voiceChannelCache =
      net::VoiceChannelCacheResponsePacket{place->second, channel.master, std::move(subscribers), channel.properties};
}

void Voices::OnGone(const std::string& player) {
  const auto place = channelOf_.find(player);
  if (place == channelOf_.end()) return;
  Channel& channel = channels_.at(place->second);
  std::ranges::find(channel.members, player, &Member::player)->absentSince = Clock::now();
  CheckMaster(place->second, channel);
}

void Voices::RemoveAbsent() {
  // Names are gathered first, because Remove changes the members and may erase the channel, which
  // would break the loops over them.
  std::vector<std::string> over;
  for (const auto& [name, channel] : channels_) {
    for (const Member& member : channel.members) {
      if (member.absentSince && Clock::now() >= *member.absentSince + memberIsKept) over.push_back(member.player);
    }
  }
  for (const std::string& player : over) Remove(player);
}

void Voices::CheckMaster(const std::string& name, Channel& channel) {
  const auto isHere = [](const Member& member) { return !member.absentSince; };
  const auto master = std::ranges::find(channel.members, channel.master, &Member::player);
  if (master != channel.members.end() && isHere(*master)) return;
  const auto next = std::ranges::find_if(channel.members, isHere);
  // While nobody is connected the channel keeps its old master. OnArrived calls this method again
  // when a member returns.
  if (next == channel.members.end()) return;
  channel.master = next->player;
  SendToAll(channel, Action::VoiceMasterClientSwitched, net::VoiceMasterClientSwitchResponse{name, channel.master});
}

void Voices::Remove(const std::string& player) {
  const auto place = channelOf_.find(player);
  if (place == channelOf_.end()) return;
  // A copy, since the entry that holds the name is erased before the name is used for the last
  // time.
  const std::string name = place->second;
  Channel& channel = channels_.at(name);
  // Sent before the member is erased, so that the player who leaves hears of it too, if connected.
  SendToAll(channel, Action::UnSubscribeVoiceChannel, net::VoiceUnsubscribeResponse{name, player});
  std::erase_if(channel.members, [&](const Member& member) { return member.player == player; });
  channelOf_.erase(place);
  if (channel.members.empty()) {
    channels_.erase(name);
  } else {
    CheckMaster(name, channel);
  }
}

// --- Who may do what ---

bool Voices::IsMuted(const std::string& player) const {
  bool isMuted = false;
  core_.database.Reading([&] { isMuted = players::HasBan(core_, player, "mute_full"); });
  return isMuted;
}

void Voices::SetRights(const std::string& channel, const VoiceRights& rights) {
  // Rights without members are the same as none: the entry goes, Subscribe then refuses everyone,
  // and the loop below removes all who are still in the channel.
  if (rights.members.empty()) {
    rights_.erase(channel);
  } else {
    rights_[channel] = rights;
  }
  const auto found = channels_.find(channel);
  if (found == channels_.end()) return;
  // Goes through a copy, as Remove erases from the channel's own list and, with the last member,
  // the channel itself.
  const std::vector<Member> members = found->second.members;
  for (const Member& member : members) {
    if (!rights.members.contains(member.player)) Remove(member.player);
  }
}

// Ends only the present membership. What keeps the player from coming back is the ban that IsMuted
// finds when they subscribe.
void Voices::Mute(const std::string& player) { Remove(player); }

// --- What members ask for ---

void Voices::OnRequest(const std::string& player, const net::Envelope& request) {
  switch (request.action) {
    case Action::SubscribeVoiceChannel:
      return Subscribe(player, Read<net::VoiceSubscribeRequest>(request).channelName.value_or(""));
    case Action::UnSubscribeVoiceChannel:
      return Remove(player);
    case Action::VoiceSetOrUpdateProperties:
      return SetProperties(player, Read<net::VoiceSetOrUpdatePropertiesRequest>(request));
    case Action::VoicePublishData:
      return Publish(player, Read<net::VoicePublishDataRequest>(request), request.sendType);
    default:
      throw Error("The voice station doesn't know action " + std::to_string(static_cast<int>(request.action)));
  }
}

void Voices::Subscribe(const std::string& player, const std::string& name) {
  if (name.empty() || name.size() > longestName) return Refuse(player, "no name of a channel");
  const auto rights = rights_.find(name);
  if (rights == rights_.end() || !rights->second.members.contains(player)) {
    return Refuse(player, "not a member of " + name);
  }
  if (IsMuted(player)) return Refuse(player, "muted");
  const auto place = channelOf_.find(player);
  // Comes after all checks, so a refused request leaves the player in the old channel. Leaving
  // first also frees the entry in channelOf_, without which the emplace below would fail.
  if (place != channelOf_.end() && place->second != name) Remove(player);
  Channel& channel = channels_[name];
  // Subscribing again to the same channel adds no second member; the player just gets the answer
  // once more.
  if (channelOf_.emplace(player, name).second) channel.members.push_back({player, {}});
  if (channel.master.empty()) channel.master = player;
  Send(player, Action::SubscribeVoiceChannel, net::VoiceSubscribeResponse{name, channel.master, channel.properties});
}

void Voices::SetProperties(const std::string& player, const net::VoiceSetOrUpdatePropertiesRequest& request) {
  const auto place = channelOf_.find(player);
  if (place == channelOf_.end()) return Refuse(player, "in no channel");
  const auto rights = rights_.find(place->second);
  if (rights == rights_.end() || !rights->second.leaders.contains(player)) {
    return Refuse(player, "no leader of " + place->second);
  }
  Channel& channel = channels_.at(place->second);
  // Works on a copy, so that properties which turn out too large leave the old ones whole. Keys
  // that the request doesn't name keep their values.
  auto properties = channel.properties;
  for (const auto& [key, value] : request.properties.value_or(std::map<std::string, std::string>())) {
    properties[key] = value;
  }
  // Counts the merged result, not just the request: "ab" with the value "cde" adds 5 bytes.
  // Exactly 4096 bytes are still accepted.
  std::size_t size = 0;
  for (const auto& [key, value] : properties) size += key.size() + value.size();
  if (size > mostProperties) return Refuse(player, "too many properties");
  channel.properties = std::move(properties);
  SendToAll(channel, Action::VoiceSetOrUpdateProperties,
            net::VoiceSetOrUpdatePropertiesResponse{place->second, channel.properties});
}

void Voices::Publish(const std::string& player, const net::VoicePublishDataRequest& request, net::SendType sendType) {
  const auto place = channelOf_.find(player);
  if (place == channelOf_.end() || !request.data) return;
  if (request.data->size() > longestData) return Refuse(player, "more data than a voice has");
  const auto rights = rights_.find(place->second);
  const Channel& channel = channels_.at(place->second);
  // Speaking takes both the rights that SetRights stored and the permission in the channel's
  // properties. Data other than sound pass without either.
  const bool maySpeak =
      rights != rights_.end() && rights->second.MaySpeak(player) && voice::HasPermission(channel.properties, player);
  const bool isSound = voice::IsSound(*request.data);
  // Ignores the sound of a player who may only listen. This is no error, as their device may not know yet that they
  // can't speak.
  if (!maySpeak && isSound) return;

  const net::SendOption option = request.sendOption.value_or(net::SendOption());
  const auto isMeant = [&](const std::string& member) {
    // Sends sound to all members of the voice channel, even if the speaker's game names only some of them as receivers.
    // That game can't know who the members really are, only who they claim to be.
    if (isSound) return member != player;
    // A list of names goes before the receiver type, and may include the sender. Without a list,
    // MasterClient reaches the master alone, even if that is the sender, All reaches everyone, and
    // any other type everyone but the sender.
    if (option.targetPlayers) return std::ranges::find(*option.targetPlayers, member) != option.targetPlayers->end();
    if (option.receiverType == net::ReceiverType::MasterClient) return member == channel.master;
    return option.receiverType == net::ReceiverType::All || member != player;
  };
  // Leaves out the list of receivers when voice data are passed on: the receivers don't need it, and it would be the
  // longest part of a packet.
  const net::Bytes payload = net::Encode(
      net::VoicePublishDataResponse{place->second, player, net::SendOption{option.receiverType, {}}, request.data});
  for (const Member& member : channel.members) {
    if (!member.absentSince && isMeant(member.player)) {
      Send(member.player, Action::VoicePublishData, payload, sendType);
    }
  }
}

}  // namespace veloria::server
