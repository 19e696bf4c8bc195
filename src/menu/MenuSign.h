#pragma once

#include <functional>
#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

class Text;

// The text below a tile's name in the menu, and the tile's look.
struct SignState {
  // The looks of a tile in the menu. `Ready` means that the player can collect something there. `Closed` means that
  // there is nothing more today, so the tile can't be tapped.
  enum class Look { Plain, Ready, Closed };
  Words words;  // the text below the tile's name; may be empty
  Look look = Look::Plain;

  static SignState Ready() { return {{.fa = "آماده", .en = "Ready"}, Look::Ready}; }
};

// A tile in the menu, for example for the daily reward. The part of the game to which it belongs decides what it shows,
// and `MenuSigns` arranges all tiles in a row.
class MenuSign : public Component, public LanguageListener {
 public:
  // Several tiles can have the same place in the row; then only the first one that has something to show is visible.
  std::string place;
  bool isWanted = false;
  SignState state;
  std::function<Words()> clock;  // returns the tile's text if it changes all the time, like a countdown

  // Updates the look and the words of the tile.
  void Follow();

  // The position and width of a tile, measured from the beginning of the row.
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
  bool isNew_ = false;  // whether the tile has just appeared in the row
};

}  // namespace veloria
