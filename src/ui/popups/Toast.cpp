#include "ui/popups/Toast.h"

#include "base/Unicode.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"
#include "ui/widgets/UpperEdge.h"

namespace veloria {

namespace {

// How many seconds longer than usual a message stays on the screen, so that the player can read a long text.
float ReadingTime(const Words& news) {
  // The usual time on the screen is enough to read 22 letters. Each further letter of the message adds 0.067 seconds.
  constexpr float usual = 22, perLetter = 0.067f;
  const auto letters = static_cast<float>(ToUtf32(Present(news)).size());
  return std::max(letters - usual, 0.0f) * perLetter;
}

}  // namespace

void Toast::Describe(Type& type) { VELORIA_FIELDS(Toast, errorPanel, errorText); }

void Toast::OpenErrorPanel(const Words& news, const std::string& clip) {
  errorText->Set(news);
  // Sets the usual icon again, because the previous message may have had another one.
  Image& icon = errorPanel->GetObject().Get("icon").Get<Image>();
  icon.picture = Picture::Named("icons/information");
  icon.color = Color::Hex(0xA86A12);
  // Places the message at the upper edge of the screen. If `clip` names a special animation, the message appears where
  // that animation shows it.
  Object& place = *errorPanel->GetObject().Parent();
  place.SetSize({place.Size().x, clip.empty() ? World::Get().view.y : place.Parent()->Size().y});
  place.SetAnchoredPosition({0, clip.empty() ? -UpperEdge::TakenBeside(errorPanel->GetObject()) : 0});
  if (errorPanel->Play(clip)) errorPanel->Linger(ReadingTime(news));
}

void Toast::TakeBack(const Words& news) {
  if (errorText->fa == news.fa) errorPanel->GetObject().SetActive(false);
}

void Toast::ComingSoon() {
  OpenErrorPanel({.fa = "این ویژگی به‌زودی اضافه خواهد شد.", .en = "Coming soon."});
}

}  // namespace veloria
