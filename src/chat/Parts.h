#pragma once

#include "engine/Parts.h"
#include "engine/draw/Image.h"
#include "services/backend/SocialTypes.h"

// Functions that change a part of a chat's screen, such as a label. They do nothing if the screen doesn't have that
// part.
namespace veloria::chat {

using veloria::Show;

template <typename T>
void Write(const Ref<T>& label, std::string text) {
  if (label) label->text = std::move(text);
}
void ShowBadge(const Ref<Image>& image, VerificationType type);

}  // namespace veloria::chat
