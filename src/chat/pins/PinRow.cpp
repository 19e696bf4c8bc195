/*
 * Fills one row above the chat from the loosely typed data of a notice. The type of the notice
 * decides which parts of the row are visible and which key holds its text. Notices of type
 * `DozuRizMessage` take a further step: their fields are turned into a chat message's properties,
 * which then decide the picture, the words and the button. Those properties stay in the row, so
 * that a later tap can follow the same link. Missing fields mostly become empty texts or hidden
 * parts.
 */
#include "chat/pins/PinRow.h"

#include "base/FindBy.h"
#include "base/Words.h"
#include "chat/ChatActions.h"
#include "chat/DozuRizUtil.h"
#include "chat/Parts.h"
#include "chat/pins/PinVotes.h"
#include "chat/voice/VoicePlayer.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/text/Words.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "models/json/Model.h"
#include "player/cosmetics/Souvenirs.h"
#include "ui/pictures/RemoteImage.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(PinRow)

using chat::Show;
using chat::Write;
using Kind = models::DozuRizMessageType;

// Parts in the optional list may be absent from a row's layout, while `words_` is needed by every
// row. `VideoPin` calls this too, before it adds its own player.
void PinRow::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(PinRow, nickName_, verifyImage_, time_, voice_, newsImage_, button_, buttonText_, votes_,
                          souvenirs_, invitation_, creator_, game_);
  VELORIA_FIELDS(PinRow, words_);
  VELORIA_OPERATIONS(PinRow, Act);
}

std::string PinRow::TextOf(const Json& content, const char* key) {
  return OnlyWords(content.GetOr(key, std::string()));
}

void PinRow::ShowHead(const PinData& pin) {
  Write(nickName_, TextOf(pin.content, "c_name"));
  // Numbers outside the range are moved to its nearest end, such as 7 to 3, before the cast to the
  // enum.
  const int badge = std::clamp(pin.content.GetOr("c_verification", 0), 0, 3);
  chat::ShowBadge(verifyImage_, static_cast<VerificationType>(badge));
  const std::string createdAt = pin.CreatedAt();
  // Takes hours and minutes from a time such as "YYYY-MM-DD hh:mm:ss": five characters from index
  // 11 give "hh:mm". A text shorter than 16 characters shows no time.
  Write(time_, createdAt.size() >= 16 ? createdAt.substr(11, 5) : "");
}

// Only a notice of type `DozuRizMessage` can be refused, when `ShowLink` finds nothing to show.
bool PinRow::SetData(const PinData& pin) {
  ShowHead(pin);
  const std::string words =
      TextOf(pin.content, pin.type == PinType::Vote || pin.type == PinType::CountDown ? "title" : "message");
  words_->Set(Words::Same(words));
  Show(words_, !words.empty());
  Show(voice_, pin.type == PinType::Voice);
  if (pin.type == PinType::Voice) ShowVoice(pin.content);
  Show(souvenirs_, pin.type == PinType::Souvenirs);
  if (pin.type == PinType::Souvenirs) ShowSouvenirs(pin.content);
  Show(votes_, pin.type == PinType::Vote);
  // Hidden before `ShowLink` runs, which shows them again if the notice calls for them. In the
  // other order, its result would be lost.
  Show(button_, false);
  Show(invitation_, false);
  return pin.type != PinType::DozuRizMessage || ShowLink(pin.content);
}

void PinRow::ShowVoice(const Json& content) {
  // A missing or non-numeric duration becomes 0.
  const int seconds = std::atoi(content.GetOr("duration", std::string()).c_str());
  voice_->SetData(content.GetOr("object_id", std::string()), content.GetOr("bucket_id", std::string()), seconds);
}

void PinRow::ShowSouvenirs(const Json& content) {
  // The data of a souvenir notice has no "message", so `SetData` has just hidden the words. They
  // get a fixed title and are shown again.
  words_->Set({.fa = "یادگاری‌ها", .en = "Souvenirs"});
  Show(words_, true);
  const Json* ids = content.Find("souvenirs");
  // Anything but a list counts as no ids, which hides all the places.
  const int count = ids && ids->IsList() ? static_cast<int>(ids->Size()) : 0;
  // The layout sets the number of places. Three ids in four places hide the last one, and ids
  // beyond the last place aren't shown.
  for (int i = 0; i < static_cast<int>(souvenirs_->Children().size()); ++i) {
    Object& place = souvenirs_->Child(i);
    place.SetActive(i < count);
    if (i < count) place.Get<Image>().picture = SouvenirUtil::GetSouvenirSpriteById((*ids)[i].As<int>());
  }
}

// Returns false before it changes anything if no join message can be made from the payload.
bool PinRow::ShowInvitation() {
  const auto words = DozuRizUtil::GetDozuRizJoinRoomMessage(link_.dozuRizPayload);
  if (!words) return false;
  words_->GetObject().Get<Text>().hasTags = true;
  words_->Set(*words);
  const auto room = models::FromJson<models::DozuRizRoomPayload>(link_.dozuRizPayload).value();
  // The room's mode leads to a map, the map to its type, and the type to the category whose icon
  // is shown.
  const MapType game = MapCatalogue::FindOnlineMap(room.gameMode)->mapType;
  game_->picture = FindBy(MapCatalogue::onlineCategories, &CategoryModel::categoryType, game)->Icon();
  Show(creator_, room.creatorPlayer.has_value());
  if (room.creatorPlayer) creator_->PlayerSetup(*room.creatorPlayer, {});
  Show(invitation_, true);
  return true;
}

bool PinRow::ShowLink(const Json& content) {
  // Renames the notice's fields to the keys of a chat message, so that `ChatActions` can treat the
  // notice like a message in the chat.
  link_ = MsgProperty::Read({{"dozuriz_message_type", content.GetOr("type", std::string())},
                             {"dozuriz_message_button", content.GetOr("button_text", std::string())},
                             {"dozuriz_message_text", content.GetOr("message", std::string())},
                             {"dozuriz_message_payload", content.GetOr("payload", std::string())}});
  const Kind kind = link_.dozuRizMessageType;
  if (kind == Kind::None || kind == Kind::PrivateMessage) return false;
  if (kind == Kind::RoomId) {
    if (!ShowInvitation()) return false;
  } else if (kind == Kind::News) {
    const auto news = models::FromJson<models::DozuRizNewsPayload>(link_.dozuRizPayload).value();
    words_->Set({.fa = OnlyWords(news.titleFa), .en = OnlyWords(news.titleEn)});
    newsImage_->Show(news.imageURL);
  }
  // `SetData` hides the words when "message" is empty, but invitations and news take theirs from
  // the payload. So they are shown again here.
  Show(words_, true);
  Show(newsImage_, kind == Kind::News);
  Show(button_, ChatActions::LeadsSomewhere(link_));
  Write(buttonText_, ChatActions::ButtonText(link_));
  return true;
}

void PinRow::Close() {
  // Stops the sound only if this row's own message is playing; another message in the chat plays
  // on.
  if (voice_) voice_->Stop();
}

void PinRow::Act() {
  if (ChatActions* actions = GetObject().Root().FindBelow<ChatActions>()) actions->FollowLink(link_);
}

}  // namespace veloria
