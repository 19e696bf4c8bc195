#pragma once

struct SDL_Rect;

namespace veloria {

// The help that a system gives to someone who types: the phone's keyboard, or the words that a desktop proposes.
class ScreenKeyboard {
 public:
  // `field` is the place of the text field in the window, which the help shall not cover. Called again when the field
  // has moved.
  static void Open(const SDL_Rect& field);
  static void Close();
};

}  // namespace veloria
