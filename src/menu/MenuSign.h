#pragma once

#include <functional>
#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

class Text;

// What a tile in the menu says below its name.
struct SignState {
  // Ready: the player can take something. Closed: there is nothing more today, so a tap on the tile has no effect.
  enum class Look { Plain, Ready, Closed };
  Words words;  // without words, the tile shows only its name
  Look look = Look::Plain;

  static SignState Ready() { return {{.fa = "آماده", .en = "Ready"}, Look::Ready}; }
};

// A tile in the menu's row. Its subject decides what it shows, and `MenuSigns` decides where it stands.
class MenuSign : public Component, public LanguageListener {
 public:
  std::string place;  // if several tiles share a place in the row, the first one that is wanted gets it
  bool isWanted = false;
  SignState state;
  std::function<Words()> clock;  // gives the tile's words if they change with the time, like a countdown

  // Updates the look and the words of the tile.
  void Follow();

  // A place in the row, counted from the side where the row begins.
  struct Span {
    float from = 0;
    float width = 0;
  };
  void Head(Span goal);
  // Moves the tile towards its new place: 0 stands for the old place, and 1 for the new one.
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
  bool isNew_ = false;  // whether the tile has come since the last frame
};

}  // namespace veloria
