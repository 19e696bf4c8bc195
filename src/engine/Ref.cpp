#include "engine/Ref.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <deque>

namespace veloria {

namespace {

struct Slots {
  std::deque<RefSlot> all;
  std::vector<RefSlot*> free;
};

// The records that tell whether objects still exist are never freed, because references in static variables read them
// until the very end of the program.
Slots& AllSlots() {
  static Slots& slots = *new Slots;
  return slots;
}

}  // namespace

Entity::~Entity() {
  if (!slot_) return;
  ++slot_->generation;
  slot_->entity = nullptr;
  AllSlots().free.push_back(slot_);
}

RefSlot& Entity::Slot() {
  if (slot_) return *slot_;
  Slots& slots = AllSlots();
  if (slots.free.empty()) {
    slot_ = &slots.all.emplace_back();
  } else {
    slot_ = slots.free.back();
    slots.free.pop_back();
  }
  slot_->entity = this;
  return *slot_;
}

RefBase::CopyScope::CopyScope() : outer_(copied_) { copied_ = &refs_; }
RefBase::CopyScope::~CopyScope() { copied_ = outer_; }

void RefBase::Forget() {
  // Searches the list of copied references from its end, because most references that are removed were added only a
  // moment ago.
  const auto found = std::find(copied_->rbegin(), copied_->rend(), this);
  if (found != copied_->rend()) copied_->erase(std::next(found).base());
}

void RefBase::CopyScope::PointToCopies() {
  for (RefBase* ref : refs_) {
    if (!*ref || !ref->slot_->copy) continue;
    // When an object is copied, references to the original are changed so that they lead to the copy. A reference may
    // point to a base class inside the original; in the copy, this base class lies at the same distance from the
    // beginning.
    const auto distance = static_cast<char*>(ref->target_) - reinterpret_cast<char*>(ref->slot_->entity);
    Entity* copy = ref->slot_->copy;
    ref->target_ = reinterpret_cast<char*>(copy) + distance;
    ref->slot_ = &copy->Slot();
    ref->generation_ = ref->slot_->generation;
  }
  refs_.clear();
}

std::string ReadableTypeName(const char* type) {
  int status = 0;
  char* readable = abi::__cxa_demangle(type, nullptr, nullptr, &status);
  std::string name = readable ? readable : type;
  std::free(readable);
  for (const std::string_view outer : {"veloria::", "(anonymous namespace)::"}) {
    if (name.starts_with(outer)) name.erase(0, outer.size());
  }
  return name;
}

void ThrowEmptyRef(const char* type) {
  throw Error("there is no " + ReadableTypeName(type) + " here: the reference is empty or its target was destroyed");
}

}  // namespace veloria
