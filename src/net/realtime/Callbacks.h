#pragma once

#include <tuple>
#include <vector>

#include "engine/Component.h"

namespace veloria {

// Keeps the objects that listen to the events of a real-time service. An object gets those events whose interfaces it
// implements, in the order in which the objects were added. If objects are added or removed during an event, this
// counts from the next event on. If an object throws, the remaining ones don't get this event.
template <typename... Interfaces>
class CallbackTargets {
 public:
  // Adds an object that listens to events. Adding it twice has no further effect.
  template <typename Target>
  void AddCallbackTarget(Target& target) {
    RemoveCallbackTarget(target);
    (Add(dynamic_cast<Interfaces*>(&target)), ...);
  }
  template <typename Target>
  void RemoveCallbackTarget(Target& target) {
    (std::erase(std::get<std::vector<Interfaces*>>(targets_), dynamic_cast<Interfaces*>(&target)), ...);
  }

  template <typename Interface, typename... Parameters, typename... Arguments>
  void Raise(void (Interface::*event)(Parameters...), Arguments&&... arguments) const {
    const auto targets = std::get<std::vector<Interface*>>(targets_);
    for (Interface* target : targets) (target->*event)(arguments...);
  }

 private:
  template <typename Interface>
  void Add(Interface* target) {
    if (target) std::get<std::vector<Interface*>>(targets_).push_back(target);
  }

  std::tuple<std::vector<Interfaces*>...> targets_;
};

// A component that listens to a service's events while it is enabled. Derived classes override the events that they
// need. If they override `OnEnable`, `OnDisable` or `OnPause`, they must also call this class's version of that
// function.
template <typename Service, typename... Interfaces>
class SceneletCallbacks : public Component, public Interfaces... {
 public:
  void OnEnable() override { Service::Get().callbacks.AddCallbackTarget(*this); }
  void OnDisable() override { Service::Get().callbacks.RemoveCallbackTarget(*this); }
  void OnPause(bool isPaused) override { Service::Get().SetIsAppPaused(isPaused); }
};

}  // namespace veloria
