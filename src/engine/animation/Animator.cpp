/*
 * Reads graphs of named states from XML and moves an object through them. `StateGraph::Read`
 * rejects changes that name unknown states, and `Named` shares one graph among all users of a
 * name. At run time, `Animate` looks for a change that is possible now, and `Exit` and `Enter`
 * carry it out, playing the clip of the new state on the object's `Animation`.
 */
#include "engine/animation/Animator.h"

#include <pugixml.hpp>

#include "engine/Describe.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"

namespace veloria {

VELORIA_COMPONENT(Animator)

std::shared_ptr<const StateGraph> StateGraph::Named(const std::string& name) {
  static std::unordered_map<std::string, std::shared_ptr<const StateGraph>> known;
  // If reading throws, the entry stays null, so the next request tries the file again.
  auto& graph = known[name];
  if (!graph) {
    const std::string file = "animators/" + name + ".xml";
    const auto text = ReadFile(Application::AssetsFolder() + "/" + file);
    if (!text) throw Error("there is no animator " + name);
    graph = Read(*text, file);
  }
  return graph;
}

std::shared_ptr<const StateGraph> StateGraph::Read(const std::string& xml, const std::string& place) {
  pugi::xml_document document;
  if (const auto result = document.load_buffer(xml.data(), xml.size()); !result) {
    throw Error(place + ": " + result.description());
  }
  const pugi::xml_node root = document.child("animator");
  auto graph = std::make_shared<StateGraph>();
  graph->start = root.attribute("start").as_string();
  for (const pugi::xml_node node : root.children("state")) {
    const std::string clip = node.attribute("clip").as_string();
    graph->states.push_back({node.attribute("name").as_string(), clip.empty() ? nullptr : Clip::Named(clip)});
  }
  const auto check = [&](const std::string& state) {
    const auto has = [&](const State& known) { return known.name == state; };
    if (std::none_of(graph->states.begin(), graph->states.end(), has)) {
      throw Error(place + ": there is no state \"" + state + "\"");
    }
  };
  // Also catches a file without the element `animator`: its start is empty, and no state has that
  // name.
  check(graph->start);
  for (const pugi::xml_node node : root.children("change")) {
    Change change{
        node.attribute("from").as_string(), node.attribute("to").as_string(), node.attribute("on").as_string(), {}};
    // Without the attribute, `is` stays unset, which `TakeChange` must tell apart from false.
    if (const auto is = node.attribute("is")) change.is = is.as_bool();
    if (!change.from.empty()) check(change.from);
    check(change.to);
    graph->changes.push_back(std::move(change));
  }
  return graph;
}

void ReadField(const FieldContext& context, const std::string* text, std::shared_ptr<const StateGraph>& value) {
  if (!text) return;
  try {
    value = StateGraph::Named(*text);
  } catch (const Error& error) {
    context.Fail(error.what());
  }
}

void Animator::Describe(Type& type) {
  VELORIA_FIELDS(Animator, graph, entered, exited);
  VELORIA_OPERATIONS(Animator, SetTrigger);
}

Animation& Animator::Player() {
  Animation* player = GetObject().Find<Animation>();
  return player ? *player : GetObject().Add<Animation>();
}

void Animator::OnEnable() {
  if (graph) Enter(graph->start);
}

void Animator::OnDisable() {
  // Forgets triggers that no change has used; the values in `bools_` survive hiding.
  triggers_.clear();
  Exit();
}

void Animator::Enter(const std::string& state) {
  state_ = state;
  for (const StateGraph::State& known : graph->states) {
    // A state without a clip lets the previous clip play on.
    if (known.name == state && known.clip) Player().Play(known.clip);
  }
  entered.Invoke(state);
}

void Animator::Exit() {
  if (state_.empty()) return;
  // The state is already empty when the listeners of `exited` run; they get its name as the
  // argument.
  exited.Invoke(std::exchange(state_, ""));
}

bool Animator::TakeChange(const StateGraph::Change& change) {
  if (!change.from.empty() && change.from != state_) return false;
  // A name that was never set counts as false, so a change with is="false" is possible from the
  // start.
  if (change.is) return bools_[change.on] == *change.is;
  if (change.on.empty()) return !Player().IsPlaying();
  // Removes all copies: a trigger set three times causes one change, not three.
  return std::erase(triggers_, change.on) > 0;
}

void Animator::Animate() {
  if (!graph) return;
  for (const StateGraph::Change& change : graph->changes) {
    // The first possible change in the file's order wins, and one frame makes at most one. The
    // target is compared first, so that a change to the present state doesn't use up its trigger.
    if (change.to == state_ || !TakeChange(change)) continue;
    Exit();
    Enter(change.to);
    return;
  }
}

}  // namespace veloria
