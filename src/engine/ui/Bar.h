#pragma once

#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

class Text;

// A part of a whole, shown by the length of the object "fill" below it. It begins where reading begins.
class Bar : public Component, public LanguageListener {
 public:
  float minimum = 0;
  float maximum = 1;
  bool isTimeline = false;    // time runs from left to right in every language
  Color fillInk{0, 0, 0, 0};  // of the label's letters that stand on the bar; by default the same as of the others

  float Value() const { return value_; }
  virtual void Set(float value);

  void OnLanguage() override { Show(); }
  void Awake() override { Show(); }
  static void Describe(Type& type);

 protected:
  // The part from 0 to 1, and where it ends between the left and the right edge.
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
