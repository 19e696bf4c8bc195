#pragma once

#include "engine/Object.h"

namespace veloria {

// Shows or hides a part of a page. Does nothing if the reference is empty, because some pages don't have this part.
inline void Show(const Ref<Object>& part, bool isShown) {
  if (part) part->SetActive(isShown);
}
template <typename T>
void Show(const Ref<T>& part, bool isShown) {
  if (part) part->GetObject().SetActive(isShown);
}

}  // namespace veloria
