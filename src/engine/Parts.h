#pragma once

#include "engine/Object.h"

namespace veloria {

// Shows or hides a part of a page. Does nothing if the page's template has no such part.
inline void Show(const Ref<Object>& part, bool isShown) {
  if (part) part->SetActive(isShown);
}
template <typename T>
void Show(const Ref<T>& part, bool isShown) {
  if (part) part->GetObject().SetActive(isShown);
}

}  // namespace veloria
