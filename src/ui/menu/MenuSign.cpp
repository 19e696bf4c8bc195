#include "ui/menu/MenuSign.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Group.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(MenuSign)

namespace {

constexpr float wide = 300;  // tiles of the menu that are at least so wide have their texts beside the picture

}  // namespace

void MenuSign::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(MenuSign, place, level);
  type.Field("state", &MenuSign::stateArea_);
  VELORIA_FIELDS(MenuSign, gateway_, title_, frame_, ready_, closed_, thing_);
  VELORIA_OPERATIONS(MenuSign, ChangePrize);
}

void MenuSign::OnEnable() {
  if (prize_) ChangePrize();  // the menu may have been hidden while the prize was turning
}

void MenuSign::Hop() { GetObject().Get<Animation>().Play("menu-sign-hop"); }

void MenuSign::ShowPrize(const Picture& prize) {
  if (std::exchange(prize_, prize) == prize) return;
  if (!IsShown()) return ChangePrize();
  GetObject().Get<Animation>().Play("menu-sign-prize");
}

void MenuSign::ChangePrize() { thing_->picture = prize_; }

void MenuSign::Follow() {
  if (clock) state.words = clock();
  const bool isReady = state.look == SignState::Look::Ready;
  const bool isClosed = state.look == SignState::Look::Closed;
  frame_->SetActive(isReady);
  ready_->SetActive(isReady);
  closed_->SetActive(!isReady);
  (isReady ? ready_ : closed_)->Get("label").Get<Translation>().Set(state.words);
  stateArea_->SetActive(!state.words.en.empty());
  GetObject().Get<Opacity>().takesTouches = !isClosed;
  gateway_->Get<Opacity>().value = isClosed ? 0.75f : 1;
  PlaceParts();
}

void MenuSign::Head(Span goal) {
  // A tile that has just appeared stands at its place at once, and so does one whose parts are arranged in another way
  // there. Other tiles move.
  appears_ = appears_ || !GetObject().IsActive();
  isNew_ = isNew_ || appears_ || (at_.width < wide) != (goal.width < wide);
  start_ = isNew_ ? goal : at_;
  goal_ = goal;
  PlaceParts();
}

void MenuSign::Go(float part) {
  isNew_ = false;
  at_ = {Lerp(start_.from, goal_.from, part), Lerp(start_.width, goal_.width, part)};
  const float middle = at_.from + at_.width / 2;
  Object& tile = GetObject();
  tile.SetSize({at_.width, tile.Size().y});
  tile.SetLocalPosition({IsRightToLeft() ? -middle : middle, 0});
  // A new tile appears when the others have nearly made room for it, since it would cover them before.
  tile.Get<Opacity>().value = appears_ ? std::max(2 * part - 1, 0.0f) : 1;
  appears_ = appears_ && part < 1;
}

// Places the texts of the tile beside its picture, or below the picture if the tile is narrow.
void MenuSign::PlaceParts() {
  constexpr float free = 24;  // in the menu's tiles: how much narrower the title is than the tile
  const bool hasState = stateArea_->IsActive();
  if (goal_.width < wide) {
    gateway_->SetLocalScale(1);
    gateway_->SetLocalPosition({0, 34.5f});
    title_->fontSize = 22;
    title_->GetObject().SetSize({goal_.width - free, title_->GetObject().Size().y});
    title_->GetObject().SetLocalPosition({0, hasState ? -37.0f : -57.0f});
    stateArea_->SetLocalPosition({0, -73});
    return;
  }
  const float side = IsRightToLeft() ? 1 : -1;
  gateway_->SetLocalScale(1.23f);
  gateway_->SetLocalPosition({77 * side, 0});
  title_->fontSize = 26;
  title_->GetObject().SetSize({goal_.width / 2 - free, title_->GetObject().Size().y});
  title_->GetObject().SetLocalPosition({-82 * side, hasState ? 22.0f : 0.0f});
  stateArea_->SetLocalPosition({-82 * side, -25});
}

}  // namespace veloria
