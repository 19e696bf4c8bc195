#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class Text;

// Keeps the player's language and hands it to the engine, which writes every text and mirrors every screen. Only what
// exists once for each language has to be registered here.
class LanguageManager : public Component {
 public:
  static constexpr int awakeOrder = -90;  // what wakes later sees the stored language
  static inline Ref<LanguageManager> instance;

  // Objects of which English shows the one and Persian the other, in pairs.
  std::vector<Ref<Object>> enLan;
  std::vector<Ref<Object>> faLan;
  // Labels of fees that say "free".
  std::vector<Ref<Text>> freeList;

  static bool IsFarsi();
  // Brings everything in line with the stored language, and stores the default one at a first start.
  void SetLanguage();
  // Switches to the other language.
  void ChangeLanguage() { Choose(!IsFarsi()); }
  void Choose(bool isFarsi);
  void ChangeMapsFeeLanguage();
  void AddEnText(const std::vector<Ref<Object>>& objects);
  void AddFaText(const std::vector<Ref<Object>>& objects);

  // Tells after each switch by the player.
  static Event<>& SetLan();
  // Tells when the back end knows of the switch: it writes in the language of the record that it has.
  static Event<>& Uploaded();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Store(bool isFarsi);
};

}  // namespace veloria
