#pragma once

#include <functional>
#include <string_view>

namespace veloria {

// The steps that run, one after the other, before the main scene's first frame. Each part of the game registers its own
// call for the step of its name. Some steps have no call, because the system or another class does their work. A call
// that fails is logged, and the next one runs.
//
//   static const bool isPlugged = StartSteps::Plug("ShopManager.Init", [] { ShopManager::instance->Init(); });
class StartSteps {
 public:
  // Registers the call of a step. Throws Error if there is no step of this name, or if it already has a call.
  static bool Plug(std::string_view slot, std::function<void()> call);
  static void Run();
};

// A step that only asks the services for something or shows it. Such a step gives nothing to the player, so it can be
// repeated. It is repeated if it got no answer, and also when the game reaches the services only after the start.
//
//   const StartQuestion letters("MessageManager.GetMessages", [] { MessageManager::instance->GetMessages(); });
//   ...
//   Social::GetAllMessage(onDone, [](const Post::Respond&) { letters.GotNoAnswer(); });
class StartQuestion {
 public:
  StartQuestion(std::string_view slot, std::function<void()> ask);
  void GotNoAnswer() const;

  static bool AreOpen();
  // `AskOpen` repeats the questions that have no answer yet, `AskAll` repeats every question.
  static void AskOpen();
  static void AskAll();

 private:
  const std::string_view slot_;
};

}  // namespace veloria
