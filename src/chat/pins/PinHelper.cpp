#include "chat/pins/PinHelper.h"

#include "base/Log.h"
#include "chat/ChatActions.h"
#include "chat/Parts.h"
#include "chat/voice/VoicePlayer.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "realtime/rooms/RevavIzodaroRealTime.h"
#include "services/backend/Social.h"

namespace veloria {

VELORIA_COMPONENT(PinRow)
VELORIA_COMPONENT(PinHelper)

using chat::Show;
using chat::Write;

namespace {

constexpr float voteUpdateInterval = 10;  // seconds
constexpr int mostSouvenirs = 4;

std::string TextOf(const Json& content, const char* key) { return OnlyWords(content.GetOr(key, std::string())); }

bool IsOffer(PinType type) {
  return type == PinType::VelorOffer || type == PinType::VelorOfferTwo ||
         (type >= PinType::VelorOfferThree && type <= PinType::VelorOfferFive);
}

}  // namespace

void PinRow::Describe(Type& type) {
  type.Field("nickName", &PinRow::nickName_);
  type.Field("verifyImage", &PinRow::verifyImage_);
  type.Field("time", &PinRow::time_);
  type.Field("words", &PinRow::words_);
  type.Field("voice", &PinRow::voice_);
  type.Field("button", &PinRow::button_);
  type.Field("buttonText", &PinRow::buttonText_);
  type.Field("votes", &PinRow::votes_);
  type.Field("yesButton", &PinRow::yesButton_);
  type.Field("noButton", &PinRow::noButton_);
  type.Field("yesText", &PinRow::yesText_);
  type.Field("noText", &PinRow::noText_);
  type.Field("totalText", &PinRow::totalText_);
  type.Field("souvenirs", &PinRow::souvenirs_);
  type.Operation("Act", &PinRow::Act);
  type.Operation("VoteYes", &PinRow::VoteYes);
  type.Operation("VoteNo", &PinRow::VoteNo);
}

void PinRow::SetData(const PinData& pin) {
  pin_ = pin;
  const Json& content = pin.content;
  const int badge = std::clamp(content.GetOr("c_verification", 0), 0, 3);
  constexpr const char* badges[] = {"icons/badge-blue", "icons/badge-blue", "icons/badge-gold", "icons/badge-green"};
  Write(nickName_, TextOf(content, "c_name"));
  verifyImage_->picture = Picture::Named(badges[badge]);
  Show(verifyImage_, badge > 0);
  const std::string createdAt = pin.CreatedAt();
  Write(time_, createdAt.size() >= 16 ? createdAt.substr(11, 5) : "");

  std::string fa = TextOf(content, pin.type == PinType::Vote ? "title" : "message");
  std::string en = fa;
  link_ = {};
  if (pin.type == PinType::LiveGame) {
    en = TextOf(content, "info_en");
    fa = "یک مسابقهٔ خفن در " + TextOf(content, "game_mode") + " در حال برگزاری است";
  } else if (pin.type == PinType::DozuRizMessage) {
    link_ = MsgProperty::Read({{"dozuriz_message_type", content.GetOr("type", std::string())},
                               {"dozuriz_message_button", content.GetOr("button_text", std::string())},
                               {"dozuriz_message_text", content.GetOr("message", std::string())},
                               {"dozuriz_message_payload", content.GetOr("payload", std::string())}});
    fa = en = ChatActions::LinkText(link_);
  } else if (pin.type == PinType::Video) {
    const std::string action = content.GetOr("action", std::string());
    link_ =
        MsgProperty::Read({{"dozuriz_message_type", "Url"},
                           {"dozuriz_message_button", "▶"},
                           {"dozuriz_message_payload", action.empty() ? content.GetOr("url", std::string()) : action}});
  }
  words_->Set(fa, en);
  Show(words_, pin.type != PinType::Voice && pin.type != PinType::Souvenirs);
  Show(button_, link_.isDozuRizMessage && ChatActions::LeadsSomewhere(link_));
  Write(buttonText_, link_.dozuRizButtonText);
  Show(voice_, pin.type == PinType::Voice);
  if (pin.type == PinType::Voice) {
    voice_->SetData(content.GetOr("object_id", std::string()), content.GetOr("bucket_id", std::string()),
                    static_cast<int>(content.GetOr("duration", 0.0)));
  }
  Show(votes_, false);
  Show(souvenirs_, pin.type == PinType::Souvenirs);
  ShowSouvenirs(content.Find("souvenirs"));
}

void PinRow::ShowSouvenirs(const Json* ids) {
  for (int i = 0; i < mostSouvenirs; ++i) {
    Object& place = souvenirs_->Child(i);
    const bool isThere = ids && ids->IsList() && i < static_cast<int>(ids->Size());
    place.SetActive(isThere);
    if (!isThere) continue;
    const int id = (*ids)[i].As<int>();
    place.Get<Image>().picture =
        Picture::NamedOr((id < 10 ? "souvenirs/0" : "souvenirs/") + std::to_string(id), "missing/souvenir");
  }
}

void PinRow::Act() {
  if (ChatActions* actions = GetObject().Root().FindBelow<ChatActions>()) actions->FollowLink(link_);
}

// --- Polls ---

void PinRow::OnEnable() {
  if (pin_.type == PinType::Vote) StartRoutine(FollowVotes());
}

Routine PinRow::FollowVotes() {
  while (true) {
    if (!RevavIzodaroRealTime::Get().InRoom()) AskVotes();
    co_await Seconds(voteUpdateInterval);
  }
}

void PinRow::AskVotes() {
  const Ref<PinRow> self = this;
  const auto hide = [self](const Post::Respond&) {
    if (self) self->GetObject().SetActive(false);
  };
  Social::DoPinActionByClient(
      "vote_result", static_cast<int>(PinType::Vote), "",
      [self, hide](const Post::Respond& reply) {
        if (self && !log::Guard("Votes", [&] { self->ShowVotes(Json::Parse(reply.data)); })) hide(reply);
      },
      hide);
}

void PinRow::ShowVotes(const Json& result) {
  const int yes = result["yes"].As<int>();
  const int no = result["no"].As<int>();
  const int total = yes + no;
  const bool canVote = result.Get("client_vote", "None") == "None";
  const auto percent = [&](int votes) { return std::to_string(total == 0 ? 0 : votes * 100 / total) + "%"; };
  yesButton_->interactable = noButton_->interactable = canVote;
  Write(yesText_, percent(yes));
  Write(noText_, percent(no));
  Show(yesText_, !canVote);
  Show(noText_, !canVote);
  Write(totalText_, std::to_string(total));
  Show(votes_, true);
}

void PinRow::Vote(const char* vote) {
  if (std::exchange(isVoting_, true)) return;
  const Ref<PinRow> self = this;
  Social::DoPinActionByClient(
      "vote", static_cast<int>(PinType::Vote), vote,
      [self](const Post::Respond& reply) {
        if (!self) return;
        self->isVoting_ = false;
        if (reply.data == "vote_ok" || reply.data == "voted_before") self->AskVotes();
      },
      [self](const Post::Respond&) {
        log::Warning("Cant OnVoteAction");
        if (self) self->isVoting_ = false;
      });
}

// --- All pins ---

void PinHelper::SetPinData(const PinData& pin) {
  // Offers belong to the shop's own, and there is none without it.
  if (IsOffer(pin.type)) return;
  if (pin.type == PinType::None || pin.type > PinType::Souvenirs) return;
  Shown& shown = pins_[pin.type];
  if (!pin.isActive) return Show(shown.row, false);
  if (!shown.createdAt.empty() && shown.createdAt == pin.CreatedAt()) return;
  shown.createdAt = pin.CreatedAt();
  if (shown.row) shown.row->GetObject().Destroy();
  Object& object = Instantiate("chat/pin", &GetObject());
  shown.row = object.Get<PinRow>();
  shown.row->SetData(pin);
  object.SetActive(true);
}

void PinHelper::UnpinMessage(PinType unpinType) {
  for (auto& [type, shown] : pins_) {
    if (unpinType != PinType::None && unpinType != type) continue;
    if (shown.row) shown.row->GetObject().Destroy();
    shown = {};
  }
}

PinType PinHelper::GetLastPinType() const {
  for (const PinType type : {PinType::Souvenirs, PinType::Video, PinType::CountDown, PinType::Vote,
                             PinType::DozuRizMessage, PinType::LiveGame, PinType::Voice, PinType::Text}) {
    const auto found = pins_.find(type);
    if (found != pins_.end() && found->second.row && found->second.row->GetObject().IsActive()) return type;
  }
  return PinType::None;
}

}  // namespace veloria
