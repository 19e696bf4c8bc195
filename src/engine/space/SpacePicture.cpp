#include "engine/space/SpacePicture.h"

#include <algorithm>
#include <span>

#include "engine/space/Mesh.h"

namespace veloria {

namespace {

// Calculates which part of the picture a three-dimensional model covers, from the box around its mesh.
Bounds SeenOf(const Mesh& mesh, const Matrix& place, Vec2 unit) {
  constexpr float nearest = 0.05f;
  Bounds seen;
  for (int corner = 0; corner < 8; ++corner) {
    const Vec3 point = place * Vec3(corner & 1 ? mesh.high.x : mesh.low.x, corner & 2 ? mesh.high.y : mesh.low.y,
                                    corner & 4 ? mesh.high.z : mesh.low.z);
    if (point.z < nearest) return {-1, -1, 1, 1};
    const Vec2 at = point.Xy() * unit / point.z;
    seen.Include({at.x, at.y, at.x, at.y});
  }
  // Enlarges the calculated part of the picture a little, because the smoothed edges of a model reach a little further
  // than the model itself.
  constexpr float margin = 0.005f;
  return {std::max(seen.left - margin, -1.0f), std::max(seen.bottom - margin, -1.0f),
          std::min(seen.right + margin, 1.0f), std::min(seen.top + margin, 1.0f)};
}

}  // namespace

Areas SpacePicture::ChangesSince(const SpacePicture& before) const {
  // The whole scene must be drawn again if the texture's size has changed, because the new texture is empty, or if the
  // camera has started or stopped moving, because the picture is then sharper or less sharp than before.
  if (width != before.width || height != before.height || isFlight != before.isFlight) return Bounds{-1, -1, 1, 1};
  const bool isSameView = unit == before.unit && light == before.light && up == before.up &&
                          lightColor == before.lightColor && shade == before.shade;
  const auto isAlike = [](const Part& a, const Part& b) { return a.IsLike(b) && a.copies.size() == b.copies.size(); };
  constexpr float worthwhile = 0.015f;  // one part in 270 of the picture
  Areas changes(worthwhile);
  const auto compare = [&changes](const Part& now, const Part& old) {
    for (std::size_t i = 0; i < now.copies.size(); ++i) {
      if (now.copies[i] == old.copies[i]) continue;
      changes.Include(now.copies[i].seen);
      changes.Include(old.copies[i].seen);
    }
  };
  // When a model appears or disappears, the parts before and after its own are still the same ones as before.
  std::span<const Part> now = parts, old = before.parts;
  while (isSameView && !now.empty() && !old.empty() && isAlike(now.front(), old.front())) {
    compare(now.front(), old.front());
    now = now.subspan(1);
    old = old.subspan(1);
  }
  while (isSameView && !now.empty() && !old.empty() && isAlike(now.back(), old.back())) {
    compare(now.back(), old.back());
    now = now.first(now.size() - 1);
    old = old.first(old.size() - 1);
  }
  for (const std::span<const Part> rest : {now, old}) {
    for (const Part& part : rest) {
      for (const Copy& copy : part.copies) changes.Include(copy.seen);
    }
  }
  return changes;
}

void SpacePicture::Add(Part part, Copy copy) {
  copy.seen = SeenOf(*part.mesh, copy.place, unit);
  const auto firstClear = std::find_if(parts.begin(), parts.end(), [](const Part& known) { return known.isClear; });
  auto place = part.isClear ? parts.end() : firstClear;
  if (!part.isClear) {
    // Opaque models hide each other correctly, in whatever order they are drawn. So models with the same mesh and
    // textures are drawn together.
    const auto like = std::find_if(parts.begin(), firstClear, [&](const Part& known) { return known.IsLike(part); });
    if (like != firstClear) return like->copies.push_back(copy);
  } else if (!parts.empty() && parts.back().IsLike(part)) {
    return parts.back().copies.push_back(copy);
  }
  part.copies = {copy};
  parts.insert(place, std::move(part));
}

}  // namespace veloria
