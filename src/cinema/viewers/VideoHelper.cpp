/*
 * Drives the film window: LoadVideo prepares the layout and starts the film, the film's events
 * arrive in the handlers that Awake adds, and Update redraws the controls from the film's state.
 * Tap, Seek and the prepared event only move the deadline keysLeaveAt_, and Update turns it into
 * visible or hidden buttons.
 */
#include "cinema/viewers/VideoHelper.h"

#include <cstdio>

#include "chat/voice/VoicePlayer.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/pictures/FilmPlayer.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(VideoHelper)

namespace {

constexpr double keysStay = 3;  // how long the buttons on top of a film stay visible, in seconds

std::string MinutesAndSeconds(float seconds) {
  // Drops the fraction, so 125.7 seconds become 125 and then "02:05". The minutes wrap at 1000,
  // which keeps the text short enough for the buffer.
  const int whole = static_cast<int>(seconds);
  char text[16];
  std::snprintf(text, sizeof text, "%02d:%02d", whole / 60 % 1000, whole % 60);
  return text;
}

}  // namespace

void VideoHelper::Describe(Type& type) {
  VELORIA_FIELDS(VideoHelper, film, keys, pause, sign, bar, past, length, words);
  VELORIA_OPERATIONS(VideoHelper, Tap, Seek);
}

void VideoHelper::Awake() {
  film->failed.Add(*this, [this] {
    ClosePlayer();
    Tell({.fa = "اکنون نمی‌توان این ویدیو را پخش کرد",
          .en = "The video can't be played now"});
  });
  film->prepared.Add(*this, [this] { keysLeaveAt_ = Time::SinceStart() + keysStay; });
  film->finished.Add(*this, [this] {
    // Clears the id before the callback runs, so a callback that starts the next film with
    // LoadVideo doesn't lose the new id.
    const int id = std::exchange(playingId_, -1);
    if (OnVideoDone) OnVideoDone(id);
  });
}

void VideoHelper::LoadVideo(const std::string& url, int id, const Words& description) {
  words->Set(description);
  // The English text alone decides whether room is kept for the description. The film then loses
  // 120 units of height and moves by half of that, 60.
  const float above = description.en.empty() ? 0 : 120;
  film->GetObject().SetSizeDelta({0, -above});
  film->GetObject().SetAnchoredPosition({0, -above / 2});
  UIManager::instance->OpenPanel(GetObject());
  playingId_ = id;
  VoicePlayer::instance->Pause();  // pauses any voice message, so that it doesn't play over the film
  film->Open(url);
}

void VideoHelper::ClosePlayer() {
  film->Stop();
  UIManager::instance->ClosePanel(GetObject());
}

void VideoHelper::Tap() {
  // The first tap only brings hidden buttons back. A tap pauses or resumes only if the last Update
  // left them visible.
  if (keys->IsActive()) film->Pause(!film->IsPaused());
  keysLeaveAt_ = Time::SinceStart() + keysStay;
}

void VideoHelper::Seek(float part) {
  film->Seek(part * film->Length());
  keysLeaveAt_ = Time::SinceStart() + keysStay;
}

void VideoHelper::Update() {
  keys->SetActive(film->IsPrepared() && (film->IsPaused() || Time::SinceStart() < keysLeaveAt_));
  pause->SetActive(!film->loading->IsActive());
  sign->picture = Picture::Named(film->IsPaused() ? "icons/play" : "icons/pause");
  past->text = MinutesAndSeconds(film->Position());
  length->text = MinutesAndSeconds(film->Length());
  // A length of 0 puts the bar at its start instead of dividing by zero.
  bar->SetSilently(film->Length() > 0 ? film->Position() / film->Length() : 0);
}

}  // namespace veloria
