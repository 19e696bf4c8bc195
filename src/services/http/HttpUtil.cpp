/*
 * Runs a download through `VelorHttpClient` and passes its progress and its end to the caller's
 * callbacks. These are tied to the returned `Download` by a weak pointer: once the caller releases
 * it, they are skipped. Success and failure both end by setting `isDone_`, after the caller's
 * callback has run.
 */
#include "services/http/HttpUtil.h"

#include "base/Log.h"
#include "services/http/VelorHttpClient.h"

namespace veloria {

namespace {

std::string MessageOf(const VelorHttpClient::Error& error) {
  switch (error.errorType) {
    case VelorHttpClient::ErrorType::DnsFailure:
    case VelorHttpClient::ErrorType::ConnectionFailure:
      return "Network Error";
    case VelorHttpClient::ErrorType::Timeout:
      return "Connection Timeout";
    case VelorHttpClient::ErrorType::HttpStatus:
      return std::to_string(error.statusCode);
    default:
      return error.message.empty() ? "Internal Error" : error.message;
  }
}

}  // namespace

std::shared_ptr<HttpUtil::Download> HttpUtil::DownloadFile(std::string url, http::Duration connectTimeout,
                                                           http::Duration stallTimeout,
                                                           std::function<void(const ProgressData&)> onProgress,
                                                           std::function<void(const std::string&)> onDone,
                                                           std::function<void(const std::string&)> onError) {
  const auto download = std::make_shared<Download>();
  const std::weak_ptr<Download> held = download;
  // Locking the pointer keeps the download alive while `onError` runs, even if the callback
  // releases the caller's copy. The guard lets `isDone_` be set even if `onError` throws.
  const auto fail = [held, onError](const std::string& message) {
    const auto download = held.lock();
    if (!download) return;
    if (onError) log::Guard("HttpUtil.DownloadFile native error callback exception", [&] { onError(message); });
    download->isDone_ = true;
  };
  const bool isStarted = VelorHttpClient::DownloadBytes(
      {.url = std::move(url), .connectTimeout = connectTimeout, .stallTimeout = stallTimeout},
      [held, onProgress](const VelorHttpClient::Progress& progress) {
        // Without a known size there is no fraction to tell, and the division would be by zero.
        // With 50 of 200 bytes, the progress is 0.25.
        if (!onProgress || progress.totalBytes < 1 || held.expired()) return;
        onProgress({static_cast<float>(progress.currentBytes) / static_cast<float>(progress.totalBytes),
                    progress.currentBytes, progress.totalBytes});
      },
      [held, onDone, fail](const VelorHttpClient::DownloadResponse& response) {
        const auto download = held.lock();
        if (!download) return;
        const bool isTaken = log::Guard("HttpUtil.DownloadFile done callback exception", [&] {
          if (onDone) onDone(response.data);
        });
        // The file has arrived but `onDone` threw, so the caller hears of it through `onError`.
        if (!isTaken) fail("Internal Error");
        download->isDone_ = true;
      },
      [fail](const VelorHttpClient::Error& error) { fail(MessageOf(error)); });
  // Nothing was sent, so no callback would ever come from the client. The failure is reported
  // here, before the caller has the download.
  if (!isStarted) fail("Internal Error");
  return download;
}

}  // namespace veloria
