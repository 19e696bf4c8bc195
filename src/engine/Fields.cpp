/*
 * Turns the texts of fields into typed values, and unpacks the arguments of operations. A field
 * without a text keeps the value it had, except an object reference, which is then looked up by
 * the field's name. Text that doesn't fit ends in FieldContext::Fail, which throws an error naming
 * the place and the field.
 */
#include "engine/Fields.h"

#include <charconv>

#include "base/Numbers.h"
#include "engine/Object.h"
#include "engine/World.h"

namespace veloria {

namespace {

// Reads as many numbers from a text as there are variables in `values`. The numbers are separated by spaces.
void ReadNumbers(const FieldContext& context, const std::string& text, std::initializer_list<float*> values) {
  const char* at = text.data();
  const char* end = at + text.size();
  for (float* value : values) {
    while (at < end && *at == ' ') ++at;
    const auto [rest, error] = ReadFraction(at, end, *value);
    if (error != std::errc()) context.Fail("\"" + text + "\" should be " + std::to_string(values.size()) + " numbers");
    at = rest;
  }
  // Spaces are skipped only before a number, so even one after the last number fails.
  if (at != end) context.Fail("\"" + text + "\" has more than " + std::to_string(values.size()) + " numbers");
}

}  // namespace

void FieldContext::Fail(const std::string& what) const { throw Error(place + ": " + fieldName + ": " + what); }

// Without a path, the field's own name is searched for below the owner, and only then may an
// optional field yield null. A path that is given must lead to an object, even for an optional
// field.
Object* FieldContext::FindObject(const std::string* path) const {
  if (!path && isOptional && !owner->Find(fieldName)) return nullptr;
  const std::string& wanted = path ? *path : fieldName;
  if (wanted == ".") return owner;
  Object* found = nullptr;
  // A leading slash starts the search at the root: "/Menu/Title" looks for "Menu/Title" there.
  if (wanted.starts_with('/')) {
    found = owner->Root().Find(std::string_view(wanted).substr(1));
  } else {
    found = owner->Find(wanted);
  }
  if (!found) Fail("there is no object \"" + wanted + "\"");
  return found;
}

void FailForMissingComponent(const FieldContext& context, const Object& object, const char* type) {
  context.Fail("object \"" + object.name + "\" has no " + ReadableTypeName(type));
}

// A truth value counts as 1 or 0; a text or an object throws.
double Argument::AsNumber() const {
  if (const auto* truth = std::get_if<bool>(&value)) return *truth ? 1 : 0;
  if (const auto* integer = std::get_if<int>(&value)) return *integer;
  if (const auto* number = std::get_if<float>(&value)) return *number;
  throw Error("the operation needs a number");
}

const std::string& Argument::AsText() const {
  if (const auto* text = std::get_if<std::string>(&value)) return *text;
  throw Error("the operation needs a text");
}

const Ref<Object>& Argument::AsObject() const {
  if (const auto* object = std::get_if<Ref<Object>>(&value)) return *object;
  throw Error("the operation needs an object");
}

void ReadField(const FieldContext& context, const std::string* text, bool& value) {
  if (!text) return;
  if (*text != "true" && *text != "false") context.Fail("\"" + *text + "\" should be true or false");
  value = *text == "true";
}

void ReadField(const FieldContext& context, const std::string* text, int& value) {
  if (!text) return;
  // Parsing stops at the first character that doesn't fit, so the end is compared too: "12px"
  // stops at "p" and fails. A number too large for an int fails by its error code.
  const auto [rest, error] = std::from_chars(text->data(), text->data() + text->size(), value);
  if (error != std::errc() || rest != text->data() + text->size()) {
    context.Fail("\"" + *text + "\" should be an integer");
  }
}

void ReadField(const FieldContext& context, const std::string* text, float& value) {
  if (text) ReadNumbers(context, *text, {&value});
}

void ReadField(const FieldContext& context, const std::string* text, std::string& value) {
  if (text) value = *text;
}

void ReadField(const FieldContext& context, const std::string* text, Vec2& value) {
  if (text) ReadNumbers(context, *text, {&value.x, &value.y});
}

void ReadField(const FieldContext& context, const std::string* text, Vec3& value) {
  if (text) ReadNumbers(context, *text, {&value.x, &value.y, &value.z});
}

void ReadField(const FieldContext& context, const std::string* text, Color& value) {
  if (!text) return;
  std::uint32_t number = 0;
  const char* end = text->data() + text->size();
  const bool hasAlpha = text->size() == 9;
  // The length is checked first, so at most eight hex digits are parsed, which always fit into 32
  // bits. Comparing the end then suffices to find a wrong digit.
  if (text->empty() || (*text)[0] != '#' || (!hasAlpha && text->size() != 7) ||
      std::from_chars(text->data() + 1, end, number, 16).ptr != end) {
    context.Fail("\"" + *text + "\" should be #RRGGBB or #RRGGBBAA");
  }
  // With alpha, the lowest byte is split off: "#FF000080" gives the colour FF0000 and 128 / 255,
  // about 0.5.
  value = hasAlpha ? Color::Hex(number >> 8, static_cast<float>(number & 255) / 255) : Color::Hex(number);
}

void ReadField(const FieldContext& context, const std::string* text, Ref<Object>& value) {
  // Null comes back only for an optional field whose object doesn't exist; the reference then
  // stays as it was.
  if (Object* object = context.FindObject(text)) value = object;
}

}  // namespace veloria
