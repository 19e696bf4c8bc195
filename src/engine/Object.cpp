/*
 * Keeps the tree of scene objects: it creates, copies, moves, shows, hides and finds them. A
 * parent owns its children and components through unique_ptr, while `parent_` is a plain pointer
 * back. Created, copied and moved objects enter the tree through `Attach`, which hands the
 * parent's shown state to `UpdateShown`; that settles the components of objects which have just
 * become shown or hidden. `Destroy` only marks an object and queues it in the World, so the lists
 * of children don't change during the call.
 */
#include "engine/Object.h"

#include "engine/Component.h"
#include "engine/World.h"

namespace veloria {

namespace {

// Copies an object with everything below it. `slots` lists the objects and components that already have copies.
struct Copying {
  RefBase::CopyScope refs;
  std::vector<RefSlot*> slots;

  void Note(const Entity& original, Entity& copy) {
    if (RefSlot* slot = original.UsedSlot()) {
      slot->copy = &copy;
      slots.push_back(slot);
    }
  }
  // The slots must hold the copies' addresses until the references are redirected. Clearing them
  // afterwards keeps a later copy from meeting old addresses.
  void Finish() {
    refs.PointToCopies();
    for (RefSlot* slot : slots) slot->copy = nullptr;
  }
};

// Set only while `Copy` runs `CopyTree`, which uses it at each level of its recursion and so can't
// be called from elsewhere.
Copying* copying = nullptr;

}  // namespace

std::unique_ptr<Object> Object::Make(std::string name) { return std::unique_ptr<Object>(new Object(std::move(name))); }

Object& Object::Create(std::string name, Object* parent) {
  std::unique_ptr<Object> made = Make(std::move(name));
  Object& object = *made;
  (parent ? *parent : World::Get().ActiveScene()).Attach(std::move(made));
  return object;
}

Object& Object::Copy(const Object& original, Object* parent) {
  std::unique_ptr<Object> made;
  {
    Copying present;
    copying = &present;
    try {
      made = original.CopyTree();
    } catch (...) {
      copying = nullptr;
      present.Finish();
      throw;
    }
    // The bookkeeping ends before the copy is attached, because attaching can wake components,
    // whose code may copy objects itself.
    copying = nullptr;
    present.Finish();
  }
  Object& copy = *made;
  (parent ? *parent : World::Get().ActiveScene()).Attach(std::move(made));
  return copy;
}

std::unique_ptr<Object> Object::CopyTree() const {
  std::unique_ptr<Object> copy = Make(name);
  copying->Note(*this, *copy);
  // `isShown_` is not copied, so the copy starts hidden, and `Attach` wakes its components if the
  // new parent is shown.
  copy->isActive_ = isActive_;
  copy->position_ = position_;
  copy->rotation_ = rotation_;
  copy->scale_ = scale_;
  copy->sizeDelta_ = sizeDelta_;
  copy->pivot_ = pivot_;
  copy->anchorMin_ = anchorMin_;
  copy->anchorMax_ = anchorMax_;
  copy->components_.reserve(components_.size());
  for (const auto& component : components_) {
    if (!component->type_->copy) throw Error(Path() + ": " + component->type_->name + " can't be copied");
    std::unique_ptr<Component> made = component->type_->copy(*component);
    made->object_ = copy.get();
    made->type_ = component->type_;
    copying->Note(*component, *made);
    copy->components_.push_back(std::move(made));
  }
  copy->children_.reserve(children_.size());
  for (const auto& child : children_) {
    if (child->isDying_) continue;
    std::unique_ptr<Object> made = child->CopyTree();
    made->parent_ = copy.get();
    copy->children_.push_back(std::move(made));
  }
  return copy;
}

Object::Object(std::string name) : name(std::move(name)) {}
Object::~Object() = default;

void Object::Destroy() {
  if (isDying_) return;
  isDying_ = true;
  World::Get().dyingObjects_.push_back(this);
}

void Object::DestroyChildren() {
  for (const auto& child : children_) child->Destroy();
}

bool Object::IsDying() const {
  for (const Object* object = this; object; object = object->parent_) {
    if (object->isDying_) return true;
  }
  return false;
}

// --- Shown and hidden ---

void Object::SetActive(bool isActive) {
  if (isActive_ == isActive) return;
  isActive_ = isActive;
  if (parent_) UpdateShown(parent_->isShown_);
}

void Object::UpdateShown(bool isParentShown) {
  // Shows or hides all objects of the tree first and tells their components afterwards, so that each component finds
  // the whole tree in its new state.
  std::vector<Component*> told;
  const auto change = [&](const auto& self, Object& object, bool isShown) -> void {
    // An object whose state doesn't change ends the descent, because everything below it already
    // agrees with that state. An inactive child therefore stays untouched when its parent appears.
    if (object.isShown_ == isShown) return;
    object.isShown_ = isShown;
    for (const auto& component : object.components_) told.push_back(component.get());
    for (const auto& child : object.children_) self(self, *child, isShown && child->isActive_);
  };
  change(change, *this, isParentShown && isActive_);
  const auto wakesEarlier = [](const Component* a, const Component* b) {
    return a->type_->awakeOrder < b->type_->awakeOrder;
  };
  // Only showing needs the order by `awakeOrder`, lowest first. The stable sort keeps parents
  // before their children where the values are equal.
  if (isShown_ && !std::is_sorted(told.begin(), told.end(), wakesEarlier)) {
    std::stable_sort(told.begin(), told.end(), wakesEarlier);
  }
  for (Component* component : told) component->Settle();
}

// --- The tree ---

Object& Object::Root() {
  Object* object = this;
  while (object->parent_) object = object->parent_;
  return *object;
}

// The root's name appears only in the path of the root itself: a label in a panel directly below
// the root gives "panel/label".
std::string Object::Path() const { return parent_ && parent_->parent_ ? parent_->Path() + "/" + name : name; }

std::unique_ptr<Object> Object::Detach() {
  auto& siblings = parent_->children_;
  const auto place =
      std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; });
  // Taking ownership first keeps `erase` from destroying the object. `isShown_` keeps its old
  // value, so a following `Attach` settles components only if the new parent changes that value.
  std::unique_ptr<Object> self = std::move(*place);
  siblings.erase(place);
  parent_ = nullptr;
  return self;
}

