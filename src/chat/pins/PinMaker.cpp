/*
 * Turns a moderator's command word into the data of a pinned notice. A chain of tests on the word
 * picks the source: a search for live games, the shop's souvenirs, its offer, or the message being
 * answered. Builders that find nothing suitable return an empty optional, and one shared last step
 * either hands the notice to the caller or reports a bad link. Live games and souvenirs are
 * answered through callbacks, so the notice may arrive after the call has returned.
 */
#include "chat/pins/PinMaker.h"

#include "base/Log.h"
#include "chat/pins/LiveGames.h"
#include "chat/pins/OfferPin.h"
#include "player/cosmetics/Souvenirs.h"
#include "services/backend/Social.h"
#include "services/packs/AssetBundleManager.h"
#include "services/settings/GameSettings.h"
#include "ui/doors/ShopDoor.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

// Words other than "vote" and "video" fall through to the last two cases, so the message itself is
// pinned, as text or as voice.
std::optional<PinData> PinOf(const std::string& kind, const MessageData& message) {
  const MsgProperty& said = message.property;
  const Json badge = static_cast<int>(said.verificationType);
  if (kind == "vote") {
    return PinData::Make(PinType::Vote,
                         {{"c_name", said.clientName}, {"title", message.Quote()}, {"c_verification", badge}});
  }
  if (kind == "video") {
    const std::string video = GameSettings::Setting("pin_video", std::string());
    if (video.empty() || message.message.empty()) return {};
    return PinData::Make(PinType::Video, {{"message", message.message},
                                          {"action", GameSettings::Setting("pin_video_link", std::string())},
                                          {"url", video}});
  }
  if (!said.HasVoice()) {
    return PinData::Make(PinType::Text,
                         {{"c_name", said.clientName}, {"message", message.Quote()}, {"c_verification", badge}});
  }
  // The duration is written as text because `PinRow::ShowVoice` reads it as a string and converts
  // it back.
  return PinData::Make(PinType::Voice, {{"c_name", said.clientName},
                                        {"c_verification", badge},
                                        {"duration", std::to_string(said.voiceDuration)},
                                        {"object_id", said.voiceObjectId},
                                        {"bucket_id", said.voiceBucketId}});
}

std::optional<PinData> PinOfOffer() {
  const auto offer = ShopDoor::instance ? ShopDoor::instance->SpecialOffer() : std::nullopt;
  if (!offer) return {};
  return PinData::Make(PinType::VelorOffer, {{"title", offer->titleFa},
                                             {"info", offer->descriptionFa},
                                             {"coin", offer->coinAmount},
                                             {"ticket", offer->ticketAmount},
                                             {"avatar", offer->avatarIndex}});
}

// Creates a pinned notice that shows the most expensive souvenirs in the shop. If too few are for sale, it also shows
// some that are sold out.
std::optional<PinData> PinOfSouvenirs() {
  // Works on a copy of the catalogue, since disabled souvenirs are erased and the rest reordered
  // here.
  constexpr std::size_t most = 4;
  std::vector<AssetBundlePack::Souvenir> all = Catalogues::Get().souvenirsData;
  std::erase_if(all, [](const auto& souvenir) { return !souvenir.enable; });
  if (all.empty()) return {};
  // Sorts from high to low by (in stock, price). With prices 50 (sold out), 20 and 30 (both in
  // stock), the order is 30, 20, 50. Sold-out souvenirs all get the same key, so the stable sort
  // leaves them in catalogue order.
  std::ranges::stable_sort(all, std::greater(), [](const auto& souvenir) {
    return souvenir.remainingCap > 0 ? std::pair(true, souvenir.price) : std::pair(false, 0);
  });
  if (all.size() > most) all.resize(most);
  Json ids = Json::List();
  for (const auto& souvenir : all) ids.Add(souvenir.id);
  return PinData::Make(PinType::Souvenirs, {{"souvenirs", ids}});
}

}  // namespace

void PinMaker::Make(const std::string& kind, const std::string& gameMode, const std::optional<MessageData>& message,
                    const OnPin& onPin) {
  // Copies `onPin`, since the souvenir reply may come after the caller's reference has ended.
  const auto finish = [onPin](const std::optional<PinData>& pin) { pin ? onPin(*pin) : TellOfBadLink(); };
  if (kind == "live") {
    return gameMode.empty() ? TellOfBadLink() : LiveGames::Find(gameMode, onPin);
  }
  if (kind == "souvenir") {
    const auto choose = [finish](const Post::Respond& reply) {
      log::Guard("Souvenirs", [&] {
        // The reply is a single object, but `ReadList` takes a list, so it is wrapped in a list of
        // one. The catalogue must be loaded before `PinOfSouvenirs` reads it.
        const std::vector<Challenge> records = Challenge::ReadList(Json(Json::List{Json::Parse(reply.data)}));
        SouvenirManager::LoadSouvenirInfos(records.front());
      });
      finish(PinOfSouvenirs());
    };
    return Social::GetSouvenir(choose, [](const Post::Respond&) { TellOfBadLink(); });
  }
  if (kind == "offer") return finish(PinOfOffer());
  // From here on each kind needs the answered message, even "video", which shows the message's
  // text beside the film.
  if (!message) return Tell({.fa = "اول به پیامی پاسخ دهید", .en = "Answer a message first"});
  finish(PinOf(kind, *message));
}

}  // namespace veloria
