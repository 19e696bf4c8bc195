/*
 * Checks voice chat between several clients and a real server in one process, with a simulated
 * microphone and no real sound. The fixture gives the channel "garden" its rights, Join brings a
 * player into it, and a Speaker writes down callbacks as lines that the tests await. Players are
 * unmuted in turn while the microphone beeps, so muting decides who speaks. Some tests send
 * packets made by hand through a player's ordinary connection, to see that the others still hear
 * each other. The first test instead reaches the server through a host name, which the replaced
 * lookup function leads to this machine.
 */
#include <dlfcn.h>
#include <netdb.h>

#include "Fixture.h"
#include "base/KnownHost.h"
#include "engine/sound/Microphone.h"
#include "models/voice/PacketKind.h"
#include "net/realtime/voice/RevavIzodaroVoice.h"
#include "server/core/VoiceRights.h"
#include "server/players/Players.h"
#include "server/realtime/RealTime.h"

// Replaces the system's function that looks up the addresses of a host name, so that "ali.local" leads to this machine.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
  // RTLD_NEXT finds the next definition after this one, which is the system's. Calling getaddrinfo
  // by its name would call this function again without end.
  static const auto ask = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  // The name may be null, which the standard function allows, but a string_view must not be made
  // from null.
  return ask(name && std::string_view(name) == "ali.local" ? "127.0.0.1" : name, service, hints, found);
}

namespace veloria {
namespace {

// A player who is connected to the voice server. They write down every event that they receive.
class Speaker : public voice::IConnectionCallbacks, public voice::IVoiceCallbacks {
 public:
  Speaker() { service.callbacks.AddCallbackTarget(*this); }
  virtual ~Speaker() = default;

  void OnSubscribeReceived(const std::string& channel) override { heard.Add("in " + channel); }
  void OnUnsubscribeReceived(const std::string& channel) override { heard.Add("out of " + channel); }
  void OnPlayerUnsubscribeReceived(const std::string& player) override { heard.Add(player + " left"); }
  void OnSetOrUpdateProperties(const voice::Properties& properties) override {
    std::string line = "properties";
    for (const auto& [key, value] : properties) line += " " + key + "=" + value;
    heard.Add(line);
  }
  void OnMasterPlayerSwitched(const std::string& player) override { heard.Add("master " + player); }
  void OnPlayerJoinedChannel(const std::string& player, VoicePlayerState&) override { heard.Add("hears " + player); }
  void OnPlayerStartedSpeaking(const std::string& player, VoicePlayerState&) override { heard.Add(player + " speaks"); }
  void OnPlayerStoppedSpeaking(const std::string& player, VoicePlayerState&) override { heard.Add(player + " ends"); }
  void OnLocalPlayerStartedSpeaking() override { heard.Add("I speak"); }
  void OnDataReceived(const std::string&, const net::SendOption&, net::SendType, const net::Bytes& data) override {
    // Byte 1 tells the kind of packet. The size is checked so that bytes 2 to 5, which a test
    // copies later, are there.
    if (data.size() > 6 && data[1] == static_cast<std::uint8_t>(voice::PacketKind::Welcome)) welcome = data;
  }

