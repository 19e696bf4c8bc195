#include "server/page/GamePage.h"

#include <fstream>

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
// not even one that it has opened itself. Phones with iOS 15 let
// no page run a program like this one without "unsafe-eval", and their "self" doesn't hold for WebSockets.
std::string Rights(const std::string& host) {
  return "Content-Security-Policy: default-src 'self' blob: data:; script-src 'self' blob: 'unsafe-eval'; style-src "
         "'self' 'unsafe-inline'; connect-src 'self' blob: data:" +
         (host.find_first_of(" ,;") == host.npos ? " wss://" + host : "") +
         "; base-uri 'none'; form-action 'none'; frame-ancestors 'none'\r\nCross-Origin-Opener-Policy: same-origin\r\n";
}

}  // namespace

HttpResponse GamePage::Answer(const std::string& path, const HttpRequest& request) const {
  if (!IsSafeFor(request)) return FirstStep(certificate_, request);
  const std::string name = path.empty() ? "index.html" : path;
  const auto type = types.find(std::filesystem::path(name).extension());
  const std::string kind = type == types.end() ? "application/octet-stream" : type->second;
  HttpResponse response = FolderFile(folder_, name, kind);
  // A game that was opened before an update still asks for its own music.
  if (response.status != 200 && IsVersioned(name)) response = FolderFile(folder_.string() + ".old", name, kind);
  if (response.status != 200) return path.empty() ? Pending() : response;
  response.heads = "X-Content-Type-Options: nosniff\r\nCross-Origin-Resource-Policy: same-origin\r\nCache-Control: ";
  response.heads += IsVersioned(name) ? "max-age=31536000, immutable\r\n" : "no-cache\r\n";
  if (type != types.end() && type->first == ".html") response.heads += Rights(request.Header("host"));
  const std::filesystem::path packed = response.file.string() + ".br";
  const bool canUnpack = request.Header("accept-encoding").find("br") != std::string::npos;
  if (canUnpack && request.Header("range").empty() && std::filesystem::exists(packed)) {
    response.file = packed;
    response.heads += "Content-Encoding: br\r\nVary: Accept-Encoding\r\n";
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
