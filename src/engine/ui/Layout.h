#pragma once

#include <array>
#include <optional>

#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

class World;

enum class LayoutAlign { Start, Middle, End, Stretch };
constexpr auto EnumNames(LayoutAlign) { return std::array{"Start", "Middle", "End", "Stretch"}; }

// Tells a row, column or grid how to arrange the object that has this component. Objects without it keep their size.
class LayoutItem final : public Component {
 public:
  float grow = 0;          // the object's share of the free room in the layout; 0 keeps its own size
  bool fitsWidth = false;  // whether the object's width follows from its text, picture or children
  bool fitsHeight = false;
  // Whether the object keeps its own position, and isn't arranged by the row, column or grid that contains it.
  bool isFree = false;
  std::optional<float> lengthBeforeGrowth;

  static void Describe(Type& type);
};

// Arranges the visible children of its object. This happens at the end of the frame, and only if something has changed:
// the children's order, a size, which children are visible, or the language. Until then children may be moved freely.
class Layout : public Component {
 public:
  // The horizontal and the vertical axis. Children are arranged horizontally first, because the height of a text
  // depends on its width.
  enum Axis { X, Y };

  float gap = 0;
  // The distance of the children from the object's edges. One number holds for all sides, two for left and right and
  // for top and bottom, and four for left, top, right and bottom.
  std::vector<float> padding;
  bool fits = false;   // whether the row, column or grid becomes as long as its children need
  float shortest = 0;  // the smallest length of a row, column or grid that becomes as long as its children need
  // Whether the row, column or grid is drawn smaller while its children need more room than there is.
  bool shrinks = false;
  // Whether the layout starts at the left in English; otherwise it starts at the right in both languages.
  bool isMirrored = true;
  bool fromLeft = false;  // whether children are arranged from the left in both English and Persian

  void OnEnable() override;
  void OnDisable() override;
  // Arranges the children of this object immediately.
  void Settle(Axis axis);
  // The width or height that the layout needs to show all its children.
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
  // Calculates the position and length of each child along one axis. Positions are measured from the start of the row
  // or column.
  virtual std::vector<Line> Arrange(const std::vector<Item>& items, Axis axis, float length) const = 0;

  // The children that are arranged. The result holds until the next call.
  const std::vector<Item>& Items(Axis axis) const;
  float Before(Axis axis) const { return Padding(axis == X ? 0 : 1); }
  float After(Axis axis) const { return Padding(axis == X ? 2 : 3); }

 private:
  float Padding(std::size_t side) const;
  // A hash of everything on which the arrangement depends. If it stays the same, nothing has to be arranged anew.
  std::size_t State(const std::vector<Item>& items, Axis axis) const;
  bool IsReversed(Axis axis) const { return axis == X && !fromLeft && (!isMirrored || IsRightToLeft()); }
  void FitTo(Axis axis, float length);
  float ScaleToFit() const;

  // For each axis, a hash of everything on which the last arrangement of the children depended. If it is still the
  // same, nothing has to be arranged anew.
  std::array<std::size_t, 2> settled_{};
  // For each axis, what `Items` has found last, and how many changes there had been then.
  struct Found {
    std::vector<Item> items;
    std::uint64_t changes = 0;
  };
  mutable std::array<Found, 2> found_;
};

// The common base class of rows and columns.
class LineLayout : public Layout {
 public:
  // How children are aligned across the direction of the row or column: in a row, vertically.
  LayoutAlign align = LayoutAlign::Middle;
  LayoutAlign spread = LayoutAlign::Start;  // how children are aligned along the row or column if there is room left

  float Wish(Axis axis) const override;
  static void Describe(Type& type);

 protected:
  std::vector<Line> Arrange(const std::vector<Item>& items, Axis axis, float length) const override;
};

class Row : public LineLayout {
 public:
 protected:
  Axis MainAxis() const override { return X; }
};

class Column : public LineLayout {
 public:
 protected:
  Axis MainAxis() const override { return Y; }
};

// Arranges children in a grid of cells of the same size, row by row.
class Grid : public Layout {
 public:
  int columns = 2;
  // The size of the grid's cells. If the width is 0, the cells share the available width. If the height is 0, children
  // keep their own heights.
  Vec2 cell{0, 100};
  LayoutAlign spread = LayoutAlign::Start;  // the alignment of the grid's last row if it isn't full

  float Wish(Axis axis) const override;
  static void Describe(Type& type);

 protected:
  Axis MainAxis() const override { return Y; }
  std::vector<Line> Arrange(const std::vector<Item>& items, Axis axis, float length) const override;

 private:
  std::vector<Line> ArrangeOwnHeights(const std::vector<Item>& items) const;
};

// The length that an object needs to show its text, picture or children completely. Without any of them, its own
// length.
float PreferredLength(const Object& object, Layout::Axis axis);

// Arranges everything below an object immediately, even if it is hidden.
void LayoutNow(Object& root);
// Arranges all visible objects at the end of each frame.
void UseLayouts(World& world);

}  // namespace veloria
