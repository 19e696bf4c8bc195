#include "rooms/lobby/TutorialManager.h"

#include <map>

#include "base/FindBy.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "games/table/InGameSetting.h"
#include "player/PresentGame.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/ZoruZadaRules.h"
#include "services/settings/IOSFeatureManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(TutorialManager)
VELORIA_COMPONENT(TutorialPanel)

namespace {

constexpr int experiencedLevel = 11;  // from this player level on, players are expected to know the card game Hokm

// How many pages somebody has to read before their first game. The others are there for whoever wants to know more.
constexpr std::size_t neededPages = 4;

}  // namespace

struct TutorialManager::Slide {
  Words words;
  std::vector<std::string> pictures;
  std::string plays;  // the name of what moves on this page in place of pictures
};

struct TutorialManager::Tutorial {
  MapType game = MapType::None;
  std::string key;  // the preference in which the game remembers that this tutorial was offered
  Words question;
  bool mustRead = false;
  bool isOld = false;  // whether this tutorial explains the old rules of the card game Zeviz Izevad
  std::vector<Slide> slides;
};

const std::vector<TutorialManager::Tutorial>& TutorialManager::Tutorials() {
  static const std::vector<Tutorial> all = [] {
    std::vector<Tutorial> read;
    // Tutorial pages that have a name, so that the tutorials of several games can contain them.
    std::map<std::string, Slide> named;
    for (const Json& entry : ReadAsset("settings/GameRules.json").Entries()) {
      Tutorial& tutorial = read.emplace_back();
      tutorial.game = FromName<MapType>(entry["game"].As<std::string>());
      tutorial.key = entry["key"].As<std::string>();
      tutorial.question = {.fa = entry["questionFa"].As<std::string>(), .en = entry["questionEn"].As<std::string>()};
      tutorial.mustRead = entry.GetChecked("mustRead", false);
      tutorial.isOld = entry.GetChecked("isOld", false);
      for (const Json& slide : entry["slides"].Entries()) {
        if (slide.IsText()) {
          tutorial.slides.push_back(named.at(slide.As<std::string>()));
          continue;
        }
        Slide& own = tutorial.slides.emplace_back(ReadWords(slide));
        own.plays = slide.GetChecked("plays", "");
        if (const Json* const pictures = slide.Find("pictures")) {
          for (const Json& picture : pictures->Entries()) own.pictures.push_back(picture.As<std::string>());
        }
        if (const Json* const name = slide.Find("name")) named.emplace(name->As<std::string>(), own);
      }
    }
    return read;
  }();
  return all;
}

const TutorialManager::Tutorial* TutorialManager::Find(MapType mapType, bool hasOldRules) {
  const auto found = std::ranges::find_if(Tutorials(), [&](const Tutorial& tutorial) {
    return tutorial.isOld == hasOldRules && (hasOldRules || tutorial.game == mapType);
  });
  return found == Tutorials().end() ? nullptr : &*found;
}

bool TutorialManager::Has(MapType mapType) {
  return !IOSFeatureManager::isMapTutorialDisableForIOS && (mapType == MapType::ZoruZada || Find(mapType));
}

void TutorialManager::Describe(Type& type) {
  VELORIA_FIELDS(TutorialManager, popupTutorial, question, decline, tutorialStep, stepText, pictures, plays, gameName,
                 pageNumber, previousButton, next, nextBtnText, begin, more);
  VELORIA_OPERATIONS(TutorialManager, OnSubmit, NextTutorial, PreviousTutorial, Begin, ReadAtTable);
}

