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

// How long a short message is shown. A long sentence is shown longer.
float ReadingTime(const Words& news) {
  // Up to 22 letters a message is shown for the usual time, and each further letter adds 0.067 seconds.
  constexpr float usual = 22, perLetter = 0.067f;
  const auto letters = static_cast<float>(ToUtf32(Present(news)).size());
  return std::max(letters - usual, 0.0f) * perLetter;
}

}  // namespace

void Toast::Describe(Type& type) { VELORIA_FIELDS(Toast, errorPanel, errorText); }

void Toast::OpenErrorPanel(const Words& news, const std::string& clip) {
  errorText->Set(news);
  Image& icon = errorPanel->GetObject().Get("icon").Get<Image>();  // the previous message may have changed the icon
  icon.picture = Picture::Named("icons/information");
  icon.color = Color::Hex(0xA86A12);
  // Places a short message at the upper edge of high screens. Messages with an animation of their own stay at their
  // position on the table.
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
