#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "services/backend/SocialTypes.h"
#include "settings/Challenge.h"

namespace veloria {

// The windows in which people talk.
enum class ChatType { global, clan, zoruZada, Friends };
constexpr auto EnumNames(ChatType) { return std::array{"global", "clan", "zoruZada", "Friends"}; }

enum class ChatConfigType { None, Public, Tiers, Clans, Friends, Private };
// What may be written: anything, or ready phrases alone.
enum class ChatVisibility { None, Normal, PreDefine };

// Players of nearby levels have a channel of their own.
struct LevelChatTier {
  std::string id;
  int minimumLevel = 0;
  int maximumLevel = 0;  // belongs to the next tier
  std::string serverID;  // the channel's name
  bool isEnable = false;
};

// Who may write in a chat. These values hold for one that the configuration doesn't know.
struct ChatConfig {
  ChatConfigType chatConfigType = ChatConfigType::None;
  ChatVisibility chatVisibility = ChatVisibility::None;
  int minLevel = 50;
  bool needVip = true;
  bool greenVerificationNormalChat = false;  // the green badge frees its holder from ready phrases
  bool isClosed = false;
};

// What the app configuration says about the chats.
class ChatConfigs {
 public:
  std::vector<LevelChatTier> levelChatTiers;
  std::vector<ChatConfig> chatConfigs;
  std::vector<std::string> chatAdmins;  // the moderators' ids
  // What the house itself has to say above all chats: a line, and a picture that leads to an address.
  std::string adminMsg;
  std::string adminImage;
  std::string adminImageLink;
  std::string adminClanImage;  // above the clans' chats
  std::string adminClanImageLink;

  // What can't be read is logged and left out.
  static ChatConfigs Read(const Json& appData, const std::vector<Challenge>& gameData);

  // A level above all tiers belongs to the last one.
  LevelChatTier GetChatTierByLevel(int playerLevel) const;
  bool IsChatTierChannel(const std::string& channelName) const;
  ChatConfig GetChatConfig(ChatConfigType type) const;
  bool IsModerator(const std::string& clientId) const;
  // For those who are in the game while a moderator opens or closes a chat.
  void SetClosed(ChatConfigType type, bool isClosed);
};

}  // namespace veloria