void TutorialManager::ShowTutorial(MapType mapType, std::function<void(bool wasOffered)> onDone, bool hasOldRules) {
  if (mapType == MapType::ZoruZada) return ZoruZadaRules::Show(std::bind_front(std::move(onDone), false));
  const Tutorial* const tutorial = Has(mapType) ? Find(mapType, hasOldRules) : nullptr;
  const bool isExperienced = mapType == MapType::Hokm && Economy::Level() >= experiencedLevel;
  if (!tutorial || isExperienced || Preferences::GetInt(tutorial->key) >= 1) return onDone(false);
  if (popupTutorial->IsActive()) return;
  tutorial_ = tutorial;
  onDone_ = std::move(onDone);
  question->Set(tutorial->question);
  decline->SetActive(!tutorial->mustRead);
  UIManager::instance->OpenPopup(popupTutorial);
}

void TutorialManager::OnSubmit(bool wantsToSee) {
  UIManager::instance->ClosePopup(popupTutorial);
  wantsToSee ? ShowSlides() : Finish();
}

// Starts the game after the player has seen or declined its tutorial, and remembers that, so that the tutorial isn't
// offered again.
void TutorialManager::Finish() {
  const auto onDone = std::exchange(onDone_, nullptr);
  if (!onDone) return;
  Preferences::SetInt(tutorial_->key, 1);
  onDone(true);
}

void TutorialManager::StartTutorial(MapType mapType, bool hasOldRules) {
  if (mapType == MapType::ZoruZada) return ZoruZadaRules::Read();
  const Tutorial* const tutorial = Find(mapType, hasOldRules);
  if (!tutorial) return;
  tutorial_ = tutorial;
  onDone_ = nullptr;
  ShowSlides();
}

void TutorialManager::ReadAtTable() {
  StartTutorial(InGameSetting::isTalk ? MapType::ZoruZada : PresentGame::map, PresentGame::hasOldRules);
}

void TutorialManager::ShowSlides() {
  const CategoryModel* game = FindBy(MapCatalogue::onlineCategories, &CategoryModel::categoryType, tutorial_->game);
  gameName->Set(game ? game->name : Words());
  UIManager::instance->OpenPopup(tutorialStep);
  ShowSlide(0);
}

void TutorialManager::ShowSlide(std::size_t index) {
  index_ = index;
  const std::vector<Slide>& slides = tutorial_->slides;
  const Slide& slide = slides.at(index);
  stepText->Set(slide.words);
  const std::vector<Object*> places = pictures->Children();
  for (std::size_t i = 0; i < places.size(); ++i) {
    places[i]->SetActive(i < slide.pictures.size());
    if (i < slide.pictures.size()) places[i]->Get<Image>().picture = Picture::Named(slide.pictures[i]);
  }
  for (Object* const play : plays->Children()) {
    play->SetActive(play->name == slide.plays);
    // The clips begin with all cards on the table, as they come to rest. At first they start in their middle, where the
    // table is empty and the first card falls.
    if (play->IsActive()) play->Get<Animation>().PlayFrom("", 0.5f);
  }
  gameName->GetObject().SetActive(index == 0);
  pageNumber->text = std::to_string(index + 1) + " / " + std::to_string(slides.size());
  ShowKeys();
}

void TutorialManager::ShowKeys() {
  const bool isLast = index_ + 1 == tutorial_->slides.size();
  const bool mayBegin = onDone_ && (isLast || (!tutorial_->mustRead && index_ + 1 >= neededPages));
  begin->SetActive(mayBegin);
  next->SetActive(!mayBegin);
  more->SetActive(mayBegin && !isLast);
  previousButton->SetActive(index_ > 0 && !more->IsActive());
  if (isLast) {
    nextBtnText->Set({.fa = "تمام", .en = "Done"});
  } else {
    nextBtnText->Set({.fa = "بعدی", .en = "Next"});
  }
}

void TutorialManager::NextTutorial() { index_ + 1 < tutorial_->slides.size() ? ShowSlide(index_ + 1) : Begin(); }

void TutorialManager::Begin() {
  UIManager::instance->ClosePopup(tutorialStep);
  Finish();
}

void TutorialManager::GoBack() {
  onDone_ = nullptr;
  UIManager::instance->ClosePopup(popupTutorial);
  UIManager::instance->ClosePopup(tutorialStep);
}

}  // namespace veloria
