/*
 * Converts a content pack to compressed JSON and back.
 */
#include "models/packs/PackFile.h"

#include "base/Encoding.h"

namespace veloria::packs {

namespace {

// Counts the Base64 text too, so 256 MiB leave room for about 192 MiB of files.
constexpr std::size_t sizeLimit = 256 * 1024 * 1024;

}  // namespace

std::string PackFile::Write() const {
  Json encoded = Json::Record();
  // JSON text can't hold arbitrary bytes, so each file is stored as Base64, four characters for
  // three bytes.
  for (const auto& [name, bytes] : files) encoded.Set(name, EncodeBase64(bytes));
  return Gzip(Json(Json::Record{{"record", record}, {"files", std::move(encoded)}}).Write());
}

PackFile PackFile::Read(std::string_view bytes) {
  const Json content = Json::Parse(Gunzip(bytes, sizeLimit));
  PackFile pack{.record = content["record"]};
  for (const auto& [name, encoded] : content["files"].Members()) {
    pack.files[name] = DecodeBase64(encoded.As<std::string>());
  }
  return pack;
}

}  // namespace veloria::packs
