#pragma once

#include <functional>
#include <string_view>

namespace veloria {

// What happens, one after the other, before the main scene's first frame. Each subsystem plugs its own call into the
// slot of its name. Some slots stay empty, since the system does the step, or a class that wakes by itself. A call that
// fails is logged and keeps no other waiting.
//
//   static const bool isPlugged = StartSteps::Plug("ShopManager.Init", [] { ShopManager::instance->Init(); });
class StartSteps {
 public:
  // Throws Error for a name that is no slot, and for a slot that is taken.
  static bool Plug(std::string_view slot, std::function<void()> call);
  static void Run();
};

// A step that only learns from the services what they know, or shows it, and gives nothing twice. So it may be done
// again, and is: when it got no answer, and when the whole game found its way to them only after the start.
//
//   const StartQuestion letters("MessageManager.GetMessages", [] { MessageManager::instance->GetMessages(); });
//   ...
//   Social::GetAllMessage(onDone, [](const Post::Respond&) { letters.GotNoAnswer(); });
class StartQuestion {
 public:
  StartQuestion(std::string_view slot, std::function<void()> ask);
  void GotNoAnswer() const;

  static bool AreOpen();
  // Asks again what has no answer yet, or everything.
  static void AskOpen();
  static void AskAll();

 private:
  const std::string_view slot_;
};

}  // namespace veloria
