#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Text;

// Keeps the player's language and hands it to the engine, which writes every text and mirrors every screen. Only
// objects that exist once for each language have to be registered here.
class LanguageManager : public Component {
 public:
  static constexpr int awakeOrder = -90;  // components that wake later already see the stored language
  static inline Ref<LanguageManager> instance;

  // Pairs of objects, one of which is only shown in English and the other in Persian.
  std::vector<Ref<Object>> enLan;
  std::vector<Ref<Object>> faLan;
  // The labels that show the word "free" in place of a fee.
  std::vector<Ref<Text>> freeList;

  static bool IsFarsi();
  // Shows everything in the stored language; at a first start the default language is stored.
  void SetLanguage();
  // Switches to the other language.
  void ChangeLanguage() { Choose(!IsFarsi()); }
  void Choose(bool isFarsi);
  void ChangeMapsFeeLanguage();
  void AddEnText(const std::vector<Ref<Object>>& objects);
  void AddFaText(const std::vector<Ref<Object>>& objects);

  // Told each time the player switches the language.
  static Event<>& SetLan();
  // Told when the back end knows of a language switch: it writes to players in the language of their record.
  static Event<>& Uploaded();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Store(bool isFarsi);
};

}  // namespace veloria
