/*
 * Turns the texts of scene fields into gradients, corners, shadows and fractions. Apart from the
 * one for fractions, which passes its whole text on, each reader splits its text at spaces and
 * hands single words through `Read` to the `ReadField` of a colour or a number. The number or look
 * of the words then decides what they mean, and a text that doesn't match goes to `context.Fail`.
 * If the text is null, the value stays as it was, so defaults survive.
 */
#include "engine/draw/Style.h"

#include <array>
#include <sstream>

namespace veloria {

namespace {

std::vector<std::string> Values(const std::string& text) {
  std::istringstream stream(text);
  std::vector<std::string> words;
  for (std::string word; stream >> word;) {
    // The ">" between colours is only dropped if it has spaces around it. In "#FFF3BF>#F8CB52" it
    // stays within a single word.
    if (word != ">") words.push_back(std::move(word));
  }
  return words;
}

template <typename T>
T Read(const FieldContext& context, const std::string& word) {
  T value{};
  ReadField(context, &word, value);
  return value;
}

}  // namespace

void ReadField(const FieldContext& context, const std::string* text, Gradient& value) {
  if (!text) return;
  std::vector<Color> colors;
  for (const std::string& word : Values(*text)) colors.push_back(Read<Color>(context, word));
  switch (colors.size()) {
    case 1:
      // A single colour converts to a gradient with the same colour in all three places.
      value = colors[0];
      break;
    case 2:
      // This constructor calculates the middle colour, halfway between the two.
      value = {colors[0], colors[1]};
      break;
    case 3:
      value = {colors[0], colors[1], colors[2]};
      break;
    // A text without any words also ends here, with no colours.
    default:
      context.Fail("a gradient has one to three colours, not \"" + *text + "\"");
  }
}

void ReadField(const FieldContext& context, const std::string* text, Corners& value) {
  if (!text) return;
  std::vector<float> radii;
  for (const std::string& word : Values(*text)) radii.push_back(Read<float>(context, word));
  if (radii.size() == 1) {
    value = radii[0];
  } else if (radii.size() == 4) {
    value = {radii[0], radii[1], radii[2], radii[3]};
  } else {
    context.Fail("corners have one or four radii, not \"" + *text + "\"");
  }
}

void ReadField(const FieldContext& context, const std::string* text, Shadow& value) {
  if (!text) return;
  const std::vector<std::string> words = Values(*text);
  // Clears the old shadow first, so that parts which the text leaves out are 0 and don't keep
  // earlier values.
  value = {};
  // Plain numbers fill these places in order, wherever they stand between the other words. In "0 7
  // blur 12", 0 goes to x and 7 to y, while 12 belongs to "blur".
  float* const places[] = {&value.offset.x, &value.offset.y};
  std::size_t numbers = 0;
  for (std::size_t i = 0; i < words.size(); ++i) {
    if (words[i][0] == '#') {
      value.color = Read<Color>(context, words[i]);
    } else if ((words[i] == "blur" || words[i] == "spread") && i + 1 < words.size()) {
      (words[i] == "blur" ? value.blur : value.spread) = Read<float>(context, words[i + 1]);
      // Skips the number that was just read together with its keyword, or else it would count as
      // part of the offset.
      ++i;
    } else if (numbers < 2) {
      *places[numbers++] = Read<float>(context, words[i]);
    } else {
      context.Fail("a shadow reads like \"#00000080 0 7 blur 12 spread 2\", not \"" + *text + "\"");
    }
  }
  value.offset.y = -value.offset.y;  // y points downward in scene files, but upward on the canvas
}

void ReadField(const FieldContext& context, const std::string* text, Fraction& value) {
  if (text) value = Read<float>(context, *text);
}

}  // namespace veloria
