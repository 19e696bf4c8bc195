/*
 * Measures voice chat at three depths. The delay runs through everything: two players in one
 * process speak and listen through real services, while a thread plays the part of the sound card.
 * The relay leaves out microphone and mixer and lets a hundred bare connections load the voice
 * server alone. The frame has no network and feeds one player's voice kit by hand. Where a server
 * takes part, players receive their rights to a channel before they subscribe to it.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "bench/ThreadTime.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/sound/Microphone.h"
#include "models/voice/PacketKind.h"
#include "net/realtime/voice/RevavIzodaroVoice.h"
#include "server/Services.h"
#include "server/realtime/RealTime.h"
#include "server/voice/Voices.h"
#include "tests/server/LinkToken.h"

namespace veloria {

namespace {

using Real = std::chrono::steady_clock;

// The server, and a game that runs at sixty frames a second, for the measurements of voice chat.
struct Place {
  Place() {
    // Chosen before the application starts, so that SDL needs no real sound card.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Application::Start({.dataFolder = folder});
    options.data = folder + "/services";
    // Derived from the process id, so that two runs at once seldom share a port: process 12345
    // takes 22345.
    options.port = 20'000 + getpid() % 10'000;
    services = std::make_unique<server::Services>(options);
  }
  ~Place() {
    // The services end first, since their data lies in the folder that is removed next.
    services.reset();
    std::filesystem::remove_all(folder);
  }
  // Connects one player and brings him into the channel, waiting after each step because the next
  // one needs it. The token is stored under one key for all players, so players must join one
  // after the other.
  void Join(RevavIzodaroVoice& voice, const std::string& player) {
    voice.settings = {.appToken = services->Shared().configuration.ProductToken(),
                      .appVersion = 1,
                      .useLoadBalancer = true,
                      .loadBalancerAddress = "http://127.0.0.1:" + std::to_string(options.port) + "/balancer",
                      .logType = net::LogType::None};
    voice.voiceSettings.frameSize = voice::FrameSize::Large;
    Credentials::Set("jwt_token", server::LinkTokenOf(*services, player));
    voice.Connect(player);
    RunUntil([&] { return voice.IsConnected(); });
    voice.Subscribe("garden");
    RunUntil([&] { return voice.IsSubscribed(); });
  }
  // Steps the world about sixty times a second until the condition holds. It gives up after 3000
  // steps, about 48 seconds, and does not tell the caller which of the two happened.
  template <typename Condition>
  void RunUntil(Condition isDone) {
    for (int i = 0; i < 3000 && !isDone(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(16));
      world.Step(0.016);
    }
  }

  const std::string folder = "/tmp/veloria-bench-voice-" + std::to_string(getpid());
  World world;
  server::Options options;
  std::unique_ptr<server::Services> services;
};

}  // namespace

// Measures the time from a word at one player's microphone to the moment when another player's game plays it.
void Delay(benchmark::State& state) {
  Place place;
  server::RealTime::Of(place.services->Shared()).SetVoiceRights("garden", {.members = {"a", "b"}});
  RevavIzodaroVoice speaker, listener;
  place.Join(speaker, "a");
  place.Join(listener, "b");
  place.RunUntil([&] { return speaker.FindSubscriber("b") && listener.FindSubscriber("a"); });
  speaker.SetMuted(false);
  // The end is worked out once, when the lambda is made, so the game runs on for one full second.
  place.RunUntil([&, end = Real::now() + std::chrono::seconds(1)] { return Real::now() > end; });
  double longest = 0;
  for (auto _ : state) {
    // Mixes sound and drops it for 600 ms, so that the rest of the last beep is not taken for the
    // next one.
    place.RunUntil([&, end = Real::now() + std::chrono::milliseconds(600)] {
      std::vector<float> out(SoundClip::rate / 60 * 2);
      Mixer::Get().Mix(out);
      return Real::now() > end;
    });
    const Real::time_point said = Real::now();
    Microphone::SimulateBeeps(0.2f);
    // Tells the main thread, which keeps the game running meanwhile, that it can stop. The time
    // itself is read only after the join.
    std::atomic<bool> isHeard = false;
    Real::time_point heard;
    std::thread card([&] {  // this thread stands for the sound card, which takes 10 ms of sound at a time
      std::vector<float> out(SoundClip::rate / 100 * 2);
      // Each wake-up is counted from the one planned before, so small delays do not add up. After
      // two seconds the loop ends even if nothing was heard.
      for (Real::time_point next = Real::now(); Real::now() < said + std::chrono::seconds(2);) {
        Mixer::Get().Mix(out);
        // Quieter sound than this does not count as heard.
        if (std::ranges::max(out) > 0.02f) break;
        std::this_thread::sleep_until(next += std::chrono::milliseconds(10));
      }
      heard = Real::now();
      isHeard = true;
    });
    place.RunUntil([&] { return isHeard.load(); });
    card.join();
    const double seconds = std::chrono::duration<double>(heard - said).count();
    longest = std::max(longest, seconds);
    state.SetIterationTime(seconds);
  }
  state.counters["longest_ms"] = longest * 1000;
}
BENCHMARK(Delay)->Name("Voice/delay")->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

// Measures which share of a processor core the voice server needs for 25 voice channels of four members, one of whom
// speaks.
void Relay(benchmark::State& state) {
  constexpr int channels = 25, members = 4;
  const std::string folder = "/tmp/veloria-bench-relay-" + std::to_string(getpid());
  std::filesystem::create_directories(folder);
  server::Core core(folder, "server/data", std::chrono::seconds(0));
  server::players::Prepare(core);
  net::Loop loop;
  server::Voices voices(loop, core);
  net::ServerOptions options;
  options.listen.protocol = net::ConnectionProtocol::Enet;
  net::Server server(loop, options, voices);
  MainThreadQueue queue;
  std::vector<std::unique_ptr<net::VNRConnection>> people;
  int subscribed = 0;
  for (int i = 0; i < channels * members; ++i) {
    const std::string channel = "channel" + std::to_string(i / members);
    if (i % members == 0) {
      server::VoiceRights rights;
      for (int k = 0; k < members; ++k) rights.members.insert(std::to_string(i + k));
      // Done for the first of every four players, before any of them connects: player 4 opens
      // channel1 for players 4 to 7. It runs on the loop's thread, where the server works too.
      loop.Run([&] { voices.SetRights(channel, rights); });
    }
    auto& person = *people.emplace_back(std::make_unique<net::VNRConnection>(
        queue, "any", 1, "127.0.0.1", server.Port(), false, net::ConnectionProtocol::Enet, net::LogType::None));
    person.SetPlayerId(std::to_string(i));
    // The reference to the person stays valid while the vector grows, because the vector holds
    // only pointers.
    person.onPlayerStateChanged = [&person, channel](net::PlayerState now, const auto&, const auto&) {
      if (now != net::PlayerState::Connected) return;
      person.SetIsReady(true);
      person.SendOp(net::OutgoingPacketActions::SubscribeVoiceChannel, net::VoiceSubscribeRequest{channel});
    };
    person.onPacketReceived = [&](const net::Envelope& envelope) {
      // Adds one for each answer to a subscription and nothing for other packets.
      subscribed += envelope.action == net::OutgoingPacketActions::SubscribeVoiceChannel;
    };
    person.Init();
  }
  // Waits until all hundred are subscribed, but for no longer than 20 seconds.
  const Real::time_point patience = Real::now() + std::chrono::seconds(20);
  while (subscribed < channels * members && Real::now() < patience) queue.Drain();
  if (subscribed < channels * members) state.SkipWithError("Not everybody came into his channel");
  const auto spent = [&] {
    double time = 0;
    loop.Run([&] { time = ThreadTime(); });
    return time;
  };
  net::Bytes sound(180, 7);
  // The second byte marks the packet as sound; the others are mere filling.
  sound[1] = static_cast<std::uint8_t>(voice::PacketKind::Sound);
  double share = 0;
  for (auto _ : state) {
    const double before = spent();
    const Real::time_point begun = Real::now();
    for (int packet = 0; packet < 50; ++packet) {
      // Steps from channel to channel, so that only the first member of each speaks.
      for (int i = 0; i < channels * members; i += members) {
        people[static_cast<std::size_t>(i)]->SendOp(net::OutgoingPacketActions::VoicePublishData,
                                                    net::VoicePublishDataRequest{net::SendOption(), sound},
                                                    net::SendType::UnReliable);
      }
      // Counted from the beginning rather than from the last packet, so the 50 rounds take 3
      // seconds however long the sending lasts.
      std::this_thread::sleep_until(begun + (packet + 1) * std::chrono::milliseconds(60));
      queue.Drain();
    }
    // For example, a thread time of 300 over 3 seconds gives 0.1, a tenth of a core.
    share = (spent() - before) / 1e3 / std::chrono::duration<double>(Real::now() - begun).count();
  }
  state.counters["core_share"] = share;
  people.clear();
  std::filesystem::remove_all(folder);
}
BENCHMARK(Relay)->Name("Voice/relay")->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

// Measures how much time of the main thread eight voices and an open microphone take in a frame.
void Frame(benchmark::State& state) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  const voice::VoiceSettings settings{.frameSize = voice::FrameSize::Large};
  voice::VoiceKitComms kit("me", settings);
  for (int i = 0; i < 8; ++i) kit.Enter(std::to_string(i));
  kit.SetMuted(false);
  Microphone::SimulateBeeps(1000);
  // The loop below waits for the microphone's first packet, which then stands in for the speech of
  // all eight voices.
  std::vector<voice::Bytes> sounds;
  while (sounds.empty()) sounds = kit.TakeSounds();
  // Also chooses who is heard: frame 0 brings voices 0 and 1, frame 3 brings 6 and 7, and frame 4
  // starts over.
  double frames = 0;
  for (auto _ : state) {
    // Receives two voice packets in each frame, as when eight players speak: each of them sends one every 60 ms.
    for (int i = 0; i < 2; ++i) kit.Receive(std::to_string(static_cast<int>(frames) % 4 * 2 + i), sounds[0]);
    benchmark::DoNotOptimize(kit.TakeSounds());
    kit.Step();
    ++frames;
  }
}
BENCHMARK(Frame)->Name("Voice/frame")->Unit(benchmark::kMicrosecond);

}  // namespace veloria
