#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/Fields.h"

namespace veloria {

class Component;

// What the engine knows about a class of components: how to make and copy one, which notifications it needs, and which
// fields and operations scene files may use.
//
//   class CoinLabel : public Component {
//    public:
//     Ref<Text> amount;                     // found by its name "amount", unless the file names another object
//     int step = 10;
//     void OnClickPlus();
//     static void Describe(Type& type) {
//       type.Field("amount", &CoinLabel::amount);
//       type.Field("step", &CoinLabel::step);
//       type.Operation("OnClickPlus", &CoinLabel::OnClickPlus);
//     }
//   };
//   VELORIA_COMPONENT(CoinLabel)            // in the .cpp file; scene files may then say <CoinLabel step="5"/>
class Type {
 public:
  struct FieldInfo {
    std::string name;
    bool isOptional = false;
    // Reads a field's value from a scene file. If the file doesn't mention the field, `text` is null. A field that
    // refers to an object then looks for one with the field's name, and any other field keeps its default.
    std::function<void(const FieldContext&, const std::string* text, Component&)> read;
  };
  struct OperationInfo {
    std::string name;
    std::function<void(Component&, const Argument&)> call;
  };

  std::string name;
  std::vector<FieldInfo> fields;
  std::vector<OperationInfo> operations;
  int awakeOrder = 0;  // the order in which `Awake` is called: components with lower numbers come first
  bool hasUpdate = false;
  bool hasAnimate = false;
  bool hasLateUpdate = false;
  std::unique_ptr<Component> (*make)() = nullptr;
  std::unique_ptr<Component> (*copy)(const Component&) = nullptr;
  // Stores a component in `instance`, a static member of its class. Null if the class has none.
  void (*setInstance)(Component&) = nullptr;

  template <typename Owner, typename Value>
  void Field(std::string fieldName, Value Owner::* member) {
    AddField(std::move(fieldName), false, member);
  }
  // Adds a field that refers to an object or component, and may stay empty.
  template <typename Owner, typename Value>
  void OptionalField(std::string fieldName, Value Owner::* member) {
    AddField(std::move(fieldName), true, member);
  }
  // Adds a field that isn't simply a member of the component. `write` gets the text from the scene file and sets the
  // component accordingly.
  template <typename Owner>
  void Attribute(std::string fieldName, std::function<void(Owner&, const FieldContext&, const std::string&)> write) {
    fields.push_back(
        {std::move(fieldName), true,
         [write = std::move(write)](const FieldContext& context, const std::string* text, Component& component) {
           if (text) write(dynamic_cast<Owner&>(component), context, *text);
         }});
  }
  template <typename Owner>
  void Operation(std::string operationName, void (Owner::*method)()) {
    operations.push_back({std::move(operationName), [method](Component& component, const Argument&) {
                            (dynamic_cast<Owner&>(component).*method)();
                          }});
  }
  template <typename Owner, typename Value>
  void Operation(std::string operationName, void (Owner::*method)(Value)) {
    operations.push_back({std::move(operationName), [method](Component& component, const Argument& argument) {
                            (dynamic_cast<Owner&>(component).*method)(argument.As<std::remove_cvref_t<Value>>());
                          }});
  }

  // Finds an operation of this class by its name. Throws Error if there is none.
  const OperationInfo& FindOperation(std::string_view operationName) const;

  // Finds a class of components by its name in scene files. Throws Error if there is none.
  static const Type& Named(std::string_view name);
  static bool Register(const char* name, const Type& (*type)());

 private:
  template <typename Owner, typename Value>
  void AddField(std::string fieldName, bool isOptional, Value Owner::* member) {
    fields.push_back({std::move(fieldName), isOptional,
                      [member](const FieldContext& context, const std::string* text, Component& component) {
                        ReadField(context, text, dynamic_cast<Owner&>(component).*member);
                      }});
  }
};

// Describes a class of components for the engine. The description is made when it is first needed.
template <typename T>
const Type& TypeOf() {
  static const Type type = [] {
    Type made;
    made.name = ReadableTypeName(typeid(T).name());
    // The engine calls `Update` and the other functions for each frame only for components whose class overrides them.
    made.hasUpdate = !std::is_same_v<decltype(&T::Update), void (Component::*)()>;
    made.hasAnimate = !std::is_same_v<decltype(&T::Animate), void (Component::*)()>;
    made.hasLateUpdate = !std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>;
    if constexpr (requires { T::awakeOrder; }) made.awakeOrder = T::awakeOrder;
    if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) {
      made.make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
    }
    if constexpr (!std::is_abstract_v<T> && std::is_copy_constructible_v<T>) {
      made.copy = [](const Component& original) -> std::unique_ptr<Component> {
        return std::make_unique<T>(static_cast<const T&>(original));
      };
    }
    // `instance` must be public. Otherwise this condition is false, and the member stays empty.
    if constexpr (requires { requires std::same_as<decltype(T::instance), Ref<T>>; }) {
      made.setInstance = [](Component& component) { T::instance = static_cast<T&>(component); };
    }
    if constexpr (requires(Type& description) { T::Describe(description); }) T::Describe(made);
    return made;
  }();
  return type;
}

}  // namespace veloria

#define VELORIA_COMPONENT(T) \
  [[maybe_unused]] static const bool is##T##Registered = ::veloria::Type::Register(#T, &::veloria::TypeOf<T>);
