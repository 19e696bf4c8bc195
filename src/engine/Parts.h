#pragma once

#include "engine/Object.h"

namespace veloria {

// Shows or hides a part of a page. Templates may leave the part out.
inline void Show(const Ref<Object>& part, bool isShown) {
  if (part) part->SetActive(isShown);
}
template <typename T>
void Show(const Ref<T>& part, bool isShown) {
  if (part) part->GetObject().SetActive(isShown);
}

}  // namespace veloria