void Object::Attach(std::unique_ptr<Object> child) {
  Object& object = *child;
  object.parent_ = this;
  children_.push_back(std::move(child));
  // This comes last, so that components woken here find the object already in its parent's list.
  object.UpdateShown(isShown_);
}

void Object::SetParent(Object* parent, bool keepsPlace) {
  if (!parent) parent = &World::Get().ActiveScene();
  if (parent == parent_) return;
  if (!parent_) throw Error("the root " + name + " can't have a parent");
  // A parent from below this object would close a loop, and walks up the tree, such as the one in
  // `IsDying`, would not end.
  for (const Object* above = parent; above; above = above->parent_) {
    if (above == this) throw Error(Path() + " can't be moved below itself");
  }
  const Matrix before = WorldMatrix();
  const Quaternion turn = Rotation();
  const auto scaleOf = [](const Matrix& m) { return Vec3(m.right.Length(), m.up.Length(), m.forward.Length()); };
  parent->Attach(Detach());
  if (!keepsPlace) return;
  SetPosition(before.origin);
  SetRotation(turn);
  const Vec3 outer = scaleOf(parent->WorldMatrix());
  const Vec3 inner = scaleOf(before);
  const auto part = [](float a, float b) { return b == 0 ? 0 : a / b; };
  // The lengths of the matrix axes serve as scales on the canvas: an object of scale 2 below a
  // parent of scale 0.5 gets the local scale 4. A parent axis of length 0 gives 0 instead of a
  // division by zero.
  scale_ = {part(inner.x, outer.x), part(inner.y, outer.y), part(inner.z, outer.z)};
}

std::vector<Object*> Object::Children() const {
  std::vector<Object*> children;
  children.reserve(children_.size());
  for (const auto& child : children_) children.push_back(child.get());
  return children;
}

Object& Object::Child(int index) const {
  if (index < 0 || static_cast<std::size_t>(index) >= children_.size()) {
    throw Error(Path() + " has " + std::to_string(children_.size()) + " children, none at " + std::to_string(index));
  }
  return *children_[static_cast<std::size_t>(index)];
}

Object* Object::FirstChild() const {
  for (const auto& child : children_) {
    if (!child->isDying_) return child.get();
  }
  return nullptr;
}

int Object::SiblingIndex() const {
  if (!parent_) return 0;
  const auto& siblings = parent_->children_;
  return static_cast<int>(
      std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; }) -
      siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  const int from = SiblingIndex();
  // Clamping lets `MoveLast` pass a huge index. The rotation then shifts the siblings in between
  // by one place: in A B C D, moving A to 2 gives B C A D, and moving D to 1 gives A D B C.
  const int to = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  const auto begin = siblings.begin();
  if (from < to) std::rotate(begin + from, begin + from + 1, begin + to + 1);
  if (to < from) std::rotate(begin + to, begin + from, begin + from + 1);
}

Object* Object::Find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  if (slash != std::string_view::npos) {
    // Only the nearest match for the first name is followed. If the rest of the path isn't below
    // it, other objects with that name aren't tried.
    const Object* first = Find(path.substr(0, slash));
    return first ? first->Find(path.substr(slash + 1)) : nullptr;
  }
  // Searches the children level by level, so that the nearest object with the wanted name is found.
  std::vector<const Object*> level{this};
  while (!level.empty()) {
    std::vector<const Object*> next;
    for (const Object* object : level) {
      for (const auto& child : object->children_) {
        if (child->isDying_) continue;
        if (child->name == path) return child.get();
        next.push_back(child.get());
      }
    }
    level = std::move(next);
  }
  return nullptr;
}

Object& Object::Get(std::string_view path) const {
  if (Object* found = Find(path)) return *found;
  throw Error(Path() + " has no object \"" + std::string(path) + "\" below it");
}

// --- Components ---

Component& Object::AddComponent(const Type& type) {
  if (!type.make) throw Error(type.name + " can't be made");
  components_.push_back(type.make());
  Component& component = *components_.back();
  // Owner and type must be set before `Settle`, which wakes the component at once if the object is
  // shown. The reference stays valid even if `components_` grows meanwhile, because the list holds
  // pointers.
  component.object_ = this;
  component.type_ = &type;
  component.Settle();
  return component;
}

void Object::ThrowMissing(const char* type) const { throw Error(Path() + " has no " + ReadableTypeName(type)); }

}  // namespace veloria
