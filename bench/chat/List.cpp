#include <benchmark/benchmark.h>

#include <filesystem>

#include "base/Log.h"
#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"

namespace veloria {

namespace {

MessageData Message(int number) {
  MessageData message;
  message.messageId = std::to_string(number);
  message.senderId = "player" + std::to_string(number % 40);
  message.message =
      number % 3 ? "سلام، یک دست حکم؟ " + message.messageId : "A longer one that needs two lines, " + message.messageId;
  message.createAt = 1'700'000'000'000 + number * 1000;
  message.property.clientName = message.senderId;
  message.property.avatarIndex = number % 40;
  message.isMine = number % 7 == 0;
  return message;
}

// Somebody reads older messages of 10,000 while 50 a second arrive: all that a frame costs but the graphics card's
// part.
void FrameChatList(benchmark::State& state) {
  log::SetLevel(log::Level::Error);
  Application::Start({.dataFolder = std::filesystem::temp_directory_path() / "veloria-bench"});
  Preferences::DeleteAll();
  World world;
  UseSceneFiles(world);
  world.LoadScene("Scenes/MainGame");
  world.Step(1.0 / 60);
  Object& window = BuildPart("chat/window", ChatManager::instance->GetObject());
  window.SetActive(true);
  world.Step(1.0 / 60);
  Chat& chat = window.Get<Chat>();
  std::vector<MessageData> history;
  for (int i = 0; i < 10000; ++i) history.push_back(Message(i));
  chat.ReceiveHistory(GlobalChatType::Public, std::move(history));

  Textures textures;
  Painter painters[2]{Painter(textures), Painter(textures)};
  DrawOrder order;
  int frame = 0;
  int count = 10000;
  ListView& list = window.FindBelow<ChatList>()->List();
  const auto step = [&] {
    list.velocity = {0, -1500};
    if (frame % 6 != 0) chat.RecieveMsg(GlobalChatType::Public, Message(count++));
    world.Step(1.0 / 60);
    order.Collect(world);
    painters[frame++ % 2].Draw(order, 1);
    benchmark::DoNotOptimize(textures.TakeUploads());
  };
  for (int i = 0; i < 120; ++i) step();  // pictures are drawn when they are first seen
  for (auto _ : state) step();
  world.Quit();
  world.Close();
}
BENCHMARK(FrameChatList)->Name("Frame/chat_list")->Unit(benchmark::kMicrosecond)->Iterations(600);

}  // namespace

}  // namespace veloria
