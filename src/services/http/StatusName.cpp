/*
 * Looks up the name of an HTTP status in a fixed table and falls back to the number.
 */
#include "services/http/StatusName.h"

namespace veloria {

std::string StatusName(int status) {
  // The table is built at the first call and then kept for all later ones.
  static const std::map<int, const char*> names = {
      {200, "OK"},
      {201, "Created"},
      {202, "Accepted"},
      {204, "NoContent"},
      {301, "MovedPermanently"},
      {302, "Found"},
      {304, "NotModified"},
      {307, "TemporaryRedirect"},
      {400, "BadRequest"},
      {401, "Unauthorized"},
      {402, "PaymentRequired"},
      {403, "Forbidden"},
      {404, "NotFound"},
      {405, "MethodNotAllowed"},
      {406, "NotAcceptable"},
      {408, "RequestTimeout"},
      {409, "Conflict"},
      {410, "Gone"},
      {411, "LengthRequired"},
      {412, "PreconditionFailed"},
      {413, "RequestEntityTooLarge"},
      {414, "RequestUriTooLong"},
      {415, "UnsupportedMediaType"},
      {416, "RequestedRangeNotSatisfiable"},
      {422, "UnprocessableEntity"},
      {423, "Locked"},
      {429, "TooManyRequests"},
      {500, "InternalServerError"},
      {501, "NotImplemented"},
      {502, "BadGateway"},
      {503, "ServiceUnavailable"},
      {504, "GatewayTimeout"},
  };
  const auto found = names.find(status);
  // 404 gives "NotFound", while 418 isn't in the table and gives "418". The test for `end()` must
  // come first, because there is no entry to read in that case. Any number is accepted, even 0 or
  // a negative one.
  return found == names.end() ? std::to_string(status) : found->second;
}

}  // namespace veloria
