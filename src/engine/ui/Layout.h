#pragma once

#include <array>
#include <optional>

#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

class World;

enum class LayoutAlign { Start, Middle, End, Stretch };
constexpr auto EnumNames(LayoutAlign) { return std::array{"Start", "Middle", "End", "Stretch"}; }

// How an object wants to be treated by the layout around it. Without one it keeps its size.
class LayoutItem : public Component {
 public:
  float grow = 0;          // its share of the room that is left
  bool fitsWidth = false;  // as wide, or as high, as what it shows
  bool fitsHeight = false;
  bool isFree = false;  // keeps its own place
  std::optional<float> lengthBeforeGrowth;

  static void Describe(Type& type);
};

// Puts its shown children in order. It acts at the end of the frame, and only when something has changed: the order,
// the sizes, who is shown, the language. Until then children may be moved at will.
class Layout : public Component {
 public:
  // The two axes are settled one after the other, since the height of a text depends on its width.
  enum Axis { X, Y };

  float gap = 0;
  std::vector<float> padding;  // one for all sides; sides and ends; or left, top, right, bottom
  bool fits = false;           // is itself as long as its children need
  float shortest = 0;          // but at least so long
  bool shrinks = false;        // is drawn smaller while they need more room than there is
  bool isMirrored = true;      // starts at the left in English
  bool fromLeft = false;       // does so in both languages

  void OnEnable() override;
  void OnDisable() override;
  // Acts now, for this object alone.
  void Settle(Axis axis);
  // The length that the children need.
  virtual float Wish(Axis axis) const = 0;
  static void Describe(Type& type);

 protected:
  struct Item {
    Object* object;
    float wish;
    float grow;
    bool fits;
  };
  struct Line {
    float from;
    float length;
  };

  virtual Axis MainAxis() const = 0;
  // A place for each item, counted from where the axis starts.
  virtual std::vector<Line> Arrange(const std::vector<Item>& items, Axis axis, float length) const = 0;

  std::vector<Item> Items(Axis axis) const;
  float Before(Axis axis) const { return Padding(axis == X ? 0 : 1); }
  float After(Axis axis) const { return Padding(axis == X ? 2 : 3); }

 private:
  float Padding(std::size_t side) const;
  // Changes with everything that an arrangement depends on.
  std::size_t State(const std::vector<Item>& items, Axis axis) const;
  bool IsReversed(Axis axis) const { return axis == X && !fromLeft && (!isMirrored || IsRightToLeft()); }
  void FitTo(Axis axis, float length);
  float ScaleToFit() const;

  std::array<std::size_t, 2> settled_{};  // the state that the last arrangement left
};

// Rows and columns.
class LineLayout : public Layout {
 public:
  LayoutAlign align = LayoutAlign::Middle;  // across
  LayoutAlign spread = LayoutAlign::Start;  // along, when there is room left

  float Wish(Axis axis) const override;
  static void Describe(Type& type);

 protected:
  std::vector<Line> Arrange(const std::vector<Item>& items, Axis axis, float length) const override;
};

class Row : public LineLayout {
 public:
  static void Describe(Type& type) { LineLayout::Describe(type); }

 protected:
  Axis MainAxis() const override { return X; }
};

class Column : public LineLayout {
 public:
  static void Describe(Type& type) { LineLayout::Describe(type); }

 protected:
  Axis MainAxis() const override { return Y; }
};

// Cells of one size, row by row.
class Grid : public Layout {
 public:
  int columns = 2;
  // A width of 0 shares the width that there is; with a height of 0 children keep their own.
  Vec2 cell{0, 100};
  LayoutAlign spread = LayoutAlign::Start;  // where an unfinished last row stands

  float Wish(Axis axis) const override;
  static void Describe(Type& type);

 protected:
  Axis MainAxis() const override { return Y; }
  std::vector<Line> Arrange(const std::vector<Item>& items, Axis axis, float length) const override;

 private:
  std::vector<Line> ArrangeOwnHeights(const std::vector<Item>& items) const;
};

// What an object needs to show its text, picture or children whole; its own size when it has none of them.
float PreferredLength(const Object& object, Layout::Axis axis);

// Lays out everything below an object now, whether it is shown or not.
void LayoutNow(Object& root);
// Lays out all shown objects at the end of each frame.
void UseLayouts(World& world);

}  // namespace veloria
