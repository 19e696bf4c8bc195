/*
 * Describes an account in a few words, so that a player can tell which one a question is about.
 * The card comes either from this device's own data or from a server's reply.
 */
#include "social/account/AccountCard.h"

#include "base/Json.h"
#include "base/Numbers.h"
#include "engine/platform/Preferences.h"
#include "player/economy/Economy.h"

namespace veloria {

AccountCard AccountCard::Own() { return {Preferences::GetString("name"), Economy::Level(), Economy::Coin()}; }

AccountCard AccountCard::Read(const std::string& reply) {
  // A reply that isn't a JSON object is taken as the bare name. Level 0 then marks the other
  // fields as unknown, and Text leaves them out. An empty reply gives an empty name in the same
  // way.
  if (!reply.starts_with('{')) return {.name = reply, .level = 0};
  const Json card = Json::Parse(reply);
  return {card["name"].As<std::string>(), card["level"].As<int>(), card["coins"].As<int>()};
}

Words AccountCard::Text() const {
  if (level == 0) return Words::Same(name);
  const std::string number = std::to_string(level), amount = FormatInteger(coins);
  return {.fa = name + "، سطح " + number + "، " + amount + " سکه",
          .en = name + ", level " + number + ", " + amount + " coins"};
}

}  // namespace veloria
