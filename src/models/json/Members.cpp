/*
 * Writes, reads and compares records without knowing their types. Each field has an offset into
 * the record and a `Kind`, whose functions cast the address found there back to the member's type.
 * A model pointer must therefore point to the very type that the list was made for. The functions
 * at the end connect the templates in Model.h to these lists.
 */
#include "models/json/Members.h"

#include <algorithm>

namespace veloria::models {

namespace {

const char* At(const void* model, std::size_t offset) { return static_cast<const char*>(model) + offset; }

}  // namespace

void Members::Add(std::string_view key, std::size_t offset, const Kind& kind) {
  // `Field::Key` cuts the key out by position, two characters from each end, so both must change
  // together. The key is written as it is, without escaping.
  fields_.push_back({",\"" + std::string(key) + "\":", offset, &kind});
}

// Finds a record's member by its JSON key. Most JSON texts have the keys in the record's own order, so the member after
// the last one found is tried first.
const Members::Field* Members::Find(std::string_view key, std::size_t likely) const {
  if (likely < fields_.size() && fields_[likely].Key() == key) return &fields_[likely];
  const auto found =
      std::find_if(fields_.begin(), fields_.end(), [&](const Field& field) { return field.Key() == key; });
  return found == fields_.end() ? nullptr : &*found;
}

void Members::Write(Writer& out, const void* model) const {
  out.Raw('{');
  for (const Field& field : fields_) {
    // The first field leaves out the comma that its prefix begins with.
    out.Raw(std::string_view(field.prefix).substr(&field == fields_.data() ? 1 : 0));
    field.kind->write(out, At(model, field.offset));
  }
  out.Raw('}');
}

void Members::Read(Reader& in, void* model) const {
  if (!in.Open('{')) return;
  std::size_t likely = 0;
  do {
    if (const Field* field = Find(in.Key(), likely)) {
      field->kind->read(in, static_cast<char*>(model) + field->offset);
      likely = static_cast<std::size_t>(field - fields_.data()) + 1;
    } else {
      // `likely` stays as it is, so the known key after an unknown one can still be found at the
      // first try.
      in.Skip();
    }
  } while (in.More());
}

bool Members::Equal(const void* left, const void* right) const {
  return std::all_of(fields_.begin(), fields_.end(), [&](const Field& field) {
    return field.kind->equal(At(left, field.offset), At(right, field.offset));
  });
}

std::string WriteModel(const Members& members, const void* model, Writer::Enums enums) {
  Writer out(enums);
  members.Write(out, model);
  return out.Take();
}

bool ReadModel(const Members& members, void* model, std::string_view json) {
  Reader in(json);
  const bool present = !in.Null();
  if (present) members.Read(in, model);
  // This also runs after "null", so text behind it is refused there, too.
  in.End();
  return present;
}

bool EqualModels(const Members& members, const void* left, const void* right) { return members.Equal(left, right); }

}  // namespace veloria::models
