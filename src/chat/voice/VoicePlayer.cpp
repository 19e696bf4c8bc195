/*
 * Keeps one entry per voice message and derives its state from that entry and the id that is
 * playing. A download first adds an empty entry, then fetches the bytes, decodes them on a worker
 * and stores the sound on the main thread. A failure removes the entry, so the message can be
 * tried again. The bubbles keep no state of their own: they ask the shared player in each update
 * and draw what it answers.
 */
#include "chat/voice/VoicePlayer.h"

#include "base/Log.h"
#include "base/OutsideWork.h"
#include "base/Worker.h"
#include "chat/Parts.h"
#include "chat/voice/MicrophoneRecorder.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/sound/AudioSource.h"
#include "net/voice/AudioUtil.h"
#include "services/plugins/FileStorageUtil.h"
#include "ui/popups/Tell.h"

namespace veloria {

// The length of the longest voice message, in seconds. Players with the best badge may record two minutes, and the
// encoding can add up to a second.
constexpr int longestMessage = 121;

VELORIA_COMPONENT(VoicePlayer)
VELORIA_COMPONENT(VoiceMessage)

VoicePlayer::VoicePlayer() = default;
// Defined here because the header only declares `Worker`, and `std::unique_ptr` needs the whole
// type to delete it.
VoicePlayer::~VoicePlayer() = default;

void VoicePlayer::Describe(Type& type) { VELORIA_FIELDS(VoicePlayer, playerAudioSource_); }

// The pointer leads into the map, and is valid until that entry is erased, as `Fail` does.
const VoicePlayer::Clip* VoicePlayer::Find(const std::string& objectId) const {
  const auto found = clips_.find(objectId);
  return found == clips_.end() ? nullptr : &found->second;
}

// An entry without a sound is still being downloaded or unpacked, so it counts as loading even
// when its progress has reached 1.
VoicePlayer::State VoicePlayer::StateOf(const std::string& objectId) const {
  const Clip* clip = Find(objectId);
  if (!clip) return State::Absent;
  if (!clip->sound) return State::Loading;
  return objectId == playing_ ? State::Playing : State::Ready;
}

void VoicePlayer::Download(const std::string& objectId, const std::string& bucketId) {
  // The empty entry marks the message as loading, so a second call for the same id ends here.
  if (!clips_.try_emplace(objectId).second) return;
  const Ref<VoicePlayer> self = this;
  const auto fetch = [=] {
    const auto onProgress = [=](float progress) {
      // Checks for the entry first, since `[]` would create a missing one, and a failed message
      // would then look as if it were loading.
      if (self && self->clips_.contains(objectId)) self->clips_[objectId].progress = progress;
    };
    const auto onDone = [=](const std::string& bytes) {
      if (self) self->Unpack(objectId, bytes);
    };
    const auto onError = [=](const RevavIzodaroFileStorageError& error) {
      if (self) self->Fail(objectId, "GetObjectFile " + error.Message);
    };
    FileStorageUtil::DownloadVoiceMessage(objectId, bucketId, onProgress, onDone, onError);
  };
  FileStorageUtil::InitFileStorage(fetch, [=] {
    if (self) self->Fail(objectId, "InitFileStorage Failed");
  });
}

void VoicePlayer::Keep(const std::string& objectId, const std::string& bytes) {
  // Does nothing if the message is already present or on its way.
  if (clips_.try_emplace(objectId).second) Unpack(objectId, bytes);
}

// Unpacks a recording beside the main thread, since that may take long.
void VoicePlayer::Unpack(const std::string& objectId, const std::string& bytes) {
  if (!worker_) worker_ = std::make_unique<Worker>(World::Get().queue);
  // Both steps hold `awaited`, so it lives until the result has been dealt with on the main
  // thread.
  worker_->Do([=, this, awaited = std::make_shared<OutsideWork>()] {
    try {
      const auto clip = SoundClip::Decode(bytes, longestMessage);
      // The worker only decodes. `clips_` is changed on the main thread, where the bubbles read
      // it, so it needs no lock.
      worker_->DoOnMainThread([this, objectId, clip, awaited] {
        clips_[objectId] = {clip, AudioUtil::PaintWaveformSpectrum(clip->samples), 1};
      });
    } catch (const Error& error) {
      // Copies the text of the error, which no longer exists when the main thread runs this step.
      worker_->DoOnMainThread(
          [this, objectId, problem = std::string(error.what()), awaited] { Fail(objectId, problem); });
    }
  });
}

void VoicePlayer::Fail(const std::string& objectId, const std::string& problem) {
  log::Error("DownloadVoice Err: " + problem);
  clips_.erase(objectId);
  Tell({.fa = "دریافت فایل صوتی با خطا مواجه شد", .en = "Voice message download failed"});
}

void VoicePlayer::Play(const std::string& objectId) {
  const Clip* clip = Find(objectId);
  if (!clip || !clip->sound) return;
  // Replaces the id of any message that was playing, whose bubble then shows it as ready again.
  playing_ = objectId;
  // The returned object keeps the music at rest for as long as it is held; `Pause` releases it.
  music_ = Mixer::Get().RestMusic();
  playerAudioSource_->clip = clip->sound;
  playerAudioSource_->Play();
}

void VoicePlayer::Pause() {
  playing_.clear();
  playerAudioSource_->Stop();
  music_.reset();
}

int VoicePlayer::Position() const { return static_cast<int>(playerAudioSource_->Position()); }

void VoicePlayer::Update() {
  // A message that ends by itself leaves its id in `playing_`. `Pause` clears it and lets the
  // music return.
  if (!playing_.empty() && !playerAudioSource_->IsPlaying()) Pause();
}

// --- In a bubble ---

void VoiceMessage::Describe(Type& type) {
  VELORIA_FIELDS(VoiceMessage, durationText_, downloadSign_, playSign_, pauseSign_, downloadProgress_,
                 voiceSpectrumImage_);
  VELORIA_OPERATIONS(VoiceMessage, Press);
}

void VoiceMessage::SetData(const std::string& objectId, const std::string& bucketId, int seconds) {
  objectId_ = objectId;
  bucketId_ = bucketId;
  seconds_ = seconds;
  ShowState();
}

// A tap while the message is loading does nothing. After a failed download the state is absent
// again, so the next tap retries.
void VoiceMessage::Press() {
  VoicePlayer& player = *VoicePlayer::instance;
  switch (player.StateOf(objectId_)) {
    case VoicePlayer::State::Absent:
      return player.Download(objectId_, bucketId_);
    case VoicePlayer::State::Ready:
      return player.Play(objectId_);
    case VoicePlayer::State::Playing:
      return player.Pause();
    case VoicePlayer::State::Loading:
      return;
  }
}

void VoiceMessage::Stop() {
  // The player is shared by all bubbles, so without this test a bubble would stop another one's
  // message.
  if (VoicePlayer::instance->StateOf(objectId_) == VoicePlayer::State::Playing) VoicePlayer::instance->Pause();
}

void VoiceMessage::ShowState() {
  using State = VoicePlayer::State;
  const VoicePlayer& player = *VoicePlayer::instance;
  const State state = player.StateOf(objectId_);
  const VoicePlayer::Clip* clip = player.Find(objectId_);
  chat::Show(downloadSign_, state == State::Absent);
  chat::Show(playSign_, state == State::Ready);
  chat::Show(pauseSign_, state == State::Playing);
  chat::Show(downloadProgress_, state == State::Loading);
  if (clip && state == State::Loading) downloadProgress_->fillAmount = clip->progress;
  chat::Show(voiceSpectrumImage_, clip && clip->waves);
  if (clip) voiceSpectrumImage_->texture = clip->waves;
  // Shows the elapsed time while playing and the full length otherwise: a message of 75 seconds
  // shows "01:15", and "00:12" once 12 seconds have been played.
  durationText_->text = MinutesAndSeconds(state == State::Playing ? player.Position() : seconds_);
}

}  // namespace veloria
