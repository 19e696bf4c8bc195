#include "ui/popups/Toast.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"

namespace veloria {

void Toast::Describe(Type& type) {
  type.Field("errorPanel", &Toast::errorPanel);
  type.Field("errorText", &Toast::errorText);
  type.Operation("ComingSoon", &Toast::ComingSoon);
}

void Toast::OpenErrorPanel(const std::string& en, const std::string& fa, const std::string& clip) {
  errorText->Set(fa, en);
  Image& icon = errorPanel->GetObject().Get("icon").Get<Image>();  // others may have put another one there
  icon.picture = Picture::Named("icons/information");
  icon.color = Color::Hex(0xA86A12);
  errorPanel->Play(clip);
}

void Toast::ComingSoon() { OpenErrorPanel("Coming soon.", "این ویژگی به زودی اضافه خواهد شد."); }

}  // namespace veloria
