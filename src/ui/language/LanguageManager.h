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
  // This component starts before most others, so that they already find the language that the player has chosen.
  static constexpr int awakeOrder = -90;
  static inline Ref<LanguageManager> instance;

  // Pairs of objects on the screen: the first is only shown in English, the second only in Persian.
  std::vector<Ref<Object>> enLan;
  std::vector<Ref<Object>> faLan;
  // The labels on games without a fee; they show the word "free" in the player's language.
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
  // Event that is raised when the server has stored the player's new language. From then on the server's messages to
  // the player are in that language.
  static Event<>& Uploaded();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Store(bool isFarsi);
};

}  // namespace veloria
