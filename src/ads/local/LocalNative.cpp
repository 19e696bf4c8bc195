#include "ads/local/LocalNative.h"

namespace veloria {

void LocalNative::Load() {
  host_->Load(network_, zone_, [self = std::static_pointer_cast<LocalNative>(shared_from_this())](const auto& error) {
    // Copies the advert's callback before calling it, because the callback may destroy the advert.
    if (const auto tell = self->onShown; tell && error.empty()) return tell();
    if (const auto tell = self->onError; tell && !error.empty()) {
      tell(error);
      self->Destroy();
    }
  });
}

void LocalNative::RecordClick() {
  host_->Tell(network_, zone_, [self = std::static_pointer_cast<LocalNative>(shared_from_this())] {
    if (const auto tell = self->onClicked) tell();
  });
  host_->Open(campaign_);
}

}  // namespace veloria
