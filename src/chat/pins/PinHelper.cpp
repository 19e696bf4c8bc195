#include "chat/pins/PinHelper.h"

#include "base/Log.h"
#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/Parts.h"
#include "chat/pins/OfferPin.h"
#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Layout.h"

namespace veloria {

VELORIA_COMPONENT(PinHelper)

namespace {

const char* TemplateOf(PinType type) {
  if (OfferPin::IsOffer(type)) return "chat/pin-offer";
  return type == PinType::LiveGame ? "chat/pin-game" : type == PinType::Video ? "chat/pin-video" : "chat/pin";
}

}  // namespace

void PinHelper::Describe(Type& type) { VELORIA_FIELDS(PinHelper, content_); }

// The pinned notices may cover less than half of the chat, so that there is room for the messages. If there are more,
// the player can scroll them.
void PinHelper::Update() {
  constexpr float mostOfRoom = 0.45f;
  const auto top = [](const Object& object) {
    return object.LocalPosition().y + object.LocalRect().y + object.Size().y;
  };
  const float room = top(GetObject()) - top(GetObject().FindAbove<Chat>()->input->GetObject());
  const bool isEmpty = GetLastPinType() == PinType::None;
  const float height = isEmpty ? 0 : std::min(room * mostOfRoom, content_->Size().y);
  if (std::abs(height - GetObject().Size().y) < 1) return;
  GetObject().SetSize({GetObject().Size().x, height});
  // Moves the messages below the pinned notices at once. Otherwise they would jump in the next frame.
  LayoutNow(*GetObject().Parent());
}

void PinHelper::SetPinData(const PinData& pin) {
  if (pin.type == PinType::None || pin.type > PinType::Souvenirs) return UnpinMessage(PinType::None);
  Shown& shown = pins_[pin.type];
  if (!pin.isActive) return chat::Show(shown.row, false);
  if (shown.createdAt.empty() || shown.createdAt != pin.CreatedAt()) Build(pin);
}

void PinHelper::Build(const PinData& pin) {
  Object& object = Instantiate(TemplateOf(pin.type), content_.Get());
  PinRow& row = object.Get<PinRow>();
  bool isShown = false;
  log::Guard("Pin", [&] { isShown = row.SetData(pin); });
  // A notice about an offer that is no longer for sale isn't shown. The earlier notice of the same kind then stays
  // above the chat.
  if (!isShown && OfferPin::IsOffer(pin.type)) return object.Destroy();
  Shown& shown = pins_[pin.type];
  Remove(shown);
  if (!isShown) return object.Destroy();
  shown = {pin.CreatedAt(), row};
  object.SetActive(true);
}

void PinHelper::SetAll(const std::vector<PinData>& pins) {
  for (auto& [type, shown] : pins_) {
    if (std::ranges::find(pins, type, &PinData::type) == pins.end()) Remove(shown);
  }
  for (const PinData& pin : pins) SetPinData(pin);
}

void PinHelper::UnpinMessage(PinType unpinType) {
  for (auto& [type, shown] : pins_) {
    if (unpinType != PinType::None && unpinType != type) continue;
    Remove(shown);
  }
}

void PinHelper::Remove(Shown& shown) {
  if (shown.row) {
    shown.row->Close();
    shown.row->GetObject().Destroy();
  }
  shown = {};
}

PinType PinHelper::GetLastPinType() const {
  for (const PinType type :
       {PinType::Souvenirs, PinType::Video, PinType::CountDown, PinType::Vote, PinType::DozuRizMessage,
        PinType::VelorOfferFive, PinType::VelorOfferFour, PinType::VelorOfferThree, PinType::VelorOfferTwo,
        PinType::VelorOffer, PinType::LiveGame, PinType::Voice, PinType::Text}) {
    const auto found = pins_.find(type);
    if (found != pins_.end() && found->second.row && found->second.row->GetObject().IsActive()) return type;
  }
  return PinType::None;
}

}  // namespace veloria
