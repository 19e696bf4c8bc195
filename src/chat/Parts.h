#pragma once

#include "engine/draw/Image.h"
#include "services/backend/SocialTypes.h"

// Parts of a template that it may lack.
namespace veloria::chat {

inline void Show(const Ref<Object>& part, bool isShown) {
  if (part) part->SetActive(isShown);
}
template <typename T>
void Show(const Ref<T>& part, bool isShown) {
  if (part) part->GetObject().SetActive(isShown);
}
template <typename T>
void Write(const Ref<T>& label, std::string text) {
  if (label) label->text = std::move(text);
}
void ShowBadge(const Ref<Image>& image, VerificationType type);

}  // namespace veloria::chat
