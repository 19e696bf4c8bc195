#include "server/http/Multipart.h"

namespace veloria::server {

namespace {

// Finds the value of a parameter in a header line, such as "boundary=", with or without quotes around it.
std::string Parameter(std::string_view line, std::string_view key) {
  const std::size_t at = line.find(key);
  if (at == line.npos) return "";
  std::string_view value = line.substr(at + key.size());
  if (value.starts_with('"')) return std::string(value.substr(1, value.substr(1).find('"')));
  return std::string(value.substr(0, value.find_first_of("; \r\n")));
}

}  // namespace

std::map<std::string, std::string> ReadMultipart(const HttpRequest& request) {
  std::map<std::string, std::string> parts;
  const std::string boundary = Parameter(request.Header("content-type"), "boundary=");
  if (boundary.empty()) return parts;
  // In the body of the request, each part stands between two delimiters. The line break before a delimiter belongs to
  // the delimiter.
  const std::string delimiter = "\r\n--" + boundary;
  const std::string body = "\r\n" + request.body;
  for (std::size_t begin = body.find(delimiter); begin != body.npos;) {
    begin += delimiter.size();
    const std::size_t end = body.find(delimiter, begin);
    if (end == body.npos) break;
    const std::string_view part = std::string_view(body).substr(begin, end - begin);
    const std::size_t head = part.find("\r\n\r\n");
    if (head == part.npos) return {};
    parts[Parameter(part.substr(0, head), " name=")] = part.substr(head + 4);
    begin = end;
  }
  return parts;
}

}  // namespace veloria::server
