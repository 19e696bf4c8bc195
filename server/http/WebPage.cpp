/*
 * Builds a complete HTML page around a piece of HTML, with language, direction and heading chosen
 * by one flag. `text` goes in unescaped, so callers must escape whatever isn't meant as markup.
 */
#include "server/http/WebPage.h"

namespace veloria::server {

HttpResponse WebPage(bool isPersian, const std::string& text, int status) {
  const std::string language = isPersian ? "lang=\"fa\" dir=\"rtl\"" : "lang=\"en\"";
  // The header lines keep other pages from framing this one and browsers from storing it.
  return {.status = status,
          .body = "<!DOCTYPE html><html translate=\"no\" " + language +
                  "><head><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\"><title>Veloria"
                  "</title><style>body{background:#1B2A6B;color:#FFF8E6;font:20px sans-serif;text-align:center;"
                  "padding:3em 1em}a{color:#F8CB52}pre{font:inherit;white-space:pre-wrap}</style></head><body><h1>" +
                  (isPersian ? "ولوریا" : "Veloria") + "</h1>" + text + "</body></html>",
          .type = "text/html; charset=utf-8",
          .heads = "Content-Security-Policy: frame-ancestors 'none'\r\nCache-Control: no-store\r\n"};
}

}  // namespace veloria::server
