/*
 * Keeps a table from the names of component classes to functions that return their descriptions,
 * which are made only when such a function is called.
 */
#include "engine/Type.h"

#include "engine/Component.h"
#include "engine/DescribeAhead.h"

namespace veloria {

namespace {

using TypeGetter = const Type& (*)();

std::unordered_map<std::string, TypeGetter>& Registered() {
  // Being local, the table exists as soon as the first static initialiser registers a class.
  static std::unordered_map<std::string, TypeGetter> types;
  return types;
}

}  // namespace

bool Type::Register(const char* name, TypeGetter type) { return Registered().emplace(name, type).second; }

bool DescribeAnotherType() {
  // Set at the first call, so all classes must be registered by then: a later insertion could
  // invalidate the iterator.
  static auto next = Registered().begin();
  if (next == Registered().end()) return false;
  (next++)->second();
  return true;
}

const Type& Type::Named(std::string_view name) {
  const auto found = Registered().find(std::string(name));
  if (found == Registered().end()) throw Error("there is no component " + std::string(name));
  return found->second();
}

const Type::OperationInfo& Type::FindOperation(std::string_view operationName) const {
  for (const OperationInfo& operation : operations) {
    if (operation.name == operationName) return operation;
  }
  throw Error(name + " has no operation " + std::string(operationName));
}

}  // namespace veloria
