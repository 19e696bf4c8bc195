#pragma once

#include <tuple>
#include <vector>

#include "engine/Component.h"

namespace veloria {

// Those who hear of a service's events, by the interfaces that they implement. An event reaches whoever was there when
// it was raised, in the order of coming; whoever comes or goes meanwhile counts from the next one on. What a target
// throws ends the event.
template <typename... Interfaces>
class CallbackTargets {
 public:
  // Any object that implements some of the interfaces, until it is removed. Twice is once.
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

// A component that hears of a service's events while it is enabled. Override what you need; OnEnable, OnDisable and
// OnPause have to call these ones.
template <typename Service, typename... Interfaces>
class SceneletCallbacks : public Component, public Interfaces... {
 public:
  void OnEnable() override { Service::Get().callbacks.AddCallbackTarget(*this); }
  void OnDisable() override { Service::Get().callbacks.RemoveCallbackTarget(*this); }
  void OnPause(bool isPaused) override { Service::Get().SetIsAppPaused(isPaused); }
};

}  // namespace veloria