  RevavIzodaroVoice service;
  Heard heard;
  net::Bytes welcome;
};

class VoiceTest : public RealTimeTest {
 protected:
  void SetUp() override {
    // Must be set before the base class starts the application. SDL's "dummy" driver needs no
    // sound device.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    RealTimeTest::SetUp();
    // The rights are given to the running server, so this has to come after the base class has
    // created it.
    TheVoices({.members = {"Shirin", "Farhad", "Khosrow"}, .leaders = {"Shirin"}});
  }
  void TheVoices(const server::VoiceRights& rights) {
    server::RealTime::Of(services->Shared()).SetVoiceRights("garden", rights);
  }
  void Await(Speaker& speaker, const std::string& line) {
    SCOPED_TRACE(line);
    StepUntil([&] { return speaker.heard.Take(line); });
  }
  void Join(Speaker& speaker, const std::string& player) {
    speaker.service.settings = Settings();
    SignIn(player);
    speaker.service.Connect(player);
    StepUntil([&] { return speaker.service.IsConnected(); });
    speaker.service.Subscribe("garden");
    Await(speaker, "in garden");
  }
  Speaker shirin, farhad, khosrow;
};

TEST_F(VoiceTest, GuestsOfAnotherMachineGetAKeyOfTheirOwn) {
  // The port must be free before a server with another address can take it.
  services.reset();
  options.address = "0.0.0.0";
  // A new server doesn't know the rights that were set on the old one, so they are given again
  // each time.
  const auto open = [&] {
    services = std::make_unique<server::Services>(options);
    TheVoices({.members = {"Shirin"}});
  };
  open();
  const std::string host = "ali.local:" + std::to_string(options.port);
  KnownHost::Visit("https://" + host + "/config", folder);
  shirin.service.settings = Settings();
  shirin.service.settings.loadBalancerAddress = "http://" + host + "/balancer";
  // This attempt only serves to get the host's certificate and is given up afterwards.
  shirin.service.Connect("Shirin");
  // The host's tokens count from the first visit on.
  StepUntil([] { return !KnownHost::Certificate().empty(); });
  shirin.service.Disconnect();
  // With this token a connection is opened but doesn't become connected.
  Credentials::Set("jwt_token", "nobody's");
  bool isBegun = false;
  shirin.service.Connect("Shirin", [&] { isBegun = true; });
  StepUntil([&] { return shirin.service.Connection() != nullptr; });
  EXPECT_FALSE(shirin.service.IsConnected());
  // No new Connect is needed: the attempt that is still running goes on with the right token.
  SignIn("Shirin");
  StepUntil([&] { return isBegun; });
  StepUntil([&] { return shirin.service.IsConnected(); });
  // The services forget all keys when they start anew.
  services.reset();
  StepUntil([&] { return !shirin.service.IsConnected(); });
  open();
  // The client comes back by itself, although the new server knows none of its old keys.
  StepUntil([&] { return shirin.service.IsConnected(); });
  // The visited host is remembered for the whole process, so it is taken back before other tests
  // run.
  KnownHost::Visit("", folder);
}

TEST_F(VoiceTest, AnOpenMicrophoneIsHeardByAllWhoAreThere) {
  Join(shirin, "Shirin");
  Join(farhad, "Farhad");
  Await(shirin, "hears Farhad");
  Await(farhad, "hears Shirin");
  EXPECT_TRUE(shirin.service.IsMuted());
  // Shirin was the first in the channel, and players start muted.
  EXPECT_TRUE(shirin.service.IsMasterPlayer());
  EXPECT_THROW(shirin.service.Subscribe("tower"), RevavIzodaroException);

  farhad.service.SetMuted(false);
  Microphone::SimulateBeeps(2);
  Await(farhad, "I speak");
  Await(shirin, "Farhad speaks");
  EXPECT_FALSE(shirin.service.FindSubscriber("Farhad")->IsLocallyMuted());
  // The game keeps a recording of what a player has said last, so that others can report it.
  StepUntil([&] {
    // The recording grows as the received voice is played, so the test moves the mixer forward
    // together with the world. The length is a text, and "0.0 bytes" means that nothing is
    // recorded yet.
    Mixer::Get().Advance(0.001);
    return shirin.service.FindSubscriber("Farhad")->voice->recorder.StreamLength() != "0.0 bytes";
  });
  farhad.service.SetMuted(true);
  Await(shirin, "Farhad ends");
}

TEST_F(VoiceTest, WhoTakesOverFromTheMasterIsFoundByAll) {
  Join(shirin, "Shirin");
  Join(farhad, "Farhad");
  Join(khosrow, "Khosrow");
  Await(khosrow, "hears Farhad");
  shirin.service.Disconnect();
  // The role goes to Farhad, who came before Khosrow. Khosrow's voice must then reach him without
  // the player who was master when both joined.
  Await(khosrow, "master Farhad");
  khosrow.service.SetMuted(false);
  Microphone::SimulateBeeps(3);
  Await(farhad, "Khosrow speaks");
}

TEST_F(VoiceTest, WhoseGameWasKilledHearsTheOthersAgain) {
  Join(shirin, "Shirin");
  Join(farhad, "Farhad");
  Await(farhad, "hears Shirin");
  farhad.service.Disconnect();
  // A second client with the same player's name stands for the restarted game; it knows nothing of
  // what the first one did.
  Speaker again;
  again.service.settings = Settings();
  SignIn("Farhad");
  // Farhad's game has restarted, but the server has kept his place in the voice channel.
  again.service.Connect("Farhad");
  // Subscribe isn't called here: the client is back in the channel just by connecting.
  Await(again, "hears Shirin");
}

TEST_F(VoiceTest, OnlyThoseWithTheRightComeInStayAndLead) {
  Speaker stranger;
  stranger.service.settings = Settings();
  SignIn("Stranger");
  stranger.service.Connect("Stranger");
  StepUntil([&] { return stranger.service.IsConnected(); });
  // Join can't be used, as it would wait in vain for "in garden". The two joins that follow give
  // the server time to answer before the check.
  stranger.service.Subscribe("garden");
  Join(shirin, "Shirin");
  Join(farhad, "Farhad");
  EXPECT_FALSE(stranger.service.IsSubscribed());
  farhad.service.SetOrUpdateProperties({{"song", "mine"}});
  shirin.service.SetOrUpdateProperties({{"song", "rain"}});
  Await(farhad, "properties song=rain");
  // New rights also count for those who are already in the channel: Farhad is put out, and Shirin
  // is told.
  TheVoices({.members = {"Shirin"}});
  Await(farhad, "out of garden");
  Await(shirin, "Farhad left");
}

TEST_F(VoiceTest, OnlyThoseWhoMaySpeakAreHeard) {
  // Farhad speaks first and Shirin second. Her speech marks the time: when Farhad has heard it
  // begin and end, his own earlier sound would have reached her too, so its absence means
  // something.
  const auto bothSpeak = [&] {
    farhad.service.SetMuted(false);
    Microphone::SimulateBeeps(1);
    Await(farhad, "I speak");
    farhad.service.SetMuted(true);
    shirin.service.SetMuted(false);
    Microphone::SimulateBeeps(2);
    Await(farhad, "Shirin speaks");
    shirin.service.SetMuted(true);
    Await(farhad, "Shirin ends");
  };
  // With a list of speakers, being a member isn't enough to be heard. The rights without this
  // list, further below, let members speak.
  TheVoices({.members = {"Shirin", "Farhad"}, .speakers = {{"Shirin"}}, .leaders = {"Shirin"}});
  Join(shirin, "Shirin");
  Join(farhad, "Farhad");
  Await(shirin, "hears Farhad");
  Await(farhad, "hears Shirin");
  bothSpeak();
  EXPECT_FALSE(shirin.heard.Take("Farhad speaks"));
  // The leader of a voice channel can mute a player. The server makes sure of it, even if that player's own game keeps
  // sending.
  TheVoices({.members = {"Shirin", "Farhad"}, .leaders = {"Shirin"}});
  shirin.service.SetOrUpdateProperties({{"Farhad", R"({"hasPermission":false})"}});
  // The mute has to be in force before he speaks, and his hearing of it shows that the server has
  // accepted it.
  Await(farhad, R"(properties Farhad={"hasPermission":false})");
  bothSpeak();
  EXPECT_FALSE(shirin.heard.Take("Farhad speaks"));
}

TEST_F(VoiceTest, NobodyTakesAVoiceByClaimingToBeItsListeners) {
  Join(shirin, "Shirin");
  Join(farhad, "Farhad");
  Join(khosrow, "Khosrow");
  Await(farhad, "hears Khosrow");
  Await(khosrow, "hears Farhad");
  // Sends eight claims of 10 bytes each: flag, kind, four bytes copied from the welcome, and a
  // number from 1 to 8 in the first of four more bytes.
  for (std::uint8_t number = 1; number < 9; ++number) {
    net::Bytes claim = {voice::playerFlag, static_cast<std::uint8_t>(voice::PacketKind::Handshake)};
    // Copies the session's number from the message with which the server has welcomed the player.
    claim.insert(claim.end(), khosrow.welcome.begin() + 2, khosrow.welcome.begin() + 6);
    claim.insert(claim.end(), {number, 0, 0, 0});
    khosrow.service.PublishData(claim, {}, net::SendType::Reliable);
  }
  const auto speak = [&] {
    farhad.service.SetMuted(false);
    Microphone::SimulateBeeps(1);
    Await(shirin, "Farhad speaks");
    farhad.service.SetMuted(true);
    Await(shirin, "Farhad ends");
  };
  speak();
  // The claims must do no harm when their sender leaves either, so Farhad speaks once more after
  // that.
  khosrow.service.Unsubscribe();
  Await(farhad, "Khosrow left");
  speak();
}

TEST_F(VoiceTest, NobodyHidesNewcomersByFalseGreetings) {
  Join(shirin, "Shirin");
  Join(khosrow, "Khosrow");
  Await(khosrow, "hears Shirin");
  Join(farhad, "Farhad");
  farhad.service.SetMuted(false);
  Microphone::SimulateBeeps(3);
  // The bytes 1, 2, 3, 4 stand where a real welcome has the session's number, but they are made
  // up.
  const net::Bytes welcome = {
      voice::playerFlag, static_cast<std::uint8_t>(voice::PacketKind::Welcome), 1, 2, 3, 4, 0, 0};
  // The greeting is sent again at each step, so that it keeps arriving while Shirin's client gets
  // to know Farhad.
  StepUntil([&] {
    khosrow.service.PublishData(welcome, {}, net::SendType::Reliable);
    return shirin.heard.Take("Farhad speaks");
  });
}

TEST_F(VoiceTest, AFailedQuestionForTheServerLeavesNothingBehind) {
  SignIn("Shirin");
  shirin.service.settings = Settings();
  shirin.service.settings.loadBalancerAddress += "/nobody";
  std::string problem;
  shirin.service.Connect("Shirin", {}, [&](const std::string& text) { problem = text; });
  StepUntil([&] { return !problem.empty(); });
  // A failed attempt must clear the player's name again, or the client would seem to be in use.
  EXPECT_EQ(shirin.service.LocalPlayerId(), "");
  Join(shirin, "Shirin");
  shirin.service.Connect("Shirin", {}, [&](const std::string& text) { problem = text; });
  // The error is told within Connect, without a step, and the running connection keeps its
  // channel.
  EXPECT_EQ(problem, "You Must Disconnect Before Connect Again");
  EXPECT_TRUE(shirin.service.IsSubscribed());
}

TEST_F(VoiceTest, VoicesThatNoServiceMadeKeepItFromConnecting) {
  Object& strange = Object::Create("strange");
  strange.Add<RevavIzodaroVoiceComms>();
  shirin.service.settings = Settings();
  std::string problem;
  shirin.service.Connect("Shirin", {}, [&](const std::string& text) { problem = text; });
  // Checked before anything is sent, so the problem is known as soon as Connect returns.
  EXPECT_EQ(problem, "You Must Dont Have RevavIzodaroVoiceComms in Current Scene");
  EXPECT_EQ(shirin.service.LocalPlayerId(), "");
  strange.Destroy();
  // The step lets the destroyed object go; after that the same client can connect.
  Step();
  Join(shirin, "Shirin");
}

}  // namespace
}  // namespace veloria
