#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "services/backend/SocialTypes.h"
#include "services/settings/Challenge.h"

namespace veloria {

// The kinds of chat windows: the public chat, the chat of a clan, that of a talk room, and a chat between friends.
enum class ChatType { global, clan, zoruZada, Friends };
constexpr auto EnumNames(ChatType) { return std::array{"global", "clan", "zoruZada", "Friends"}; }

enum class ChatConfigType { None, Public, Tiers, Clans, Friends, Private };
// What players may send in a chat: any text, or only ready-made phrases.
enum class ChatVisibility { None, Normal, PreDefine };

// Players whose levels are in this range share a chat channel.
struct LevelChatTier {
  std::string id;
  int minimumLevel = 0;
  int maximumLevel = 0;  // the first level that is too high for this chat channel
  std::string serverID;  // the name of the chat channel that players in this range of levels share
  bool isEnable = false;
};

// Who may write in a chat. The values here are used if the configuration doesn't mention the chat.
struct ChatConfig {
  ChatConfigType chatConfigType = ChatConfigType::None;
  ChatVisibility chatVisibility = ChatVisibility::None;
  int minLevel = 50;
  bool needVip = true;
  // whether players with a green badge may write freely where others can only send ready phrases
  bool greenVerificationNormalChat = false;
  bool isClosed = false;
};

// The settings of all chats, as the server's configuration gives them.
class ChatConfigs {
 public:
  std::vector<LevelChatTier> levelChatTiers;
  std::vector<ChatConfig> chatConfigs;
  std::vector<std::string> chatAdmins;  // the ids of the players who moderate the chat
  // The announcement at the top of a chat: a text, and a picture that opens a web address.
  std::string adminMsg;
  std::string adminImage;
  std::string adminImageLink;
  std::string adminClanImage;  // the picture of the announcement at the top of clan chats
  std::string adminClanImageLink;

  // Reads the configuration; parts that can't be read are logged and left out.
  static ChatConfigs Read(const Json& appData, const std::vector<Challenge>& gameData);

  // Finds the chat channel for a player's level. Players above all ranges use the channel of the highest one.
  LevelChatTier GetChatTierByLevel(int playerLevel) const;
  bool IsChatTierChannel(const std::string& channelName) const;
  ChatConfig GetChatConfig(ChatConfigType type) const;
  bool IsModerator(const std::string& clientId) const;
  // Notes that a moderator has closed or opened a chat while the player is in the game.
  void SetClosed(ChatConfigType type, bool isClosed);
};

}  // namespace veloria
