#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "base/Error.h"

namespace veloria {

class Entity;

// Tells references whether an object or component still exists. When the object is destroyed, its record is used for
// another object, with a new generation number, by which old references notice the change.
struct RefSlot {
  Entity* entity = nullptr;
  Entity* copy = nullptr;  // the copy of this object or component, while a tree of objects is being copied
  std::uint32_t generation = 0;
};

// The common base of objects and components. References to them become empty when they are destroyed.
class Entity {
 public:
  Entity() = default;
  Entity(const Entity&) {}
  Entity& operator=(const Entity&) { return *this; }
  virtual ~Entity();

  // Whether the object or component is about to be destroyed. It still exists until the end of the frame.
  virtual bool IsDying() const = 0;

  // The record that tells references whether this object or component still exists. It is made for the first reference.
  RefSlot& Slot();
  RefSlot* UsedSlot() const { return slot_; }

 private:
  RefSlot* slot_ = nullptr;
};

// The common base of references to all types of objects and components.
class RefBase {
 public:
  RefBase() = default;
  RefBase(const RefBase& other) : target_(other.target_), slot_(other.slot_), generation_(other.generation_) {
    if (copied_) copied_->push_back(this);
  }
  RefBase(RefBase&& other) noexcept : RefBase(std::as_const(other)) {}
  ~RefBase() {
    if (copied_) Forget();
  }
  RefBase& operator=(const RefBase&) = default;
  RefBase& operator=(RefBase&&) = default;

  explicit operator bool() const { return slot_ && slot_->generation == generation_; }

  // Whether an object is being copied with everything below it. Some members of components must not be copied then.
  static bool IsCopying() { return copied_ != nullptr; }

  // Used while a tree of objects is copied. It collects the references inside the copies. `PointToCopies` then changes
  // those that lead to an object of the original tree, so that they lead to its copy.
  class CopyScope {
   public:
    CopyScope();
    ~CopyScope();
    void PointToCopies();

   private:
    std::vector<RefBase*> refs_;
    std::vector<RefBase*>* outer_;
  };

 protected:
  void* target_ = nullptr;
  RefSlot* slot_ = nullptr;
  std::uint32_t generation_ = 0;

 private:
  // Removes this reference from the list of copied ones. Called if the reference is destroyed while a tree of objects
  // is still being copied.
  void Forget();

  inline static constinit thread_local std::vector<RefBase*>* copied_ = nullptr;
};

// Turns the name that typeid gives a type into a readable one, such as "CoinLabel".
std::string ReadableTypeName(const char* type);

[[noreturn]] void ThrowEmptyRef(const char* type);

// A reference to an object or component that somebody else owns. Once that is destroyed, the reference is empty, and
// using it throws Error. T may also be an interface that a component implements.
template <typename T>
class Ref : public RefBase {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) {
    if (!target) return;
    Entity* entity = nullptr;
    if constexpr (std::derived_from<T, Entity>) {
      entity = target;
    } else {
      entity = &dynamic_cast<Entity&>(*target);
    }
    target_ = const_cast<std::remove_const_t<T>*>(target);
    slot_ = &entity->Slot();
    generation_ = slot_->generation;
  }
  Ref(T& target) : Ref(&target) {}
  template <typename U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

  // The target, or null if it doesn't exist any more.
  T* Get() const { return *this ? static_cast<T*>(target_) : nullptr; }
  T& operator*() const {
    if (!*this) ThrowEmptyRef(typeid(T).name());
    return *static_cast<T*>(target_);
  }
  T* operator->() const { return &**this; }

  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }
};

// A callback that a component calls when its work is done. It is empty at first. A copied component begins without a
// callback, because the callback belongs to whoever gave it to the original.
template <typename... Args>
class Callback {
 public:
  Callback() = default;
  template <typename Function>
    requires std::invocable<Function&, Args...>
  Callback(Function function) : function_(std::move(function)) {}
  Callback(const Callback& other) {
    if (!RefBase::IsCopying()) function_ = other.function_;
  }
  Callback(Callback&&) noexcept = default;
  Callback& operator=(const Callback&) = default;
  Callback& operator=(Callback&&) noexcept = default;

  explicit operator bool() const { return static_cast<bool>(function_); }
  void Call(Args... args) const {
    if (function_) function_(args...);
  }

 private:
  std::function<void(Args...)> function_;
};

}  // namespace veloria
