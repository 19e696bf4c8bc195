#include "engine/space/SpacePicture.h"

#include <algorithm>

namespace veloria {

void SpacePicture::Add(Part part, const Copy& copy) {
  const auto firstClear = std::find_if(parts.begin(), parts.end(), [](const Part& known) { return known.isClear; });
  auto place = part.isClear ? parts.end() : firstClear;
  if (!part.isClear) {
    // Solid things hide each other whatever their order.
    const auto like = std::find_if(parts.begin(), firstClear, [&](const Part& known) { return known.IsLike(part); });
    if (like != firstClear) return like->copies.push_back(copy);
  } else if (!parts.empty() && parts.back().IsLike(part)) {
    return parts.back().copies.push_back(copy);
  }
  part.copies = {copy};
  parts.insert(place, std::move(part));
}

}  // namespace veloria
