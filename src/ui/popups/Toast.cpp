#include "ui/popups/Toast.h"

#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"

namespace veloria {

void Toast::Describe(Type& type) {
  type.Field("errorPanel", &Toast::errorPanel);
  type.Field("errorText", &Toast::errorText);
}

void Toast::OpenErrorPanel(const std::string& en, const std::string& fa) {
  errorText->Set(fa, en);
  errorPanel->Play();
}

}  // namespace veloria
