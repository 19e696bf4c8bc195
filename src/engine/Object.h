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

// A thing in a scene: a name, a place, a rectangle, children in drawing order, and the components that give it life.
// Objects belong to their parents; hold them by Ref<Object>.
class Object final : public Entity {
 public:
  // A new, shown object without a parent belongs to the active scene.
  static Object& Create(std::string name, Object* parent = nullptr);
  // Copies the live state of any object with all that is below it: references inside point into the copy, outer ones
  // stay; run-time listeners, callbacks and routines start empty. It wakes inside this call and starts later, so the
  // caller can fill it in between. The local place is kept.
  static Object& Copy(const Object& original, Object* parent);
  // Makes an object that nothing shows and nobody owns yet; for the engine's own builders.
  static std::unique_ptr<Object> Make(std::string name);

  Object(const Object&) = delete;
  ~Object() override;

  std::string name;

  // Acts at the end of the frame. Until then loops still meet the object, but searches for a free place or a first
  // child skip it. Twice is harmless.
  void Destroy();
  void DestroyChildren();
  bool IsDying() const override;

  // --- Shown and hidden ---
  void SetActive(bool isActive);
  bool IsActive() const { return isActive_; }  // its own flag
  bool IsShown() const { return isShown_; }    // with all its parents

  // --- The tree ---
  Object* Parent() const { return parent_; }
  Object& Root();
  // The nearest parents last, e.g. "table/player01/name".
  std::string Path() const;
  // By default the object stays where it is on the screen.
  void SetParent(Object* parent, bool keepsPlace = true);
  // Those of this moment: a loop over them may move, add and destroy children.
  std::vector<Object*> Children() const;
  std::size_t ChildCount() const { return children_.size(); }
  Object& Child(int index) const;
  // The first child that is not being destroyed, or null.
  Object* FirstChild() const;
  bool IsFree() const { return !FirstChild(); }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void MoveFirst() { SetSiblingIndex(0); }       // drawn below its siblings
  void MoveLast() { SetSiblingIndex(1 << 30); }  // drawn above them
  // The nearest object below with this name; "panel/label" looks for the label below the panel. Null when missing.
  Object* Find(std::string_view path) const;
  // The same, but throws Error when it is missing.
  Object& Get(std::string_view path) const;

  // --- Components ---
  // Wakes inside the call when the object is shown.
  template <typename T>
  T& Add() {
    return static_cast<T&>(AddComponent(TypeOf<T>()));
  }
  Component& AddComponent(const Type& type);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }
  // On this object; null when it has none. One that is being destroyed doesn't count.
  template <typename T>
  T* Find() const {
    for (const auto& component : components_) {
      T* found = dynamic_cast<T*>(component.get());
      if (found && !IsLeaving(*component)) return found;
    }
    return nullptr;
  }
  template <typename T>
  T& Get() const {
    if (T* found = Find<T>()) return *found;
    ThrowMissing(typeid(T).name());
  }
  // On this object or the nearest parent that has one.
  template <typename T>
  T* FindAbove() const {
    for (const Object* object = this; object; object = object->parent_) {
      if (T* found = object->Find<T>()) return found;
    }
    return nullptr;
  }
  // On this object or the first below that has one, hidden ones too.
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

  // --- Place. Local values are relative to the parent; the pivot is the point that they place. ---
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

  // On the canvas, whose middle is (0, 0).
  Vec3 Position() const { return WorldMatrix().origin; }
  void SetPosition(Vec3 position);
  Quaternion Rotation() const;
  void SetRotation(const Quaternion& rotation);
  Matrix WorldMatrix() const;

  // --- Rectangle. Valid on hidden objects too. ---
  Vec2 Size() const;
  void SetSize(Vec2 size);
  // The part of the object that its position places: (0, 0) lower left, (1, 1) upper right.
  Vec2 Pivot() const { return pivot_; }
  void SetPivot(Vec2 pivot) { pivot_ = pivot; }
  // The parts of the parent that the rectangle keeps to. Apart, they stretch it: its size is then the difference.
  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  void SetAnchors(Vec2 min, Vec2 max);
  // From the anchor to the pivot.
  Vec2 AnchoredPosition() const { return position_.Xy(); }
  void SetAnchoredPosition(Vec2 position) { position_ = {position, position_.z}; }
  Vec2 SizeDelta() const { return sizeDelta_; }
  void SetSizeDelta(Vec2 delta) { sizeDelta_ = delta; }
  // Around the pivot, in local units; and the upright box around it on the canvas.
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
  static bool IsLeaving(const Component& component);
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
