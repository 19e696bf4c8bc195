/*
 * Runs a call from another player's game on a local component. The class is looked up by name
 * among the classes whose components have been seen so far, then the method by name and number of
 * arguments. The table of targets lasts from one call to the next and is brought up to date at the
 * start of each.
 */
#include "net/realtime/rooms/RpcUtil.h"

#include "engine/World.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

namespace {

// For each class whose methods other players' games can call: the component on which these methods run. It is the first
// one that was found, as long as it exists.
std::map<const RpcMethods*, Ref<RevavIzodaroRealTimeSceneletCallbacks>> targets;

// Entries are never removed. A class whose last component is gone is therefore still known, and a
// call to it fails for want of a component, not of a class.
void UpdateTargets() {
  for (auto* component : World::Get().All<RevavIzodaroRealTimeSceneletCallbacks>()) {
    if (!component->Rpcs()) continue;
    auto& target = targets[component->Rpcs()];
    // An entry is empty when it has just been created or when its component no longer exists; only
    // then does another component take over.
    if (!target) target = component;
  }
}

// Describes the arguments for the error message: a string and an integer give "(String,Integer)".
// The names are picked by the variant's index, so they must stay in the order of its alternatives.
std::string KindsOf(const std::optional<net::Value::List>& parameters) {
  static constexpr const char* names[] = {"Null",   "Boolean", "Integer", "Integer", "Single",
                                          "Double", "String",  "Bytes",   "List",    "Map"};
  if (!parameters || parameters->empty()) return "()";
  std::string kinds = "(";
  for (const net::Value& parameter : *parameters) kinds += std::string(names[parameter.kind.index()]) + ",";
  kinds.pop_back();
  return kinds + ")";
}

}  // namespace

// Methods of the same name are told apart only by their number of parameters. If both are equal,
// the one added first wins.
const RpcMethods::Method* RpcMethods::Find(const std::string& name, std::size_t parameterCount) const {
  for (const Method& method : methods_) {
    if (method.name == name && method.parameterCount == parameterCount) return &method;
  }
  return nullptr;
}

void RpcMethods::ThrowUnfit() { throw Error("An argument of a call doesn't fit its parameter"); }

void RpcUtil::Call(const net::RpcRequestPacket& rpc) {
  UpdateTargets();
  const std::string className = rpc.fullMethodName.value_or("");
  const std::string functionName = rpc.functionName.value_or("");
  const auto found = std::find_if(targets.begin(), targets.end(),
                                  [&](const auto& target) { return target.first->ClassName() == className; });
  if (found == targets.end() || found->first->IsEmpty()) {
    throw RevavIzodaroException("this Type " + className + " Have No RevavIzodaroRPC");
  }
  const net::Value::List arguments = rpc.functionParameters.value_or(net::Value::List());
  const RpcMethods::Method* const method = found->first->Find(functionName, arguments.size());
  if (!method) {
    throw RevavIzodaroException("Function " + functionName + " " + KindsOf(rpc.functionParameters) +
                                " Not Found! .You Must Set RevavIzodaroRPC Attribute For Your Function");
  }
  if (!found->second) {
    throw RevavIzodaroException("no RevavIzodaroSceneletCallbacks Exist for Function With Name " + functionName);
  }
  // Find has matched the number of arguments, so each parameter has an argument to read.
  method->call(*found->second, arguments);
}

}  // namespace veloria
