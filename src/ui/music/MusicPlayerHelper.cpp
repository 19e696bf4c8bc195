/*
 * Downloads a sound, decodes it on a worker and plays it through an audio source, reporting what
 * happens through events. `Load` starts the download, `Decode` works away from the main thread,
 * and `Finish` hands the clip to the source back on the main thread. Until a first clip has
 * arrived, `Play` only reports an error. `Load` and `Dispose` raise `turn_`, which marks results
 * of earlier loads as outdated.
 */
#include "ui/music/MusicPlayerHelper.h"

#include "base/OutsideWork.h"
#include "base/Worker.h"
#include "engine/World.h"
#include "services/http/HttpUtil.h"

namespace veloria {

VELORIA_COMPONENT(MusicPlayerHelper)

MusicPlayerHelper::MusicPlayerHelper() = default;
MusicPlayerHelper::~MusicPlayerHelper() = default;

void MusicPlayerHelper::Load(const std::string& url) {
  constexpr http::Duration connectTimeout{10'000}, stallTimeout{30'000};
  audioUrl = url;
  isLoading = true;
  ++turn_;
  download_ = HttpUtil::DownloadFile(
      url, connectTimeout, stallTimeout, {}, [this](const std::string& bytes) { Decode(bytes); },
      [this](const std::string& problem) { Fail("Failed to load audio: " + problem); });
}

void MusicPlayerHelper::Decode(std::string bytes) {
  if (!decoder_) decoder_ = std::make_unique<Worker>(World::Get().queue);
  decoder_->Do([this, turn = turn_, bytes = std::move(bytes), awaited = std::make_shared<OutsideWork>()] {
    std::shared_ptr<const SoundClip> clip;
    // If decoding throws, the clip stays null, and `Finish` reports that as an error.
    log::Guard("MusicPlayerHelper", [&] { clip = SoundClip::Decode(bytes); });
    decoder_->DoOnMainThread([this, turn, clip, awaited] {
      // If `Load` is called again during decoding, the first job still carries turn 1 while
      // `turn_` is 2, so its clip is dropped without an event.
      if (turn == turn_) Finish(clip);
    });
  });
}

void MusicPlayerHelper::Finish(std::shared_ptr<const SoundClip> clip) {
  if (!clip) return Fail("Loaded AudioClip is null.");
  if (!source_) return Fail("AudioSource is not assigned or found.");
  isLoading = false;
  source_->clip = std::move(clip);
  source_->loops = loop;
  // Set before the event, so that a listener can call `Play` at once.
  isLoaded_ = true;
  OnLoaded.Invoke();
}

void MusicPlayerHelper::Fail(const std::string& message) {
  isLoading = false;
  const std::string told = "[MusicPlayerHelper] " + message;
  log::Warning(told);
  OnError.Invoke(told);
}

void MusicPlayerHelper::Play() {
  if (!isLoaded_) return Fail("Cannot play: Audio not loaded or clip is null.");
  if (!source_) return Fail("Cannot play: AudioSource is null.");
  source_->Play();
  isPlaying_ = true;
  // No position gives -1, so the first update after each start reports the time, even at second 0.
  toldSeconds_ = -1;
  OnPlayStarted.Invoke();
}

void MusicPlayerHelper::Pause() {
  if (!source_ || !isPlaying_ || !source_->IsPlaying()) return;
  source_->Pause();
  isPlaying_ = false;
  OnPaused.Invoke();
}

void MusicPlayerHelper::Stop() {
  if (source_) source_->Stop();
  isPlaying_ = false;
  OnStopped.Invoke();
}

void MusicPlayerHelper::Dispose() {
  Stop();
  // Keeps a clip that is still being decoded from arriving after the disposal.
  ++turn_;
  download_.reset();
  isLoading = false;
  if (isLoaded_ && source_) source_->clip = {};
  isLoaded_ = false;
}

void MusicPlayerHelper::Update() {
  if (!isPlaying_ || !source_) return;
  const float position = source_->Position();
  // A source that has stopped counts as ended only once it has moved past 0, and a looping one
  // doesn't end here at all.
  if (!source_->IsPlaying() && position > 0 && !source_->loops) {
    isPlaying_ = false;
    return OnEnded.Invoke();
  }
  // Reports the time once per whole second: 3.2 and 3.9 both count as 3, and the next event comes
  // when 4 is reached. Listeners get the exact position.
  if (const int second = static_cast<int>(position); second != toldSeconds_) {
    toldSeconds_ = second;
    OnTimeElapsed.Invoke(position);
  }
}

}  // namespace veloria
