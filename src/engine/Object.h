#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"
#include "engine/Type.h"

namespace veloria {

class Component;

// A thing in a scene. It has a name, a place, a rectangle, children in drawing order, and components that give it its
// behaviour. An object belongs to its parent. Other code refers to it by a Ref<Object>.
class Object final : public Entity {
 public:
  // Creates an object, which is shown. Without a parent it belongs to the active scene.
  static Object& Create(std::string name, Object* parent = nullptr);
  // Copies an object in its present state, with everything below it. References to objects inside the copied tree lead
  // to the copies, and other references stay as they are. Listeners that were added at run time, callbacks and routines
  // are not copied. The copy's `Awake` is called before this function returns, and its `Start` later, so the caller can
  // fill the copy in between. It keeps its place relative to the parent.
  static Object& Copy(const Object& original, Object* parent);
  // Makes a hidden object that doesn't belong to any scene or parent yet. Only the engine itself needs this.
  static std::unique_ptr<Object> Make(std::string name);

  Object(const Object&) = delete;
  ~Object() override;

  std::string name;

  // Destroys the object at the end of the frame. Until then loops still find it, but searches for a free place or a
  // first child skip it. A second call has no effect.
  void Destroy();
  void DestroyChildren();
  bool IsDying() const override;

  // --- Shown and hidden ---
  void SetActive(bool isActive);
  bool IsActive() const { return isActive_; }  // whether the object itself is active, even if one of its parents isn't
  bool IsShown() const { return isShown_; }    // whether the object and all its parents are active

  // --- The tree ---
  Object* Parent() const { return parent_; }
  Object& Root();
  // The names of the object and its parents, such as "table/player01/name".
  std::string Path() const;
  // Moves the object to another parent. By default the object keeps its position on the screen.
  void SetParent(Object* parent, bool keepsPlace = true);
  // A copy of the list of children, so that a loop over it may move, add and destroy children.
  std::vector<Object*> Children() const;
  std::size_t ChildCount() const { return children_.size(); }
  Object& Child(int index) const;
  // The first child that isn't about to be destroyed; null if there is none.
  Object* FirstChild() const;
  bool IsFree() const { return !FirstChild(); }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void MoveFirst() { SetSiblingIndex(0); }       // draws the object below all other children of its parent
  void MoveLast() { SetSiblingIndex(1 << 30); }  // draws the object above all other children of its parent
  // Finds the nearest object below this one with that name. "panel/label" stands for the label below the panel. Gives
  // null if there is none.
  Object* Find(std::string_view path) const;
  // Finds an object by its name below this one, as `Find` does, but throws Error if there is none.
  Object& Get(std::string_view path) const;

  // --- Components. If the object is shown, a new component is woken inside the call that adds it. ---
  template <typename T>
  T& Add() {
    return static_cast<T&>(AddComponent(TypeOf<T>()));
  }
  Component& AddComponent(const Type& type);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }
  // Finds a component of this object, or gives null.
  template <typename T>
  T* Find() const {
    for (const auto& component : components_) {
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }
  template <typename T>
  T& Get() const {
    if (T* found = Find<T>()) return *found;
    ThrowMissing(typeid(T).name());
  }
  // Finds a component on this object or on the nearest parent that has one.
  template <typename T>
  T* FindAbove() const {
    for (const Object* object = this; object; object = object->parent_) {
      if (T* found = object->Find<T>()) return found;
    }
    return nullptr;
  }
  // Finds a component on this object or on the first object below that has one. Hidden objects are searched, too.
  template <typename T>
  T* FindBelow() const {
    if (T* found = Find<T>()) return found;
    for (const auto& child : children_) {
      if (T* found = child->FindBelow<T>()) return found;
    }
    return nullptr;
  }
  template <typename T>
  std::vector<T*> AllBelow() const {
    std::vector<T*> all;
    CollectBelow(all);
    return all;
  }

  // --- Place. Local values are relative to the parent. They tell where the object's pivot lies. ---
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  const Quaternion& LocalRotation() const { return rotation_; }
  void SetLocalRotation(const Quaternion& rotation) { rotation_ = rotation; }
  Vec3 LocalEuler() const { return rotation_.ToEuler(); }
  void SetLocalEuler(Vec3 degrees) { rotation_ = Quaternion::FromEuler(degrees); }
  Vec3 LocalScale() const { return scale_; }
  void SetLocalScale(Vec3 scale) { scale_ = scale; }
  void SetLocalScale(float scale) { scale_ = {scale, scale, scale}; }
  Matrix LocalMatrix() const { return Matrix::From(LocalPosition(), rotation_, scale_); }

  // The object's position on the canvas. The middle of the canvas is (0, 0).
  Vec3 Position() const { return WorldMatrix().origin; }
  void SetPosition(Vec3 position);
  Quaternion Rotation() const;
  void SetRotation(const Quaternion& rotation);
  Matrix WorldMatrix() const;

  // --- Rectangle. It is also valid while the object is hidden. ---
  Vec2 Size() const;
  void SetSize(Vec2 size);
  // The point of the object that lies at the object's position: (0, 0) is its lower left corner, and (1, 1) its upper
  // right one.
  Vec2 Pivot() const { return pivot_; }
  void SetPivot(Vec2 pivot) { pivot_ = pivot; }
  // The two points of the parent to which the object's lower left and upper right corners are tied. If these points
  // differ, the object grows and shrinks with the parent. (0, 0) is the parent's lower left corner, and (1, 1) its
  // upper right one.
  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  void SetAnchors(Vec2 min, Vec2 max);
  // The position of the object's pivot, measured from its anchor.
  Vec2 AnchoredPosition() const { return position_.Xy(); }
  void SetAnchoredPosition(Vec2 position) { position_ = {position, position_.z}; }
  Vec2 SizeDelta() const { return sizeDelta_; }
  void SetSizeDelta(Vec2 delta) { sizeDelta_ = delta; }
  // `LocalRect` is the object's rectangle in its own units, with the pivot at (0, 0). `WorldRect` is the smallest
  // upright rectangle on the canvas that contains the object.
  Rect LocalRect() const;
  Rect WorldRect() const;

 private:
  friend class World;
  explicit Object(std::string name);
  std::unique_ptr<Object> CopyTree() const;
  std::unique_ptr<Object> Detach();
  void Attach(std::unique_ptr<Object> child);
  void UpdateShown(bool isParentShown);
  Vec2 AnchorPoint() const;
  [[noreturn]] void ThrowMissing(const char* type) const;
  template <typename T>
  void CollectBelow(std::vector<T*>& all) const {
    for (const auto& component : components_) {
      if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    }
    for (const auto& child : children_) child->CollectBelow(all);
  }

  Object* parent_ = nullptr;
  bool isActive_ = true;
  bool isShown_ = false;
  bool isDying_ = false;
  Vec3 position_;
  Quaternion rotation_;
  Vec3 scale_{1, 1, 1};
  Vec2 sizeDelta_{100, 100};
  Vec2 pivot_{0.5f, 0.5f};
  Vec2 anchorMin_{0.5f, 0.5f};
  Vec2 anchorMax_{0.5f, 0.5f};
  std::vector<std::unique_ptr<Component>> components_;
  std::vector<std::unique_ptr<Object>> children_;
};

template <typename T>
void ReadField(const FieldContext& context, const std::string* text, Ref<T>& value) {
  Object* object = context.FindObject(text);
  if (!object) return;
  T* component = object->Find<T>();
  if (!component) FailForMissingComponent(context, *object, typeid(T).name());
  value = component;
}

}  // namespace veloria
