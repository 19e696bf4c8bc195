/*
 * Decides what the main music source plays as the player enters and leaves a city, tries out songs
 * and chooses one. Songs go through PlayMusic and themes through PlayTheme; both first dispose of
 * what the song player holds, set playingMusicPreviewID, and raise `changed` at the end so that
 * lists and signs redraw themselves. PlayCity is the way back from a preview: it reads
 * CityManager's selectedMusicID, which therefore has to be set before the call.
 */
#include "city/music/CityMusic.h"

#include "city/CityManager.h"
#include "engine/Describe.h"
#include "player/economy/CataloguePrice.h"
#include "services/packs/AssetBundlePack.h"
#include "ui/UIManager.h"
#include "ui/music/MusicManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(CityMusic)

void CityMusic::Describe(Type& type) { VELORIA_FIELDS(CityMusic, musicPlayerHelper, newBadgeObj); }

void CityMusic::Awake() {
  changed.Add([this] { newBadgeObj->SetActive(!MusicManager::newMusicIDs.empty()); });
  MusicPlayerHelper& player = *musicPlayerHelper;
  player.SetAudioSource(AudioManager::instance->mainMusicAudioSource());
  player.OnLoaded.Add(*this, [this] {
    // Themes are started at a volume of 0.15 or 0.75 on this same source, while a song plays at
    // full volume.
    AudioManager::instance->mainMusicAudioSource().volume = 1;
    musicPlayerHelper->Play();
  });
  // Previews don't loop, so they come to an end by themselves, and the city's music takes over
  // again.
  player.OnEnded.Add(*this, [this] { StopMusicPreView(); });
  player.OnError.Add(*this, [this](const std::string&) { OnError(); });
  CityManager::toggled.Add(*this, [this](bool isInCity) {
    AudioManager::instance->isInCity = isInCity;
    if (isInCity) return PlayCity();
    // The music for the present season of the year, if a content pack contains one.
    const Sound& ofSeason = AssetBundlePack::Shared().mainGameMusic;
    PlayTheme(ofSeason ? ofSeason : AudioManager::instance->defaultMainMusic, 0.15f);
  });
}

// --- The open city's song ---

void CityMusic::SetThisMusic(const Music& music, Done onDone, Done onError) {
  // The id is copied into both callbacks, because the reference to the song may no longer hold
  // when the save is done.
  CityManager::instance->SaveSettings([id = music.id](CityMetaData& settings) { settings.musicID = id; },
                                      [this, id = music.id, onDone] {
                                        // The selection changes once the settings are saved, so a
                                        // failed save leaves the old song in place. It has to come
                                        // before PlayCity, which reads it.
                                        CityManager::instance->selectedMusicID = id;
                                        PlayCity();
                                        onDone();
                                      },
                                      std::move(onError));
}

void CityMusic::DeselectMusic() {
  const auto play = [this] {
    CityManager::instance->selectedMusicID = -1;
    PlayCity();
  };
  CityManager::instance->SaveSettings([](CityMetaData& settings) { settings.musicID = -1; }, WhileLoading(play),
                                      WhileLoading([] { Tell(noServer); }));
}

bool CityMusic::TryBuyThisMusic(const Music& music) {
  const CataloguePrice price{music.priceType, music.price};
  // A song whose price type isn't charged can't be bought at all, and gives false before the
  // player's means are checked.
  if (!price.IsCharged() || !price.CheckCanPay()) return false;
  price.Pay("BuyMusic_" + std::to_string(music.id));
  price.Report("Music_" + std::to_string(music.id));
  return true;
}

// --- Playing ---

void CityMusic::PlayMusic(int id, bool isPreView) {
  const Music* music = MusicUtil::GetMusicByID(id);
  if (!music) {
    return log::Error(std::string("Music Not Found For Play PreViewBool : ") + (isPreView ? "True" : "False"));
  }
  playingMusicPreviewID = isPreView ? id : -1;
  const CityManager& city = *CityManager::instance;
  // Both conditions are needed: a visitor who came to a random city hears the short file even as
  // the city's own song, while other visitors get the whole one.
  const bool isStroll = city.isVisitor && city.randomCityHelper.isRandomCity;
  musicPlayerHelper->Dispose();
  musicPlayerHelper->loop = !isPreView;
  musicPlayerHelper->Load(isPreView || isStroll ? music->previewFileUrl : music->fileUrl);
  changed.Invoke();
}

void CityMusic::StopMusicPreView() {
  if (playingMusicPreviewID >= 0) PlayCity();
}

void CityMusic::PlayCity() {
  const int song = CityManager::instance->selectedMusicID;
  // An id of -1, or one that the song list doesn't know, leads to the theme. PlayMusic would log
  // an error and leave the music as it is.
  if (MusicUtil::GetMusicByID(song)) return PlayMusic(song, false);
  PlayCityTheme();
}

void CityMusic::PlayCityTheme() { PlayTheme(AudioManager::instance->cityMainMusic, 0.75f); }

void CityMusic::PlayTheme(Sound clip, float volume) {
  playingMusicPreviewID = -1;
  musicPlayerHelper->Dispose();
  // The song player uses this source too, and its previews play once, so looping is switched on
  // again for the theme.
  AudioManager::instance->mainMusicAudioSource().loops = true;
  AudioManager::instance->ChangeMainMusic(clip, volume);
  changed.Invoke();
}

void CityMusic::OnError() {
  TellOfBadLink();
  // After a failed preview the city's own music returns. If the city's song itself has failed,
  // PlayCity would load the same file again and could fail without end, so the theme plays
  // instead.
  playingMusicPreviewID >= 0 ? PlayCity() : PlayCityTheme();
}

}  // namespace veloria
