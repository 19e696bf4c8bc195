/*
 * Runs an advert over the whole screen. `Play` fills it from a campaign, `Update` counts five
 * seconds down and switches the buttons, and `Close` removes it and reports whether the time had
 * run out. `past_` alone decides what the player may do.
 */
#include "ads/local/AdFilm.h"

#include <cmath>

#include "ads/local/LocalAdHost.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/pictures/FilmPlayer.h"

namespace veloria {

VELORIA_COMPONENT(AdFilm)

namespace {

constexpr float wholeSeconds = 5;
constexpr float skipSeconds = 2;

}  // namespace

void AdFilm::Describe(Type& type) {
  VELORIA_FIELDS(AdFilm, clock, seconds, ring, skip, close, sight, film, title);
  VELORIA_OPERATIONS(AdFilm, Click, Close);
}

void AdFilm::Play(const AdCampaign& campaign, std::function<void()> onClicked,
                  std::function<void(bool wasWatched)> onClosed) {
  onClicked_ = std::move(onClicked);
  onClosed_ = std::move(onClosed);
  sight->picture = Picture::Named(campaign.picture);
  title->Set(campaign.title);
  film->GetObject().SetActive(!campaign.film.empty());
  if (!campaign.film.empty()) {
    const std::string path = Present({.fa = "/films/fa/", .en = "/films/en/"}) + campaign.film;
    // A film that can't be read is opened as empty data, and the countdown runs regardless.
    const auto file = ReadFile(Application::AssetsFolder() + path);
    film->Open(std::make_shared<const std::string>(file.value_or("")), path);
  }
  UIManager::instance->cover = GetObject();
}

void AdFilm::Update() {
  if (past_ >= wholeSeconds) return;
  // Capped so that `left` ends at exactly 0. After 2.5 seconds the clock shows 3, the ring is half
  // full and the skip button is visible.
  past_ = std::min(past_ + Time::DeltaTime(), wholeSeconds);
  const float left = wholeSeconds - past_;
  seconds->text = std::to_string(static_cast<int>(std::ceil(left)));
  ring->fillAmount = left / wholeSeconds;
  skip->SetActive(past_ >= skipSeconds && left > 0);
  clock->SetActive(left > 0);
  close->SetActive(left <= 0);
}

void AdFilm::Close() {
  // A second tap before the object is gone would otherwise report the end twice.
  if (IsDying()) return;
  GetObject().Destroy();
  onClosed_.Call(past_ >= wholeSeconds);
}

void AdFilm::OnBack() {
  // The back button does nothing during the first two seconds, just as the skip button is hidden
  // then.
  if (past_ >= skipSeconds) Close();
}

}  // namespace veloria
