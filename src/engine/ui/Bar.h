#pragma once

#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

class Text;

// Shows a value by the length of a bar. The object "fill", which this object contains, is the filled part of the bar.
// It begins on the side where reading begins.
class Bar : public Component, public LanguageListener {
 public:
  float minimum = 0;
  float maximum = 1;
  // Whether the bar shows the progress of time, such as in a film; it then runs from left to right in every language.
  bool isTimeline = false;
  // The colour of those letters of the bar's label that lie on the filled part. If it is transparent, all letters keep
  // the label's usual colour.
  Color fillInk{0, 0, 0, 0};

  float Value() const { return value_; }
  virtual void Set(float value);

  void OnLanguage() override { Show(); }
  void Awake() override { Show(); }
  static void Describe(Type& type);

 protected:
  // `Part` gives the bar's value as a fraction from 0 to 1. `End` gives the point where the filled part ends, from 0 at
  // the bar's left edge to 1 at the right one.
  float Part() const;
  float End() const { return FromRight() ? 1 - Part() : Part(); }
  bool FromRight() const { return !isTimeline && IsRightToLeft(); }
  virtual void Show();

  float value_ = 0;

 private:
  Ref<Object> fill_;
  Ref<Text> label_;
};

}  // namespace veloria
