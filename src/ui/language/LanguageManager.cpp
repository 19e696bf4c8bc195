/*
 * Reads the chosen language from the preference "lan", and brings the engine, the registered
 * objects and the labels of free games in line with it. Awake() only tells the engine, while the
 * start step runs SetLanguage(), which also saves the language and switches the objects. Both
 * SetLanguage() and Choose() go through Store(), but only Choose() raises SetLan() and starts the
 * upload that leads to Uploaded().
 */
#include "ui/language/LanguageManager.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/draw/Persian.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Language.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"

namespace veloria {

VELORIA_COMPONENT(LanguageManager)

VELORIA_AT_START {
  StartSteps::Register("LanguageManager.SetLanguage", [] { LanguageManager::instance->SetLanguage(); });
}

void LanguageManager::Describe(Type& type) {
  VELORIA_FIELDS(LanguageManager, enLan, faLan);
  VELORIA_OPERATIONS(LanguageManager, ChangeLanguage, Choose);
}

void LanguageManager::Awake() { veloria::SetLanguage(IsFarsi() ? Language::Persian : Language::English); }

bool LanguageManager::IsFarsi() {
  return Preferences::GetString("lan", Application::IsForeignStore() ? "en" : "fa") == "fa";
}

void LanguageManager::SetLanguage() { Store(IsFarsi()); }

void LanguageManager::Choose(bool isFarsi) {
  if (isFarsi == IsFarsi()) return;
  // Ignores a quick second tap: the screen is mirrored for the new language, so another button is under the finger now.
  Input::Get().ExpectNewTap();
  Store(isFarsi);
  // Comes after Store(), so that listeners find the texts and objects already switched.
  SetLan().Invoke();
  ProfileUpload::SaveOnline([](const Post::Respond&) { Uploaded().Invoke(); });
}

void LanguageManager::Store(bool isFarsi) {
  veloria::SetLanguage(isFarsi ? Language::Persian : Language::English);
  PlayerData::Save("lan", isFarsi ? "fa" : "en");
  for (const Ref<Object>& object : enLan) {
    if (object) object->SetActive(!isFarsi);
  }
  for (const Ref<Object>& object : faLan) {
    if (object) object->SetActive(isFarsi);
  }
  // Has to follow the save, because it asks IsFarsi() for the language instead of taking it from
  // the parameter.
  ChangeMapsFeeLanguage();
}

void LanguageManager::ChangeMapsFeeLanguage() {
  for (const Ref<Text>& label : freeList) {
    if (!label) continue;
    const char* persian = "رایگان";
    // An RtlText gets the plain word, while other labels need its letters already shaped.
    const bool shapesItself = dynamic_cast<RtlText*>(label.Get()) != nullptr;
    label->text = !IsFarsi() ? "Free" : shapesItself ? persian : ShapePersian(persian);
  }
}

// Only extends the list: the objects keep their present visibility until the next Store().
void LanguageManager::AddEnText(const std::vector<Ref<Object>>& objects) {
  enLan.insert(enLan.end(), objects.begin(), objects.end());
}

void LanguageManager::AddFaText(const std::vector<Ref<Object>>& objects) {
  faLan.insert(faLan.end(), objects.begin(), objects.end());
}

Event<>& LanguageManager::SetLan() {
  static Event<> told;
  return told;
}

Event<>& LanguageManager::Uploaded() {
  static Event<> told;
  return told;
}

}  // namespace veloria
