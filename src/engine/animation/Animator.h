#pragma once

#include <map>

#include "engine/animation/Animation.h"

namespace veloria {

// A few named states, each with a clip, and the changes between them. They are read from assets/animators/NAME.xml:
//
//   <animator start="closed">
//     <state name="closed"/>
//     <state name="open" clip="popup-open"/>
//     <change from="closed" to="open" on="open"/>          <!-- a trigger, which the change uses up -->
//     <change from="open" to="closed" on="isShown" is="false"/>
//     <change from="open" to="closed"/>                    <!-- when the clip has ended -->
//   </animator>
struct StateGraph {
  struct State {
    std::string name;
    std::shared_ptr<const Clip> clip;
  };
  struct Change {
    // The name of the state from which this change is possible; if empty, it is possible from every state.
    std::string from;
    std::string to;
    std::string on;
    std::optional<bool> is;
  };
  std::string start;
  std::vector<State> states;
  std::vector<Change> changes;

  static std::shared_ptr<const StateGraph> Named(const std::string& name);
  static std::shared_ptr<const StateGraph> Read(const std::string& xml, const std::string& place);
};

void ReadField(const FieldContext& context, const std::string* text, std::shared_ptr<const StateGraph>& value);

// Plays the animations of an object that has several states, such as open and closed. `entered` and `exited` tell which
// state begins or ends. When the object is hidden, its state ends, and when it is shown again, it begins with the first
// state.
class Animator : public Component {
 public:
  std::shared_ptr<const StateGraph> graph;
  Event<std::string> entered;
  Event<std::string> exited;

  void SetTrigger(const std::string& name) { triggers_.push_back(name); }
  void ResetTrigger(const std::string& name) { std::erase(triggers_, name); }
  void SetBool(const std::string& name, bool value) { bools_[name] = value; }
  const std::string& State() const { return state_; }
  bool IsIn(const std::string& state) const { return state_ == state; }

  void OnEnable() override;
  void OnDisable() override;
  void Animate() override;
  static void Describe(Type& type);

 private:
  void Enter(const std::string& state);
  void Exit();
  // Whether the animator changes its state in this way now. Uses up the trigger for which the change has waited.
  bool TakeChange(const StateGraph::Change& change);
  Animation& Player();

  std::string state_;
  std::vector<std::string> triggers_;
  std::map<std::string, bool> bools_;
};

}  // namespace veloria
