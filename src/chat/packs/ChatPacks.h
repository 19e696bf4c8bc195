#pragma once

#include <optional>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

class Json;

// A ready-made phrase or a sticker that players can send in the chat.
struct ChatPackItem {
  int packId = -1;
  int id = 0;
  Words words;
  Picture sprite;
};

enum class PackPayment { None, Free, Coin, Ticket };

struct ChatPack {
  int id = -1;
  Words name;
  int price = 0;
  PackPayment payment = PackPayment::Free;
  // The badge that a player needs to buy this pack of phrases or stickers.
  VerificationType verificationType = VerificationType::None;
  bool isBought = false;
  bool isForSale = true;   // whether players can buy the pack; rare packs only come as gifts and offers
  bool isMissing = false;  // whether the phrases or stickers of this pack have to be downloaded first
  std::vector<ChatPackItem> items;
};

// The common part of stickers and ready-made phrases for the chat. Both come in packs that players buy, and the game
// remembers which ones a player uses most.
class ChatPacks : public Component {
 public:
  // Raised when the player has got a pack of stickers or phrases, or when its content has been downloaded, with the
  // pack's id. The id is -1 if the lists only have to be drawn again.
  Event<int> changed;

  virtual std::vector<ChatPack> Packs() const = 0;
  // Downloads the content of a pack. `isAsked` tells that the player has tapped the pack, so that they are told whether
  // the download has succeeded.
  virtual void Fetch(int packId, bool isAsked) {}
  // How much of a pack is downloaded, from 0 to 1. Gives nothing if the pack isn't being downloaded.
  virtual std::optional<float> ProgressOf(int packId) const { return {}; }
  // Asks the player whether they want to buy this pack, takes the price, and gives them the pack.
  void Buy(const ChatPack& pack);
  // Notes that the player owns a pack, which they have bought or been given.
  void SaveBoughtItem(int packId);
  bool IsBought(int packId) const;

  void AddToFavorite(const ChatPackItem& item);
  // Returns the 20 phrases or stickers that the player uses most, in the form of a pack.
  ChatPack GetFavoritePack();

 protected:
  // The names and texts that differ between packs of phrases and packs of stickers.
  struct Kind {
    const char* ownedKey;      // the key under which the player's record lists the packs that they own
    const char* favoritesKey;  // the name of the preference that stores the phrases or stickers used most
    // The name under which the analytics service lists the money spent on packs; the pack's id is added.
    const char* sink;
    Words badge;  // what this kind of pack is called when the player is told that they need a badge to buy it
  };
  explicit ChatPacks(Kind kind) : kind_(std::move(kind)) {}
  virtual void OnBought(int packId) {}
  // Finds a phrase or a sticker by the id of its pack and its own id. Returns nothing if it doesn't exist.
  virtual std::optional<ChatPackItem> FindItem(int packId, int itemId);

 private:
  bool CheckBadge(const ChatPack& pack) const;

  const Kind kind_;
};

}  // namespace veloria
