/*
 * Runs the player's side of the voice chat: the connection, the component that carries the sound,
 * and the current channel. Connect creates the component before it connects, and the component
 * goes again when connecting fails or the connection ends. Requests only send; the channel's
 * fields change when the server's answer reaches OnPacketReceived, or when OnPlayerStateChanged
 * takes over or drops the cached channel. An empty channelName_ means that the player isn't
 * subscribed, and the checks of requests and packets rest on it.
 */
#include "net/realtime/voice/RevavIzodaroVoice.h"

#include "base/Random.h"
#include "engine/World.h"

namespace veloria {

using voice::IVoiceCallbacks;

namespace {

constexpr const char* serviceName = "RevavIzodaroVoice";
constexpr const char* needsChannel = "channelName Cant Be NullOrEmpty";

std::string NewGuid() {
  std::string id = NewRandomId();
  // Inserts from the back, so that a hyphen doesn't shift the places still to come. An id of 32
  // characters is split into groups of 8, 4, 4, 4 and 12.
  for (const std::size_t place : {20, 16, 12, 8}) id.insert(place, "-");
  return id;
}

}  // namespace

RevavIzodaroVoice& RevavIzodaroVoice::Get() {
  // The service is never destroyed, because components still use it while the program ends.
  static RevavIzodaroVoice& service = *new RevavIzodaroVoice;
  return service;
}

void RevavIzodaroVoice::Connect(const std::string& uniquePlayerId, std::function<void()> onDone,
                                std::function<void(const std::string&)> onError) {
  const auto all = World::Get().All<RevavIzodaroVoiceComms>();
  // One component without a service is enough to refuse. With no component in the scene, all_of is
  // true and connecting goes on. While a connection exists, the scene isn't checked.
  if (!Connection() && !std::ranges::all_of(all, &RevavIzodaroVoiceComms::HasService)) {
    constexpr const char* problem = "You Must Dont Have RevavIzodaroVoiceComms in Current Scene";
    Log(net::LogType::Error, serviceName, "Connect", problem);
    if (onError) onError(problem);
    return;
  }
  const std::string player = uniquePlayerId.empty() ? NewGuid() : uniquePlayerId;
  if (!Connection()) {
    // An earlier attempt that hasn't led to a connection may have left its component behind, and
    // comms_ can hold only one.
    RemoveKit();
    Object& object = Object::Create("RevavIzodaroVoiceComms");
    World::Get().Keep(object);
    comms_ = object.Add<RevavIzodaroVoiceComms>();
    comms_->Begin(*this, player);
  }
  RealTimeService::Connect(player, std::move(onDone), [this, onError = std::move(onError)](const std::string& text) {
    // A failed call to Connect must not take the sound away from a connection that still stands,
    // so the component goes only if there is none. The callback uses this object, which therefore
    // has to outlive the attempt.
    if (!Connection()) RemoveKit();
    if (onError) onError(text);
  });
}

bool RevavIzodaroVoice::Disconnect() {
  // With a connection, the component stays until OnDisconnected removes it. Without one, it has to
  // be removed here.
  if (!Connection()) RemoveKit();
  return RealTimeService::Disconnect();
}

void RevavIzodaroVoice::OnDisconnected() {
  // Removed before the event, so listeners already find no kit: LocalPlayerId is empty and IsMuted
  // is false.
  RemoveKit();
  callbacks.Raise(&voice::IConnectionCallbacks::OnDisconnected);
}

void RevavIzodaroVoice::RemoveKit() {
  // Empties comms_ before the object is destroyed, so that code running meanwhile finds no kit. A
  // second call does nothing.
  const Ref<RevavIzodaroVoiceComms> comms = std::exchange(comms_, nullptr);
  if (comms) comms->GetObject().Destroy();
}

// Clearing the name is what makes IsSubscribed false. The list of channelSubscribers_ is left
// alone; OnPlayerStateChanged clears it separately.
void RevavIzodaroVoice::ForgetChannel() {
  channelName_.clear();
  masterPlayerId_.clear();
  properties_.clear();
}

// --- The channel ---

bool RevavIzodaroVoice::Subscribe(const std::string& channelName) {
  // The connection is checked first because the last line uses it. The channel's name isn't stored
  // here, so IsSubscribed stays false until the answer arrives.
  Require(Connection(), serviceName, "Subscribe", "You Must Connect Before Subscribe");
  Require(!IsSubscribed(), serviceName, "Subscribe", "The Current Player Already Subscribed To A Channel");
  Require(!channelName.empty(), serviceName, "Subscribe", needsChannel);
  return Connection()->SendOp(Action::SubscribeVoiceChannel, net::VoiceSubscribeRequest{channelName});
}

bool RevavIzodaroVoice::Unsubscribe() {
  Require(Connection(), serviceName, "Unsubscribe", "You Must Connect Before Unsubscribe");
  Require(IsSubscribed(), serviceName, "Unsubscribe", "The Current Player Not Subscribed To A Channel");
  return Connection()->SendOp(Action::UnSubscribeVoiceChannel, net::VoiceUnSubscribeRequest{});
}

bool RevavIzodaroVoice::SetOrUpdateProperties(const voice::Properties& properties) {
  Require(Connection(), serviceName, "SetOrUpdateProperties", "You Must Connect Before SetOrUpdateProperties");
  Require(IsSubscribed(), serviceName, "SetOrUpdateProperties", needsChannel);
  // ChannelProperties keeps giving the old values until the server's answer replaces them.
  return Connection()->SendOp(Action::VoiceSetOrUpdateProperties, net::VoiceSetOrUpdatePropertiesRequest{properties});
}

bool RevavIzodaroVoice::PublishData(const net::Bytes& rawData, const net::SendOption& sendOption,
                                    net::SendType sendType) {
  Require(Connection(), serviceName, "PublishData", "You Must Connect Before PublishData");
  Require(IsSubscribed(), serviceName, "PublishData", needsChannel);
  return Connection()->SendOp(Action::VoicePublishData, net::VoicePublishDataRequest{sendOption, rawData}, sendType);
}

// --- Voices ---

void RevavIzodaroVoice::SetMuted(bool isMuted) {
  // Without a kit the setting is dropped and not kept for a later connection. The same goes for
  // the setters below.
  if (Kit()) Kit()->SetMuted(isMuted);
}

void RevavIzodaroVoice::SetDeafened(bool isDeafened) {
  if (Kit()) Kit()->SetDeafened(isDeafened);
}

void RevavIzodaroVoice::SetRemoteVoiceVolume(float volume) {
  if (Kit()) Kit()->SetRemoteVoiceVolume(volume);
}

void RevavIzodaroVoice::SetActivationMode(voice::ActivationMode mode) {
  if (Kit()) Kit()->activationMode = mode;
}

void RevavIzodaroVoice::SetChannelType(voice::ChannelType type) {
  if (Kit()) Kit()->channelType = type;
}

voice::ConnectionStatus RevavIzodaroVoice::ConnectionStatus() const {
  // Asks the component and not the kit, so a component that has no kit yet can still report its
  // status.
  return comms_ ? comms_->Status() : voice::ConnectionStatus::Disconnected;
}

std::optional<std::string> RevavIzodaroAudioRecorder::GetPlayerRecordedVoice(const std::string& playerId) {
  const VoicePlayerState* const player = RevavIzodaroVoice::Get().FindSubscriber(playerId);
  // The local player gives nothing either, even while in the channel.
  if (!player || player->isLocal) return std::nullopt;
  return player->voice->recorder.GetPlayerVoiceData();
}

// --- What the server tells ---

template <net::PacketType Packet, typename Use>
void RevavIzodaroVoice::WithChannel(const net::Envelope& envelope, const Use& use) {
  With<Packet>(envelope, [&](const Packet& packet) {
    // A packet without a channel name never equals channelName_, so whatever reaches `use` has its
    // name set.
    if (IsSubscribed() && packet.channelName == channelName_) use(packet);
  });
}

void RevavIzodaroVoice::OnPacketReceived(const net::Envelope& envelope) {
  switch (envelope.action) {
    case Action::Mirror:
      return;
    case Action::ConnectWithRemoteConfig:
      return callbacks.Raise(&voice::IConnectionCallbacks::OnConnected);
    case Action::SubscribeVoiceChannel:
      // Uses With because channelName_ is still empty before this answer, and WithChannel would
      // drop it.
      return With<net::VoiceSubscribeResponse>(envelope, [this](const auto& packet) {
        channelName_ = packet.channelName.value_or("");
        masterPlayerId_ = packet.masterClientId.value_or("");
        properties_ = packet.properties.value_or(voice::Properties());
        // Passes a copy, so that the argument stays the same if a listener causes the channel to
        // be forgotten.
        callbacks.Raise(&IVoiceCallbacks::OnSubscribeReceived, std::string(channelName_));
      });
    case Action::UnSubscribeVoiceChannel:
      return WithChannel<net::VoiceUnsubscribeResponse>(envelope, [this](const auto& packet) {
        const std::string player = packet.playerId.value_or("");
        // The server also reports others who leave. That raises an event but must not end the
        // local player's subscription.
        if (player != LocalPlayerId()) return callbacks.Raise(&IVoiceCallbacks::OnPlayerUnsubscribeReceived, player);
        // Forgotten before the event, so a listener finds IsSubscribed false and may subscribe
        // again at once. The name for the event therefore comes from the packet.
        ForgetChannel();
        callbacks.Raise(&IVoiceCallbacks::OnUnsubscribeReceived, *packet.channelName);
      });
    case Action::VoiceSetOrUpdateProperties:
      return WithChannel<net::VoiceSetOrUpdatePropertiesResponse>(envelope, [this](const auto& packet) {
        // Replaces the whole set, unlike the merging in rooms: if the channel had a and b and the
        // answer holds only b, a is gone.
        properties_ = packet.properties.value_or(voice::Properties());
        callbacks.Raise(&IVoiceCallbacks::OnSetOrUpdateProperties, voice::Properties(properties_));
      });
    case Action::VoiceMasterClientSwitched:
      return WithChannel<net::VoiceMasterClientSwitchResponse>(envelope, [this](const auto& packet) {
        masterPlayerId_ = packet.masterClientId.value_or("");
        callbacks.Raise(&IVoiceCallbacks::OnMasterPlayerSwitched, std::string(masterPlayerId_));
      });
    case Action::VoicePublishData:
      return WithChannel<net::VoicePublishDataResponse>(envelope, [&](const auto& packet) {
        callbacks.Raise(&IVoiceCallbacks::OnDataReceived, packet.senderId.value_or(""),
                        packet.sendOption.value_or(net::SendOption()), envelope.sendType,
                        packet.data.value_or(net::Bytes()));
      });
    default:
      throw Error("The voice service knows no action " + std::to_string(static_cast<int>(envelope.action)));
  }
}

void RevavIzodaroVoice::OnPlayerStateChanged(PlayerState state, const std::optional<net::RoomCacheResponsePacket>&,
                                             const std::optional<net::VoiceChannelCacheResponsePacket>& cache) {
  if (state == PlayerState::Connected) Connection()->SetIsReady(true);
  // A cache means that the server still knows the player's channel, and its data replaces what was
  // stored. Without a cache the channel is lost, and listeners are told so only if the player was
  // in one.
  if (cache) {
    channelName_ = cache->channelName.value_or("");
    channelSubscribers_ = cache->subscribers.value_or(std::vector<std::string>());
    properties_ = cache->properties.value_or(voice::Properties());
    masterPlayerId_ = cache->masterClientId.value_or("");
    if (comms_) comms_->Stop();
  } else {
    // The name is copied because ForgetChannel clears it before the event needs it.
    const std::string left = channelName_;
    ForgetChannel();
    channelSubscribers_.clear();
    if (!left.empty()) callbacks.Raise(&IVoiceCallbacks::OnUnsubscribeReceived, left);
  }
  // Raised last, so that listeners find the channel's fields already matching the new state.
  callbacks.Raise(&voice::IConnectionCallbacks::OnLocalVoiceClientStateChanged, state);
}

void RevavIzodaroVoice::OnNewClientToken(const net::Text& clientToken) {
  // A missing token counts as an empty one. The channel is forgotten without an event, and a token
  // with text leaves it as it is.
  if (clientToken.value_or("").empty()) ForgetChannel();
}

}  // namespace veloria
