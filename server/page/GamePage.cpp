#include "server/page/GamePage.h"

#include <fstream>

#include "base/Replace.h"
#include "server/configuration/Records.h"
#include "server/http/FolderFile.h"
#include "server/http/WebPage.h"
#include "server/page/FirstStep.h"

namespace veloria::server {

namespace {

const std::map<std::string, const char*> types = {
    {".html", "text/html; charset=utf-8"},
    {".js", "text/javascript; charset=utf-8"},
    {".json", "application/json"},
    {".webmanifest", "application/manifest+json"},
    {".wasm", "application/wasm"},
    {".svg", "image/svg+xml"},
    {".png", "image/png"},
    {".jpg", "image/jpeg"},
    {".ico", "image/x-icon"},
    {".mp4", "video/mp4"},
    {".mp3", "audio/mpeg"},
};

// Whether a file's name or folder tells the version, so that what it holds never changes.
bool IsVersioned(const std::string& path) {
  int digits = 0;
  for (const unsigned char sign : path) {
    digits = std::isxdigit(sign) ? digits + 1 : 0;
    if (digits >= 8) return true;
  }
  return false;
}

// The page runs what comes from here, and nothing else. No other page shows it in a frame, or gets hold of its window,
// not even one that it has opened itself. Phones with iOS 15 let no page run a program like this one without
// "unsafe-eval", and their "self" doesn't hold for WebSockets. A plain page also asks whether this name is known, and
// whether the browser trusts it.
std::string Rights(const HttpRequest& request, const std::string& name) {
  const std::string host = request.Header("host");
  const std::string links =
      (request.isPlain ? " ws://" : " wss://") + host + (name.empty() ? "" : " http://" + name + " https://" + name);
  return "Content-Security-Policy: default-src 'self' blob: data:; script-src 'self' blob: 'unsafe-eval'; style-src "
         "'self' 'unsafe-inline'; connect-src 'self' blob: data:" +
         (host.find_first_of(" ,;") == host.npos ? links : "") +
         "; base-uri 'none'; form-action 'none'; frame-ancestors 'none'\r\nCross-Origin-Opener-Policy: same-origin\r\n";
}

}  // namespace

HttpResponse GamePage::Answer(const std::string& path, const HttpRequest& request) const {
  const std::string name = path.empty() ? "index.html" : path;
  if (name == "secure" || (name == "index.html" && !OpensGame(request))) {
    return std::filesystem::exists(folder_ / "secure.html") ? FirstStep(folder_, certificate_, host_, request)
                                                            : Pending();
  }
  const auto type = types.find(std::filesystem::path(name).extension());
  const std::string kind = type == types.end() ? "application/octet-stream" : type->second;
  HttpResponse response = FolderFile(folder_, name, kind);
  // A game that was opened before an update still asks for its own music.
  if (response.status != 200 && IsVersioned(name)) response = FolderFile(folder_.string() + ".old", name, kind);
  if (response.status != 200) return path.empty() ? Pending() : response;
  // By the icon a page that was opened by this machine's number learns whether the network knows its name.
  const std::string readers = name == "icon.svg" ? "cross-origin" : "same-origin";
  response.heads =
      "X-Content-Type-Options: nosniff\r\nCross-Origin-Resource-Policy: " + readers + "\r\nCache-Control: ";
  response.heads += IsVersioned(name) ? "max-age=31536000, immutable\r\n" : "no-cache\r\n";
  if (name == "index.html") {
    const std::vector<std::string> names = request.isPlain ? NamesHere() : std::vector<std::string>();
    const std::string place = names.empty() ? "" : names.front() + ":" + std::to_string(request.port);
    response.heads += Rights(request, place);
    // The page keeps what belongs to these services apart from that of others.
    response.body = ReplaceAll(configuration::ReadText(std::exchange(response.file, {})), "<html",
                               "<html data-host=\"" + host_ + "\" data-name=\"" + place + "\"");
    return response;
  }
  // Browsers unpack the first of these, which is the smallest, over encrypted connections alone.
  for (const auto& [ending, coding] : {std::pair(".br", "br"), std::pair(".gz", "gzip")}) {
    const std::filesystem::path packed = response.file.string() + ending;
    const bool canUnpack = request.Header("accept-encoding").find(coding) != std::string::npos;
    if (!canUnpack || !request.Header("range").empty() || !std::filesystem::exists(packed)) continue;
    response.file = packed;
    response.heads += "Content-Encoding: " + std::string(coding) + "\r\nVary: Accept-Encoding\r\n";
    break;
  }
  return response;
}

HttpResponse GamePage::Pending() const {
  int minutes = 0;
  std::ifstream(folder_.string() + ".minutes") >> minutes;
  const std::string count = std::to_string(minutes);
  if (minutes == 0) {
    return WebPage(
        true,
        "<p>این میزبان صفحه‌ای برای گوشی ندارد.</p><p>This host has no page for phones.</p>",
        404);
  }
  return WebPage(
      true,
      "<p>صفحهٔ گوشی آماده می‌شود: حدود " + count +
          " دقیقهٔ دیگر.<br>بازی خودش باز می‌شود.</p><p dir=\"ltr\">The page for phones is being made: about " +
          count + (minutes == 1 ? " minute" : " minutes") +
          " left.<br>The game opens by itself.</p>"
          "<script>setTimeout(() => location.reload(), 5000)</script>");
}

}  // namespace veloria::server
