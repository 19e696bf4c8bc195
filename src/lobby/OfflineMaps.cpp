#include "lobby/OfflineMaps.h"

#include "lobby/SnapScrollHelper.h"

namespace veloria {

void OfflineMaps::Describe(Type& type) {
  type.OptionalField("offlineMapParent", &OfflineMaps::offlineMapParent);
  type.OptionalField("enterMapPopUp", &OfflineMaps::enterMapPopUp);
  type.OptionalField("snapScrollHelpers", &OfflineMaps::snapScrollHelpers);
}

}  // namespace veloria
