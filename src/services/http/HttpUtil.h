#pragma once

#include <functional>
#include <memory>
#include <string>

#include "net/http/Client.h"

namespace veloria {

// Downloads a whole file.
class HttpUtil {
 public:
  struct ProgressData {
    float Progress = 0;  // the downloaded part of the file, from 0 to 1
    std::int64_t CurrentDownloadedSize = 0;
    std::int64_t MaxSize = 0;
  };

  // A running download. `IsDone` is true once one of the callbacks was called. A routine can wait for it: `co_await
  // HttpUtil::DownloadFile(...)`. If the caller releases the download, no callback is called any more. So callbacks may
  // use the object that holds the download.
  class Download {
   public:
    bool IsDone() const { return isDone_; }

   private:
    friend class HttpUtil;
    bool isDone_ = false;
  };

  // Starts to download a file. `onProgress` is only called if the server tells the file's size. `onError` gets "Network
  // Error", "Connection Timeout", a status such as "404", or another message. It is also called if `onDone` throws.
  [[nodiscard]] static std::shared_ptr<Download> DownloadFile(std::string url, http::Duration connectTimeout,
                                                              http::Duration stallTimeout,
                                                              std::function<void(const ProgressData&)> onProgress,
                                                              std::function<void(const std::string& bytes)> onDone,
                                                              std::function<void(const std::string& message)> onError);
};

}  // namespace veloria
