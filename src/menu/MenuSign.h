#pragma once

#include <functional>
#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

class Text;

// What a tile of the menu says below its name.
struct SignState {
  // Ready: there is something to take. Closed: nothing more today, so it takes no tap.
  enum class Look { Plain, Ready, Closed };
  Words words;  // without any the name stands alone
  Look look = Look::Plain;

  static SignState Ready() { return {{.fa = "آماده", .en = "Ready"}, Look::Ready}; }
};

// A tile in the menu's row. It shows what its subject tells; MenuSigns gives it its place.
class MenuSign : public Component, public LanguageListener {
 public:
  std::string place;  // of those that share one, the first that is wanted has it
  bool isWanted = false;
  SignState state;
  std::function<Words()> clock;  // for words that change by themselves

  // Shows the present state.
  void Follow();

  // Its place in the row, counted from where that begins.
  struct Span {
    float from = 0;
    float width = 0;
  };
  void Head(Span goal);
  // So far on the way to it: 0 to 1.
  void Go(float part);

  void OnLanguage() override { PlaceParts(); }
  static void Describe(Type& type);

 private:
  void PlaceParts();

  Ref<Object> gateway_;
  Ref<Text> title_;
  Ref<Object> stateArea_;
  Ref<Object> frame_;
  Ref<Object> ready_;
  Ref<Object> closed_;
  Span start_;
  Span goal_;
  Span at_;
  bool isNew_ = false;  // has come since the last frame
};

}  // namespace veloria
