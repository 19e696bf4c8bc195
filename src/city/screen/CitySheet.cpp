#include "city/screen/CitySheet.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/platform/Motion.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(CitySheet)

void CitySheet::Describe(Type& type) {
  VELORIA_FIELDS(CitySheet, contents, keys, titles, town, arrows, closeSheet);
  VELORIA_OPERATIONS(CitySheet, Toggle, Close);
}

void CitySheet::Awake() {
  openAt_ = GetObject().AnchoredPosition();
  arrowsAt_ = arrows->AnchoredPosition();
  Show("");
  Place();
}

void CitySheet::SetUp(bool isVisitor) {
  constexpr float keysHeight = 148;
  closedHeight_ = isVisitor ? keysHeight : 0;
  keys->SetActive(isVisitor);
  titles->SetActive(!isVisitor);
  closeSheet->SetActive(!isVisitor);
  part_ = 0;
  Show("");
  Place();
}

void CitySheet::Toggle(std::string content) {
  PlaySound(AudioManager::instance->buttonClickDown);
  if (content == shown_) return Show("");
  Show(content);
  opened.Invoke(content);
}

void CitySheet::Close() {
  if (IsOpen()) Show("");
}

void CitySheet::Show(const std::string& content) {
  shown_ = content;
  for (Object* title : titles->Children()) title->SetActive(title->name == content);
  for (Object* key : keys->Children()) {
    if (Object* sign = key->Find("open")) sign->SetActive(key->name == content);
  }
  // An empty name means that the sheet closes. Its last page stays visible while it slides down.
  if (content.empty()) return;
  GetObject().SetActive(true);
  for (Object* one : contents->Children()) one->SetActive(one->name == content);
}

void CitySheet::Animate() {
  constexpr float seconds = 0.26f;
  const float wanted = IsOpen() ? 1 : 0;
  if (part_ == wanted) return;
  const float step = Motion::isReduced ? 1 : Time::DeltaTime() / seconds;
  part_ = wanted > part_ ? std::min(part_ + step, 1.0f) : std::max(part_ - step, 0.0f);
  Place();
}

void CitySheet::Place() {
  constexpr float smallest = 0.82f;
  constexpr float rise = 318;
  constexpr float arrowRise = 160;
  const float way = part_ * part_ * (3 - 2 * part_);
  const float hidden = (GetObject().Size().y - closedHeight_) * (1 - way);
  GetObject().SetAnchoredPosition(openAt_ - Vec2{0, hidden});
  town->SetLocalScale(Lerp(1, smallest, way));
  town->SetAnchoredPosition({0, rise * way});
  arrows->SetAnchoredPosition(arrowsAt_ + Vec2{0, arrowRise * way});
  if (part_ > 0) return;
  for (Object* one : contents->Children()) one->SetActive(false);
  // The closed sheet waits below the lower edge of the city's screen, and a very high window would show it there. So it
  // is hidden, unless its upper part should stay visible.
  GetObject().SetActive(closedHeight_ > 0);
}

}  // namespace veloria
