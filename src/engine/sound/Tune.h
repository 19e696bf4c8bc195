#pragma once

#include <memory>
#include <string>

namespace veloria {

// A piece of music, as an MP3 file. A browser loads the file only when somebody wants to hear it.
class Tune {
 public:
  explicit Tune(std::string bytes) : content_(std::make_shared<Content>(std::move(bytes))) {}
  static Tune At(const std::string& path);

  // The bytes of the file, or nothing as long as a browser is loading it.
  const std::string& Bytes() const;

 private:
  struct Content {
    std::string bytes;
    std::string path;  // where the file still has to be loaded from
  };
  std::shared_ptr<Content> content_;
};

}  // namespace veloria
