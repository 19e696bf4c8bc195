#include "ui/popups/Toast.h"

#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"

namespace veloria {

void Toast::Describe(Type& type) {
  type.Field("errorPanel", &Toast::errorPanel);
  type.Field("errorText", &Toast::errorText);
  type.Operation("ComingSoon", &Toast::ComingSoon);
}

void Toast::OpenErrorPanel(const std::string& en, const std::string& fa) {
  errorText->Set(fa, en);
  errorPanel->Play();
}

void Toast::ComingSoon() { OpenErrorPanel("Coming soon.", "این ویژگی به زودی اضافه خواهد شد."); }

}  // namespace veloria
