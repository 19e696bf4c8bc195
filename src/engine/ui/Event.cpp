/*
 * Turns the text that a scene file attaches to an event into calls that can be run later. Each
 * call is resolved while it is read: first its argument, then the object, the component and the
 * operation. A wrong name is therefore reported at reading, not when the event is raised.
 */
#include "engine/ui/Event.h"

#include <charconv>

#include "base/Numbers.h"
#include "base/Trim.h"

namespace veloria {

namespace {

// Finds a component by the name of its class: on the object `from`, on the objects that contain it, or anywhere in its
// scene.
Component* FindByType(Object& from, std::string_view type) {
  const auto on = [&](const Object& object) -> Component* {
    for (const auto& component : object.Components()) {
      if (component->GetType().name == type) return component.get();
    }
    return nullptr;
  };
  // The nearest match wins, so a component on the object or around it is preferred to one of the
  // same class elsewhere in the scene.
  for (Object* object = &from; object; object = object->Parent()) {
    if (Component* found = on(*object)) return found;
  }
  for (Component* component : from.Root().AllBelow<Component>()) {
    if (component->GetType().name == type) return component;
  }
  return nullptr;
}

Argument ReadArgument(const FieldContext& context, std::string_view text) {
  const char* end = text.data() + text.size();
  if (text == "true" || text == "false") return {text == "true"};
  int integer = 0;
  // A number must use up the whole text. For "0.5" this stops at the point, so the text is read as
  // a fraction below.
  if (const auto [rest, error] = std::from_chars(text.data(), end, integer); error == std::errc() && rest == end) {
    return {integer};
  }
  float number = 0;
  if (const auto [rest, error] = ReadFraction(text.data(), end, number); error == std::errc() && rest == end) {
    return {number};
  }
  // The length test keeps a single quote mark from counting as both the opening and the closing
  // one.
  if (text.size() >= 2 && text.front() == '\'' && text.back() == '\'') {
    return {std::string(text.substr(1, text.size() - 2))};
  }
  if (text.starts_with('@')) {
    const std::string path(text.substr(1));
    return {Ref<Object>(context.FindObject(&path))};
  }
  context.Fail("\"" + std::string(text) + "\" should be true, false, a number, 'text' or @object");
}

BoundCall ReadCall(const FieldContext& context, std::string_view text) {
  BoundCall call;
  const std::size_t bracket = text.find('(');
  if (bracket != std::string_view::npos) {
    if (text.back() != ')') context.Fail("\"" + std::string(text) + "\" lacks its closing bracket");
    const std::string_view argument = Trim(text.substr(bracket + 1, text.size() - bracket - 2));
    // Empty brackets leave the argument unset, just as missing ones do, and Run then passes the
    // event's value.
    if (!argument.empty()) call.argument = ReadArgument(context, argument);
    // The argument is cut off before the colon and the dot are looked for, so that those in 0.5 or
    // a quoted text aren't taken for separators.
    text = text.substr(0, bracket);
  }
  Object* from = context.owner;
  if (const std::size_t colon = text.find(':'); colon != std::string_view::npos) {
    const std::string path(text.substr(0, colon));
    from = context.FindObject(&path);
    text.remove_prefix(colon + 1);
  }
  const std::size_t dot = text.find('.');
  if (dot == std::string_view::npos) context.Fail("\"" + std::string(text) + "\" should be Component.Operation");
  const std::string_view type = text.substr(0, dot);
  Component* target = FindByType(*from, type);
  if (!target) context.Fail("there is no " + std::string(type) + " in this scene");
  call.target = target;
  try {
    call.operation = &target->GetType().FindOperation(text.substr(dot + 1));
  } catch (const Error& error) {
    context.Fail(error.what());
  }
  return call;
}

}  // namespace

void BoundCall::Run(const Argument& told) const { operation->call(*target, argument ? *argument : told); }

std::vector<BoundCall> ReadBoundCalls(const FieldContext& context, const std::string& text) {
  std::vector<BoundCall> calls;
  // For "A.B;C.D" begin is 0, then 4, then 8, which ends the loop. Empty parts, such as after a
  // last semicolon, are skipped.
  for (std::size_t begin = 0; begin <= text.size();) {
    const std::size_t end = std::min(text.find(';', begin), text.size());
    const std::string_view one = Trim(std::string_view(text).substr(begin, end - begin));
    if (!one.empty()) calls.push_back(ReadCall(context, one));
    begin = end + 1;
  }
  return calls;
}

}  // namespace veloria
