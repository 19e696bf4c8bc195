#pragma once

#include <functional>
#include <memory>
#include <string>

#include "http/Client.h"

namespace veloria {

// Fetches one file whole.
class HttpUtil {
 public:
  struct ProgressData {
    float Progress = 0;  // 0 to 1
    std::int64_t CurrentDownloadedSize = 0;
    std::int64_t MaxSize = 0;
  };

  // Done once one of the callbacks has run; a routine can wait for it: `co_await HttpUtil::DownloadFile(...)`. Whoever
  // has let go of it is told nothing any more, so callbacks may use what holds it.
  class Download {
   public:
    bool IsDone() const { return isDone_; }

   private:
    friend class HttpUtil;
    bool isDone_ = false;
  };

  // `onProgress` hears nothing when the server doesn't tell the size. `onError` gets "Network Error", "Connection
  // Timeout", a status such as "404", or what else went wrong; also when `onDone` throws.
  [[nodiscard]] static std::shared_ptr<Download> DownloadFile(std::string url, http::Duration connectTimeout,
                                                              http::Duration stallTimeout,
                                                              std::function<void(const ProgressData&)> onProgress,
                                                              std::function<void(const std::string& bytes)> onDone,
                                                              std::function<void(const std::string& message)> onError);
};

}  // namespace veloria
