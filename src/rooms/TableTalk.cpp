/*
 * Lets players say phrases and emojis at the table, and shows them as bubbles at the speakers'
 * seats. Remarks that arrive through the connection and the player's own, once sent, end in the
 * same two methods, ShowTextReaction and ShowEmojiReaction. Both rely on PutAtSeat, which finds
 * the seat, replaces the speaker's previous bubble and places the new one. The bubbles are
 * remembered by player id in lastWords_.
 */
#include "rooms/TableTalk.h"

#include "engine/Describe.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "player/economy/VipManager.h"
#include "rooms/ChatMsgBtn.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/TableSeats.h"
#include "ui/UIManager.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(TableTalk)

namespace {

constexpr int emojiCount = 16;

}  // namespace

void TableTalk::Describe(Type& type) {
  VELORIA_FIELDS(TableTalk, emojiBtn, emojiPanel, chatListParent, emojiListParent, chatVipObj, bubbles);
  VELORIA_OPERATIONS(TableTalk, OnClickEmoji);
}

void TableTalk::Awake() {
  OnlineUIHelper::instance->GetOnline().core.said.Add(*this, [this](const Remark& remark) {
    if (remark.kind == Remark::Kind::Emoji) ShowEmojiReaction(remark.what, remark.playerId);
    if (remark.kind == Remark::Kind::Phrase) ShowTextReaction(remark.what, remark.playerId);
  });
}

Picture TableTalk::PictureOf(int emoji) {
  // Numbers have at least two digits in the pictures' names: 7 gives emojis/07 and 12 gives
  // emojis/12.
  return Picture::Named((emoji < 10 ? "emojis/0" : "emojis/") + std::to_string(emoji));
}

// --- The sheet ---

void TableTalk::CreateChatList(const OnlineGameModeInfo& map) {
  // Phrases depend on the map, so their buttons are built anew each time. The emojis are the same
  // everywhere and are created only while their list is free.
  chatListParent->DestroyChildren();
  for (const ChatMessageModel* phrase : QuickPhrasesFor(map.mapType, map.subMapType)) {
    // Such a phrase gets no button, but is still shown when another player says it.
    if (!phrase->isOffered) continue;
    Instantiate("rooms/phrase-button", chatListParent.Get()).Get<ChatMsgBtn>().ChatInit(*phrase);
  }
  if (!emojiListParent->IsFree()) return;
  for (int emoji = 0; emoji < emojiCount; ++emoji) {
    Instantiate("rooms/emoji-button", emojiListParent.Get()).Get<ChatMsgBtn>().EmojiInit(emoji);
  }
}

void TableTalk::SetEmojiUI(bool canTalk) {
  emojiBtn->SetActive(canTalk);
  // Closes the sheet too, since it could otherwise stay open after its button has gone.
  if (!canTalk) emojiPanel->SetActive(false);
}

void TableTalk::OnClickEmoji() {
  chatVipObj->SetActive(!VipManager::VIP() && !VipManager::VIPm());
  UIManager::instance->OpenPopup(emojiPanel);
}

// --- Saying something ---

void TableTalk::ShowTextEmoji(int phrase) {
  emojiPanel->SetActive(false);
  RoomCalls& calls = OnlineUIHelper::instance->GetOnline().engines.Present().Calls();
  // Shows the player's own words only if the call reports that they were sent. The sheet is closed
  // either way.
  if (calls.SendTextReaction(phrase)) ShowTextReaction(phrase, OwnId());
}

void TableTalk::ShowEmoji(int emoji) {
  emojiPanel->SetActive(false);
  RoomCalls& calls = OnlineUIHelper::instance->GetOnline().engines.Present().Calls();
  if (calls.SendEmojiReaction(emoji)) ShowEmojiReaction(emoji, OwnId());
}

void TableTalk::ShowTextReaction(int phrase, const std::string& playerId) {
  const ChatMessageModel* const model = FindQuickPhrase(phrase);
  const auto& map = OnlineUIHelper::instance->GetOnline().games.Info();
  if (!model || !map) return;
  const auto fitting = QuickPhrasesFor(map->mapType, map->subMapType);
  // Ignores phrases that don't belong to this map. The search compares pointers, so both lookups
  // have to hand out the same objects.
  if (std::ranges::find(fitting, model) == fitting.end()) return;
  const bool isOwn = playerId == OwnId();
  Object* const bubble = PutAtSeat(isOwn ? "rooms/phrase-own" : "rooms/phrase-other", playerId);
  if (!bubble) return;
  bubble->FindBelow<Translation>()->Set(model->words);
  // Makes the speech bubble as wide as its words; it grows from the seat towards the middle of the table.
  constexpr float margins = 44;
  // Measured after the words are set, because the width depends on them: words 200 wide give a
  // bubble of 244. The height stays that of the template.
  bubble->SetSize({bubble->FindBelow<Text>()->PreferredWidth() + margins, bubble->Size().y});
}

void TableTalk::ShowEmojiReaction(int emoji, const std::string& playerId) {
  // The number may come from another player, so anything outside 0 to 15 is dropped before a
  // picture is looked up.
  if (emoji < 0 || emoji >= emojiCount) return;
  if (Object* const shown = PutAtSeat("rooms/emoji-shown", playerId)) shown->Get<Image>().picture = PictureOf(emoji);
}

Object* TableTalk::PutAtSeat(const std::string& templateName, const std::string& playerId) {
  const BasePlayer* const player = TableSeats::Find(playerId);
  if (!player) return nullptr;
  // Creates an empty entry for a first remark. Being a reference, it also takes the new bubble
  // below, so a player has at most one, be it phrase or emoji.
  Ref<Object>& last = lastWords_[playerId];
  if (last) last->Destroy();
  Object& said = Instantiate(templateName, bubbles.Get());
  last = said;
  // Places the speech bubble: beside players in the middle, or in front of them if a neighbour sits there; above
  // players at the edge, and always within the screen. Above the highest seats it would cover the table's buttons, so
  // it comes beside these, too.
  constexpr float edge = 338, highest = 340;
  const Vec2 seat = player->GetObject().Position().Xy();
  const bool isLeft = seat.x < -100;
  const bool isRight = seat.x > 100;
  if (!isLeft && !isRight && TableSeats::AreClose()) {
    // Moves towards the middle of the table: a seat at y = 300 gets its bubble at 160, one at y =
    // -400 at -287.
    said.SetPosition({seat.x, seat.y > 0 ? seat.y - 140 : seat.y + 113, 0});
    return &said;
  }
  // Fixes the side nearest the speaker, so that a width set later extends the bubble to the left
  // for players on the right, and to the right for all others.
  said.SetPivot({isRight ? 1.0f : 0.0f, 0.5f});
  // Turns the pointed corner of the speech bubble towards the speaker.
  if (Box* const words = said.Find<Box>(); words && isRight) {
    std::swap(words->radius.bottomLeft, words->radius.bottomRight);
  }
  const bool isAbove = (isLeft || isRight) && seat.y < highest;
  // A left seat at y = 100 gets its bubble above it, at (-338, 213). A right seat at (300, 400) is
  // too high for that and gets it beside, at (224, 404).
  said.SetPosition(isAbove ? Vec3{isRight ? edge : -edge, seat.y + 113, 0}
                           : Vec3{seat.x + (isRight ? -76.0f : 76.0f), seat.y + 4, 0});
  return &said;
}

}  // namespace veloria
