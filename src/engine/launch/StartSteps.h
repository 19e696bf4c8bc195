#pragma once

#include <functional>
#include <string_view>

namespace veloria {

// A fixed list of steps that are run one after the other when the program starts, before the first frame of the main
// scene is shown. Each part of the game can add one function to the step that has its name. If a function fails, the
// error is logged and the next step is run.
//
//   VELORIA_AT_START { StartSteps::Register("ShopManager.Init", [] { ShopManager::instance->Init(); }); }
class StartSteps {
 public:
  // Sets the function that runs in the step with this name. Throws Error if there is no such step, or if it already has
  // a function.
  static void Register(std::string_view slot, std::function<void()> call);
  static void Run();
};

// A step of the program's start that requests data from the server, such as the player's messages. It can be repeated
// without harm. That happens if the server hasn't answered, or if the game could only connect to the server later.
//
//   const StartRequest letters("MessageManager.GetMessages", [] { MessageManager::instance->GetMessages(); });
//   ...
//   Social::GetAllMessage(onDone, [](const Post::Respond&) { letters.GotNoAnswer(); });
class StartRequest {
 public:
  StartRequest(std::string_view slot, std::function<void()> ask);
  void GotNoAnswer() const;

  static bool AreOpen();
  // `AskOpen` repeats the requests that the server hasn't answered yet. `AskAll` repeats all of them.
  static void AskOpen();
  static void AskAll();

 private:
  const std::string_view slot_;
};

}  // namespace veloria
