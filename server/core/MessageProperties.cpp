/*
 * Reads and rewrites the optional text properties that travel with a message. Quote() fills the
 * quote fields from the quoted message itself, whatever the author's game had put there, and adds
 * no field that the message lacks. DropLink() erases entries instead of changing their values.
 */
#include "server/core/MessageProperties.h"

#include <cstdlib>

namespace veloria::server {

std::string PropertyOf(const net::TextMap& properties, const char* key) {
  if (!properties) return "";
  const auto found = properties->find(key);
  return found == properties->end() ? "" : found->second;
}

// The map isn't tested here, so callers must first make sure that there are properties, as Quote()
// does.
void ReplaceExisting(net::TextMap& properties, const char* key, const std::string& value) {
  const auto claimed = properties->find(key);
  if (claimed != properties->end()) claimed->second = value;
}

void Quote(const std::optional<Quoted>& quoted, net::TextMap& properties) {
  if (!properties) return;
  if (!quoted) {
    ReplaceExisting(properties, "reply", "False");
    for (const char* key : {"r_name", "r_msg", "r_messageId", "r_clientId"}) ReplaceExisting(properties, key, "");
    return;
  }
  const auto said = [&](const char* key) { return PropertyOf(quoted->properties, key); };
  // atoi turns a missing or wordy reaction into 0, so "3" makes a sticker and "" doesn't; a
  // voice_id outranks both.
  const bool isSticker = !said("sticker_pack_id").empty() || std::atoi(said("reaction").c_str()) > 0;
  ReplaceExisting(properties, "r_name", said("NickName"));
  ReplaceExisting(properties, "r_verification_type", said("verification_type"));
  ReplaceExisting(properties, "r_clientId", quoted->sender);
  ReplaceExisting(properties, "r_msg", !said("voice_id").empty() ? "Voice" : isSticker ? "Sticker" : quoted->message);
}

void DropLink(net::TextMap& properties) {
  if (!properties) return;
  std::erase_if(*properties,
                [](const auto& entry) { return entry.first.starts_with("dozuriz_") || entry.first == inEnglish; });
}

}  // namespace veloria::server
