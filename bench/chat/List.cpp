#include "bench/MainScene.h"
#include "chat/Chat.h"
#include "chat/ChatManager.h"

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

// Measures what a frame costs the processor while the player reads old messages in a chat with 10,000 of them, and 50
// new ones arrive each second.
void FrameChatList(benchmark::State& state) {
  MainScene scene;
  scene.Load();
  Object& window = BuildPart("chat/window", ChatManager::instance->GetObject());
  window.SetActive(true);
  scene.Frame();
  Chat& chat = window.Get<Chat>();
  std::vector<MessageData> history;
  for (int i = 0; i < 10000; ++i) history.push_back(Message(i));
  chat.ReceiveHistory(GlobalChatType::Public, std::move(history));

  int count = 10000;
  ListView& list = window.FindBelow<ChatList>()->List();
  const auto step = [&] {
    list.velocity = {0, -1500};
    if (scene.frames % 6 != 0) chat.ReceiveMsg(GlobalChatType::Public, Message(count++));
    scene.Frame();
  };
  // Runs the first frames before the measurement, since they also draw new pictures.
  for (int i = 0; i < 120; ++i) step();
  for (auto _ : state) step();
}
BENCHMARK(FrameChatList)->Name("Frame/chat_list")->Unit(benchmark::kMicrosecond)->Iterations(600);

}  // namespace

}  // namespace veloria
