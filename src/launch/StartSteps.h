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

}  // namespace veloria
