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
// What players may write: anything, or ready phrases alone.
enum class ChatVisibility { None, Normal, PreDefine };

// A range of player levels that has a chat channel of its own.
struct LevelChatTier {
  std::string id;
  int minimumLevel = 0;
  int maximumLevel = 0;  // the end of the range of levels; this level itself belongs to the next range
  std::string serverID;  // the name of the chat channel for this range of levels
  bool isEnable = false;
};

// Who may write in a chat. The defaults hold for a chat that the configuration doesn't know.
struct ChatConfig {
  ChatConfigType chatConfigType = ChatConfigType::None;
  ChatVisibility chatVisibility = ChatVisibility::None;
  int minLevel = 50;
  bool needVip = true;
  // whether players with a green badge may write freely where others can only send ready phrases
  bool greenVerificationNormalChat = false;
  bool isClosed = false;
};

// What the app configuration says about the chats.
class ChatConfigs {
 public:
  std::vector<LevelChatTier> levelChatTiers;
  std::vector<ChatConfig> chatConfigs;
  std::vector<std::string> chatAdmins;  // the ids of the moderators
  // The announcement above all chats: a line, and a picture that leads to an address.
  std::string adminMsg;
  std::string adminImage;
  std::string adminImageLink;
  std::string adminClanImage;  // the picture above the chats of clans
  std::string adminClanImageLink;

  // Reads the configuration; parts that can't be read are logged and left out.
  static ChatConfigs Read(const Json& appData, const std::vector<Challenge>& gameData);

  // The range to which a player's level belongs. A level above all ranges belongs to the last one.
  LevelChatTier GetChatTierByLevel(int playerLevel) const;
  bool IsChatTierChannel(const std::string& channelName) const;
  ChatConfig GetChatConfig(ChatConfigType type) const;
  bool IsModerator(const std::string& clientId) const;
  // Opens or closes a chat when a moderator orders so while people play.
  void SetClosed(ChatConfigType type, bool isClosed);
};

}  // namespace veloria
