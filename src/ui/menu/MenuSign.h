#pragma once

#include <functional>
#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Language.h"

namespace veloria {

class Image;
class Text;

// What a tile in the menu shows at the moment: its look, and the text below its name.
struct SignState {
  // The looks of a tile in the menu. `Ready` means that the player can collect something there. `Closed` means that
  // there is nothing more today, so the tile can't be tapped.
  enum class Look { Plain, Ready, Closed };
  Words words;  // the text that a tile in the menu shows below its name, such as "Ready"; may be empty
  Look look = Look::Plain;

  static SignState Ready() { return {{.fa = "آماده", .en = "Ready"}, Look::Ready}; }
};

// A tile in the menu, for example for the daily reward. The part of the game to which it belongs decides what it shows,
// and `MenuSigns` arranges all tiles in a row.
class MenuSign : public Component, public LanguageListener {
 public:
  // Several tiles can have the same place in the row; then only the first one that has something to show is visible.
  std::string place;
  int level = 1;  // the lowest player level at which the tile appears
  bool isWanted = false;
  SignState state;
  // For a tile in the menu whose text changes all the time, like a countdown: returns the present text.
  std::function<Words()> clock;

  // Updates the look and the words of the tile.
  void Follow();

  // The position and width of a tile, measured from the beginning of the row.
  struct Span {
    float from = 0;
    float width = 0;
  };
  void Head(Span goal);
  // Moves the tile to a new place in the menu's row. `part` tells how much of the way is done, from 0 to 1.
  void Go(float part);
  // Lets the picture of the tile hop, to remind the player that something is ready there.
  void Hop();
  // Shows the prize that can be won there. A prize takes the place of another one by turning like a coin.
  void ShowPrize(const Picture& prize);

  void OnEnable() override;
  void OnLanguage() override { PlaceParts(); }
  static void Describe(Type& type);

 private:
  void PlaceParts();
  void ChangePrize();

  Ref<Object> gateway_;
  Ref<Text> title_;
  Ref<Object> stateArea_;
  Ref<Object> frame_;
  Ref<Object> ready_;
  Ref<Object> closed_;
  Ref<Image> thing_;
  Picture prize_;
  Span start_;
  Span goal_;
  Span at_;
  // Whether this tile in the menu stands at its next place in the row at once, without sliding there.
  bool isNew_ = false;
  bool appears_ = false;  // whether this tile was hidden before, and isn't fully visible yet
};

}  // namespace veloria
