/*
 * Turns the app's JSON data and two lists of challenge steps into the chat settings, then answers
 * questions about them. Read builds a whole ChatConfigs through the helpers above it, one step per
 * tier or chat. The lookups search the resulting lists and fall back to a built-in value or a
 * plain "no" when nothing fits. After reading, SetClosed alone changes an entry here.
 */
#include "chat/ChatConfigs.h"

#include <strings.h>

#include "base/FindBy.h"
#include "base/Log.h"

namespace veloria {

namespace {

// Returns a reference, so the empty list has to be static to outlive the call. A missing record is
// logged and then read as a list without steps.
const std::vector<Challenge::Step>& StepsOf(const std::vector<Challenge>& gameData, const char* record) {
  static const std::vector<Challenge::Step> none;
  const Challenge* found = Challenge::Find(gameData, record);
  if (!found) log::Error(std::string(record) + " Key Not Found In Events");
  return found ? found->steps : none;
}

// Reads a range of player levels such as "20-50". A single number stands for both ends.
void ReadRange(const std::string& range, LevelChatTier& tier) {
  // For "20-50" this takes "20" and the next line "50". Without a dash, find gives npos and rfind
  // + 1 wraps to 0, so both lines read the whole text.
  tier.minimumLevel = Json(range.substr(0, range.find('-'))).As<int>();
  tier.maximumLevel = Json(range.substr(range.rfind('-') + 1)).As<int>();
}

LevelChatTier ReadTier(const Challenge::Step& step) {
  LevelChatTier tier{.id = step.name, .serverID = step.Text("server_id"), .isEnable = step.Number("enable") == 1};
  std::string range;
  // Without a range both ends stay 0, and no level can match the tier.
  if (ChallengeStepUtil::TryGetWinConditionItemValue(&step, "range", range)) ReadRange(range, tier);
  return tier;
}

ChatConfigType TypeNamed(const std::string& name) {
  // The order must match ChatConfigType, since the index is cast to it. Both "tiers" and "2" give
  // Tiers.
  constexpr const char* names[] = {"None", "Public", "Tiers", "Clans", "Friends", "Private"};
  for (int i = 0; i < 6; ++i) {
    if (strcasecmp(name.c_str(), names[i]) == 0 || name == std::to_string(i)) return static_cast<ChatConfigType>(i);
  }
  return ChatConfigType::None;
}

ChatConfig ReadConfig(const Challenge::Step& step) {
  // Sets every field, so the defaults of ChatConfig, such as level 50, apply only to chats without
  // a step.
  return {.chatConfigType = TypeNamed(step.name),
          .chatVisibility = static_cast<ChatVisibility>(step.Number("type")),
          .minLevel = step.Number("min_level"),
          .needVip = step.Number("vip") == 1,
          .greenVerificationNormalChat = step.Number("green_verification_normal_chat") == 1,
          .isClosed = step.Number("is_closed") == 1};
}

}  // namespace

ChatConfigs ChatConfigs::Read(const Json& appData, const std::vector<Challenge>& gameData) {
  ChatConfigs read{.adminMsg = appData.GetOr("admin_msg", std::string()),
                   .adminImage = appData.GetOr("admin_image", std::string()),
                   .adminImageLink = appData.GetOr("admin_image_link", std::string()),
                   .adminClanImage = appData.GetOr("admin_clan_image", std::string()),
                   .adminClanImageLink = appData.GetOr("admin_clan_image_link", std::string())};
  log::Guard("GetLevelChatData Err", [&] {
    // Tiers keep the order of the steps, on which GetChatTierByLevel depends.
    for (const Challenge::Step& step : StepsOf(gameData, "chat_tiers")) read.levelChatTiers.push_back(ReadTier(step));
  });
  for (const Challenge::Step& step : StepsOf(gameData, "chat_configs")) read.chatConfigs.push_back(ReadConfig(step));
  log::Guard("chat_admins", [&] {
    const Json* admins = appData.Find("chat_admins");
    if (!admins) return;
    for (const Json& id : admins->Entries()) read.chatAdmins.push_back(id.As<std::string>());
  });
  return read;
}

LevelChatTier ChatConfigs::GetChatTierByLevel(int playerLevel) const {
  for (const LevelChatTier& tier : levelChatTiers) {
    // The upper end is excluded: with ranges 1-20 and 20-50, level 20 belongs to the second. If
    // ranges overlap, the first one wins. The tier may be disabled, so callers must check
    // isEnable.
    if (tier.minimumLevel <= playerLevel && playerLevel < tier.maximumLevel) return tier;
  }
  // The last tier also serves levels below all ranges or in a gap between them.
  return levelChatTiers.empty() ? LevelChatTier{.minimumLevel = 120, .serverID = "level_tier1", .isEnable = true}
                                : levelChatTiers.back();
}

bool ChatConfigs::IsChatTierChannel(const std::string& channelName) const {
  return FindBy(levelChatTiers, &LevelChatTier::serverID, channelName) != nullptr;
}

ChatConfig ChatConfigs::GetChatConfig(ChatConfigType type) const {
  const ChatConfig* found = FindBy(chatConfigs, &ChatConfig::chatConfigType, type);
  return found ? *found : ChatConfig{.chatConfigType = type};
}

bool ChatConfigs::IsModerator(const std::string& clientId) const {
  return std::ranges::find(chatAdmins, clientId) != chatAdmins.end();
}

void ChatConfigs::SetClosed(ChatConfigType type, bool isClosed) {
  // GetChatConfig returns copies, so those handed out earlier keep the old state.
  if (ChatConfig* config = FindBy(chatConfigs, &ChatConfig::chatConfigType, type)) config->isClosed = isClosed;
}

}  // namespace veloria
