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

// Remembers whether one object or component still lives. Slots are used again, each time with a new generation.
struct RefSlot {
  Entity* entity = nullptr;
  Entity* copy = nullptr;  // while a tree is being copied: what stands for this entity in the copy
  std::uint32_t generation = 0;
};

// What objects and components have in common: references to them read as empty once they are destroyed.
class Entity {
 public:
  Entity() = default;
  Entity(const Entity&) {}
  Entity& operator=(const Entity&) { return *this; }
  virtual ~Entity();

  // True from the call of Destroy on; the entity itself stays until the end of the frame.
  virtual bool IsDying() const = 0;

  // The slot that references hold, taken when the first one is made.
  RefSlot& Slot();
  RefSlot* UsedSlot() const { return slot_; }

 private:
  RefSlot* slot_ = nullptr;
};

// The part of Ref that doesn't know its type.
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

  // True while a tree is being copied, for members that a copy must not share.
  static bool IsCopying() { return copied_ != nullptr; }

  // While one of these lives, references that are copied note themselves in it; `Aim` then turns those whose targets
  // were copied too to the copies. This is how a copied tree comes to point into itself.
  class CopyScope {
   public:
    CopyScope();
    ~CopyScope();
    void Aim();

   private:
    std::vector<RefBase*> refs_;
    std::vector<RefBase*>* outer_;
  };

 protected:
  void* target_ = nullptr;
  RefSlot* slot_ = nullptr;
  std::uint32_t generation_ = 0;

 private:
  // One that ends while a tree is being copied needs no aiming.
  void Forget();

  inline static constinit thread_local std::vector<RefBase*>* copied_ = nullptr;
};

// "CoinLabel" from what typeid calls the type.
std::string ReadableTypeName(const char* type);

[[noreturn]] void ThrowEmptyRef(const char* type);

// The one way to hold an object or component that one does not own. Reads as empty once the target is destroyed;
// using an empty one throws Error. T may also be an interface that a component implements.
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

  // The target, or null when there is none any more.
  T* Get() const { return *this ? static_cast<T*>(target_) : nullptr; }
  T& operator*() const {
    if (!*this) ThrowEmptyRef(typeid(T).name());
    return *static_cast<T*>(target_);
  }
  T* operator->() const { return &**this; }

  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }
};

// Whom a component has to call once something is done; nobody at first. A copied component begins without one, since
// the callback belongs to whoever gave it to the original.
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
