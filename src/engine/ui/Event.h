#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Log.h"
#include "engine/Component.h"

namespace veloria {

// A call that a scene file binds to an event: an operation of a component, with a fixed argument or the event's own.
struct BoundCall {
  Ref<Component> target;
  const Type::OperationInfo* operation = nullptr;
  std::optional<Argument> argument;

  void Run(const Argument& told) const;
};

// Reads "UIManager.OpenPanel(4)". The component is looked for on the object, above it, then in the whole scene; a path
// before a colon names its object: "/settings:AudioManager.OnClickMute". Arguments: none, true, 3, 0.5, 'text' or
// @object/path. Several calls are separated by ";".
std::vector<BoundCall> ReadBoundCalls(const FieldContext& context, const std::string& text);

// What a widget tells: a tap, a changed value. Listeners are called in the order in which they came, those of the scene
// file first; what one throws is logged and keeps no other from hearing. Copies of a widget keep only the scene file's.
template <typename... Args>
class Event {
 public:
  using Listener = std::function<void(Args...)>;

  Event() = default;
  Event(const Event& other) : bound(other.bound) {}
  Event& operator=(const Event&) = delete;

  // The number removes it again. A listener must not outlive what it captures: one that uses another object's component
  // names it as its owner.
  int Add(Listener listener) { return AddEntry({.call = std::move(listener)}); }
  // Hears only as long as its owner lives.
  int Add(Component& owner, Listener listener) {
    return AddEntry({.call = std::move(listener), .owner = &owner, .isOwned = true});
  }
  void Remove(int number) {
    Drop([&](const Entry& entry) { return entry.number == number; });
  }
  void RemoveAll() { listeners_ = nullptr; }
  // Puts one listener in the place of all, those of the scene file too.
  void Replace(Listener listener) {
    RemoveAll();
    bound.clear();
    Add(std::move(listener));
  }
  bool IsEmpty() const { return bound.empty() && (!listeners_ || listeners_->empty()); }

  void Invoke(Args... args) const {
    Argument told;
    if constexpr (sizeof...(Args) == 1 && (std::is_constructible_v<decltype(told.value), Args> && ...)) {
      ((told.value = args), ...);
    }
    for (const BoundCall& call : std::vector<BoundCall>(bound)) log::Guard("Event", [&] { call.Run(told); });
    const auto present = listeners_;
    if (!present) return;
    const std::size_t count = present->size();
    for (std::size_t i = 0; i < count; ++i) {
      // A copy, since listeners may add others.
      const Entry entry = (*present)[i];
      if (entry.IsAlive()) log::Guard("Event", [&] { entry.call(args...); });
    }
  }

  std::vector<BoundCall> bound;

 private:
  struct Entry {
    int number = 0;
    Listener call;
    Ref<Component> owner;
    bool isOwned = false;
    bool IsAlive() const { return !isOwned || owner; }
  };
  using Listeners = std::vector<Entry>;

  int AddEntry(Entry entry) {
    Drop([](const Entry& old) { return !old.IsAlive(); });
    if (!listeners_) listeners_ = std::make_shared<Listeners>();
    entry.number = ++lastNumber_;
    listeners_->push_back(std::move(entry));
    return lastNumber_;
  }
  // Leaves a new list, so that a running Invoke goes on undisturbed with the old one.
  template <typename Predicate>
  void Drop(Predicate isGone) {
    if (!listeners_ || std::none_of(listeners_->begin(), listeners_->end(), isGone)) return;
    auto left = std::make_shared<Listeners>(*listeners_);
    std::erase_if(*left, isGone);
    listeners_ = std::move(left);
  }

  std::shared_ptr<Listeners> listeners_;
  int lastNumber_ = 0;
};

template <typename... Args>
void ReadField(const FieldContext& context, const std::string* text, Event<Args...>& event) {
  if (text) event.bound = ReadBoundCalls(context, *text);
}

}  // namespace veloria
