#pragma once

#include <tuple>
#include <vector>

#include "engine/Component.h"

namespace veloria {

// Keeps the objects that are told a service's events. An object is told those events whose interfaces it implements.
// Each event reaches the objects that were there when it was raised, in the order in which they were added; objects
// that are added or removed meanwhile count from the next event on. If an object throws, the others aren't told this
// event.
template <typename... Interfaces>
class CallbackTargets {
 public:
  // Adds an object that implements some of the interfaces. Adding it twice has no further effect.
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

// A component that is told a service's events while it is enabled. Derived classes override the events that they need.
// If they override `OnEnable`, `OnDisable` or `OnPause`, they must call these versions, too.
template <typename Service, typename... Interfaces>
class SceneletCallbacks : public Component, public Interfaces... {
 public:
  void OnEnable() override { Service::Get().callbacks.AddCallbackTarget(*this); }
  void OnDisable() override { Service::Get().callbacks.RemoveCallbackTarget(*this); }
  void OnPause(bool isPaused) override { Service::Get().SetIsAppPaused(isPaused); }
};

}  // namespace veloria
