#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Log.h"
#include "engine/Component.h"

namespace veloria {

// A function call that a scene file attaches to an event, for example to the tap on a button. The function's argument
// is written in the scene file, or is the value that the event reports.
struct BoundCall {
  Ref<Component> target;
  const Type::OperationInfo* operation = nullptr;
  std::optional<Argument> argument;

  void Run(const Argument& told) const;
};

// Reads the function calls that a scene file attaches to an event, such as "UIManager.OpenPanel(4)". The component,
// here UIManager, is looked for on the object, on the objects that contain it, and then in the whole scene. A path
// before a colon names the component's object, as in "/settings:AudioManager.OnClickMute". The argument can be missing,
// or be true, 3, 0.5, 'text' or @object/path. Several calls are separated by ";".
std::vector<BoundCall> ReadBoundCalls(const FieldContext& context, const std::string& text);

// An event that a widget raises, such as a tap or a changed value. The calls that the scene file has connected come
// first, and then the listeners in the order in which they were added. If one throws, the error is logged, and the
// others are still called. A copy of a widget keeps only the calls of the scene file.
template <typename... Args>
class Event {
 public:
  using Listener = std::function<void(Args...)>;

  Event() = default;
  Event(const Event& other) : bound(other.bound) {}
  Event& operator=(const Event&) = delete;

  // Adds a listener and gives the number by which it can be removed. A listener must not outlive the objects that it
  // uses. If it uses a component of another object, it should name that component as its owner.
  int Add(Listener listener) { return AddEntry({.call = std::move(listener)}); }
  // Adds a listener that is called only as long as the component `owner` exists.
  int Add(Component& owner, Listener listener) {
    return AddEntry({.call = std::move(listener), .owner = &owner, .isOwned = true});
  }
  void Remove(int number) {
    Drop([&](const Entry& entry) { return entry.number == number; });
  }
  void RemoveAll() { listeners_ = nullptr; }
  // Replaces all listeners by a single one. The calls that the scene file has connected are removed, too.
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
      // The listener's entry is copied before it is called, because a listener may add others to the list.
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
  // Removes some listeners from the event. This makes a new list, so that a running `Invoke` can finish with the old
  // one.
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
