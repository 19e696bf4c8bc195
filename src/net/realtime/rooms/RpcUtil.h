#pragma once

#include <functional>

#include "net/packets/InRoom.h"

namespace veloria {

class RevavIzodaroRealTimeSceneletCallbacks;

// The methods of a class of components that other players may call, and the name by which other games know the class.
//
//   const RpcMethods OnlineEventManager::rpcs = RpcMethods("OnlineSystem.Cores.OnlineEventManager")
//       .Add("OnEmojiReaction", &OnlineEventManager::OnEmojiReaction);
class RpcMethods {
 public:
  struct Method {
    std::string name;
    std::size_t parameterCount = 0;
    std::function<void(RevavIzodaroRealTimeSceneletCallbacks&, const net::Value::List&)> call;
  };

  explicit RpcMethods(std::string className) : className_(std::move(className)) {}

  template <typename Class, typename... Parameters>
  RpcMethods& Add(std::string name, void (Class::*method)(Parameters...)) {
    methods_.push_back({std::move(name), sizeof...(Parameters),
                        [method](RevavIzodaroRealTimeSceneletCallbacks& target, const net::Value::List& arguments) {
                          Call(static_cast<Class&>(target), method, arguments,
                               std::index_sequence_for<Parameters...>());
                        }});
    return *this;
  }

  const std::string& ClassName() const { return className_; }
  bool IsEmpty() const { return methods_.empty(); }
  // Finds a method that other players may call, by its name and its number of parameters. Gives null if there is none.
  const Method* Find(const std::string& name, std::size_t parameterCount) const;

 private:
  template <typename Class, typename... Parameters, std::size_t... places>
  static void Call(Class& target, void (Class::*method)(Parameters...), const net::Value::List& arguments,
                   std::index_sequence<places...>) {
    (target.*method)(Read<std::remove_cvref_t<Parameters>>(arguments[places])...);
  }

  // Converts an argument of another player's call to the parameter's type. Integers are sent in their shortest form, so
  // each integer type accepts them if the value fits.
  template <typename T>
  static T Read(const net::Value& argument) {
    if constexpr (std::is_same_v<T, net::Value>) {
      return argument;
    } else if constexpr (std::is_enum_v<T>) {
      return static_cast<T>(Read<std::underlying_type_t<T>>(argument));
    } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
      if (const auto* number = std::get_if<std::int64_t>(&argument.kind)) {
        if (std::in_range<T>(*number)) return static_cast<T>(*number);
      } else if (const auto* large = std::get_if<std::uint64_t>(&argument.kind)) {
        if (std::in_range<T>(*large)) return static_cast<T>(*large);
      }
    } else {
      if (const auto* value = std::get_if<T>(&argument.kind)) return *value;
      if constexpr (std::is_floating_point_v<T>) {
        if (const auto* number = std::get_if<std::int64_t>(&argument.kind)) return static_cast<T>(*number);
        if (const auto* single = std::get_if<float>(&argument.kind)) return *single;
      }
    }
    ThrowUnfit();
  }
  [[noreturn]] static void ThrowUnfit();

  std::string className_;
  std::vector<Method> methods_;
};

class RpcUtil {
 public:
  // Runs the method that another player has called, on the component of the method's class. Throws
  // RevavIzodaroException if there is no such class, method or component, and Error if an argument doesn't fit.
  static void Call(const net::RpcRequestPacket& rpc);
};

}  // namespace veloria
