#pragma once

#include <map>

#include "chat/pins/PinRow.h"

namespace veloria {

// Shows the notices that moderators have pinned above the public chat, one of each kind.
class PinHelper : public Component {
 public:
  // Shows a pinned notice in place of the last one of its kind. If the notice isn't active any more, hides it instead.
  void SetPinData(const PinData& pin);
  // Shows these pinned notices above the chat, and removes all others.
  void SetAll(const std::vector<PinData>& pins);
  void UnpinMessage(PinType unpinType);  // removes the pinned notice of this kind; `None` removes all
  PinType GetLastPinType() const;

  void Update() override;
  static void Describe(Type& type);

 private:
  struct Shown {
    std::string createdAt;
    Ref<PinRow> row;
  };
  void Build(const PinData& pin);
  static void Remove(Shown& shown);

  std::map<PinType, Shown> pins_;
  Ref<Object> content_;
};

}  // namespace veloria
