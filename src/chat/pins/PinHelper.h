#pragma once

#include <map>

#include "chat/pins/PinRow.h"

namespace veloria {

// The pins above the public chat, one of each kind.
class PinHelper : public Component {
 public:
  // Shows a pin, or hides the one of its kind. If the same pin comes again, nothing changes.
  void SetPinData(const PinData& pin);
  // Shows exactly these pins above the chat: all others were removed while the player was away from it.
  void SetAll(const std::vector<PinData>& pins);
  void UnpinMessage(PinType unpinType);  // removes the pin of this kind; `None` removes all pins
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
