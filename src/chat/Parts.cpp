/*
 * Hides the badge picture if there is no verification; otherwise the type's number picks the
 * picture from a table.
 */
#include "chat/Parts.h"

namespace veloria::chat {

void ShowBadge(const Ref<Image>& image, VerificationType type) {
  constexpr const char* pictures[] = {"", "icons/badge-blue", "icons/badge-gold", "icons/badge-green"};
  Show(image, type != VerificationType::None);
  if (image && type != VerificationType::None) image->picture = Picture::Named(pictures[static_cast<int>(type)]);
}

}  // namespace veloria::chat
