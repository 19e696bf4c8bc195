/*
 * Reads a tune's file at once if possible, and otherwise asks for it when Bytes is first called.
 */
#include "engine/sound/Tune.h"

#include "engine/platform/Files.h"

namespace veloria {

Tune Tune::At(const std::string& path) {
  Tune tune(ReadFile(path).value_or(""));
  if (tune.content_->bytes.empty()) tune.content_->path = path;
  return tune;
}

const std::string& Tune::Bytes() const {
  if (!content_->path.empty()) {
    // Taking the path out makes this the only request, also for copies of the tune, because they
    // share `content_`.
    ReadLater(std::exchange(content_->path, ""),
              [content = content_](std::string read) { content->bytes = std::move(read); });
  }
  return content_->bytes;
}

}  // namespace veloria
