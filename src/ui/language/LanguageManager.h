#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Text;

// Stores the player's language and passes it to the engine, which translates every text and mirrors every screen. Only
// objects that exist in a separate version for each language must be registered here.
class LanguageManager : public Component {
 public:
  static constexpr int awakeOrder = -90;  // wakes before most components, so that they already see the stored language
  static inline Ref<LanguageManager> instance;

  // Pairs of objects: one is only shown in English, and the other one only in Persian.
  std::vector<Ref<Object>> enLan;
  std::vector<Ref<Object>> faLan;
  // The labels that show the word "free" if there is no fee.
  std::vector<Ref<Text>> freeList;

  static bool IsFarsi();
  // Shows all texts in the stored language. At the first start, the default language is stored.
  void SetLanguage();
  // Switches to the other language.
  void ChangeLanguage() { Choose(!IsFarsi()); }
  void Choose(bool isFarsi);
  void ChangeMapsFeeLanguage();
  void AddEnText(const std::vector<Ref<Object>>& objects);
  void AddFaText(const std::vector<Ref<Object>>& objects);

  // Raised each time the player switches the language.
  static Event<>& SetLan();
  // Raised when the back end has stored the new language. From then on it writes to the player in that language.
  static Event<>& Uploaded();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Store(bool isFarsi);
};

}  // namespace veloria
