/*
 * Keeps the open gift claims as a JSON list in a single preference. Begin notes a claim and End
 * strikes it out; both read the list anew and write it back whole, so a GiftClaim in a caller's
 * hands is only a copy, recognised by its key.
 */
#include "social/gifts/GiftClaims.h"

#include "base/DateTime.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "text/StringExtensionsUtil.h"

namespace veloria {

namespace {

constexpr const char* preference = "gift_claims";

void Store(const std::vector<GiftClaim>& claims) {
  Json list = Json::List();
  for (const GiftClaim& claim : claims) {
    list.Add(Json::Record{{"code", claim.code}, {"giver", claim.giver}, {"key", claim.key}});
  }
  Preferences::SetString(preference, list.Write());
}

}  // namespace

std::vector<GiftClaim> GiftClaim::Open() {
  std::vector<GiftClaim> claims;
  log::Guard(preference, [&] {
    for (const Json& entry : Json::Parse(Preferences::GetString(preference, "[]")).Entries()) {
      claims.push_back(
          {entry["code"].As<std::string>(), entry["giver"].As<std::string>(), entry["key"].As<std::string>()});
    }
  });
  return claims;
}

GiftClaim GiftClaim::Begin(const std::string& code, const std::string& giver) {
  constexpr int chance = 16;
  std::vector<GiftClaim> claims = Open();
  const auto known = std::ranges::find(claims, code, &GiftClaim::code);
  // A code that is already noted keeps its first key and giver, even if another giver is passed
  // now.
  if (known != claims.end()) return *known;
  // The time keeps the keys apart even where chance is made to repeat itself.
  const std::string key = std::to_string(DateTime::Now().Milliseconds()) + StringExtensionsUtil::RandomString(chance);
  claims.push_back({code, giver, key});
  Store(claims);
  // Saves before the key is handed out, so that a caller can't use a key that isn't noted.
  Preferences::Save();
  return claims.back();
}

void GiftClaim::End(const std::function<void()>& take) const {
  std::vector<GiftClaim> claims = Open();
  // Two taps ask twice, and get the same answer.
  if (std::erase_if(claims, [&](const GiftClaim& claim) { return claim.key == key; }) == 0) return;
  // Struck out before `take` runs, so a second End for this key, even from within `take`, returns
  // early. The one Save below covers both changes.
  Store(claims);
  if (take) log::Guard("Gift", take);
  Preferences::Save();
}

}  // namespace veloria
