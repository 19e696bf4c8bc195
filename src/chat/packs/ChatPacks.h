#pragma once

#include <optional>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

class Json;

// A phrase or a sticker that is sent by a tap.
struct ChatPackItem {
  int packId = -1;
  int id = 0;
  Words words;
  Picture sprite;  // the picture of a sticker
};

enum class PackPayment { None, Free, Coin, Ticket };

struct ChatPack {
  int id = -1;
  Words name;
  int price = 0;
  PackPayment payment = PackPayment::Free;
  VerificationType verificationType = VerificationType::None;  // the badge that a player needs to buy the pack
  bool isBought = false;
  bool isForSale = true;   // whether players can buy the pack; rare packs only come as gifts and offers
  bool isMissing = false;  // whether the pack's content has to be downloaded first
  std::vector<ChatPackItem> items;
};

// What phrases and stickers have in common: packs that are bought once, and a memory of what the player uses most. The
// packs that a player owns are kept by their ids, whether the catalogue has them at the moment or not.
class ChatPacks : public Component {
 public:
  // Told, with the pack's id, when the player has got a pack or when its content was downloaded. The id is -1 if the
  // lists only have to be drawn anew.
  Event<int> changed;

  virtual std::vector<ChatPack> Packs() const = 0;
  // Downloads the content of a pack. `isAsked` means that the player has tapped the pack, and wants to know how the
  // download ends.
  virtual void Fetch(int packId, bool isAsked) {}
  // How much of a pack is downloaded, from 0 to 1. Gives nothing if the pack isn't being downloaded.
  virtual std::optional<float> ProgressOf(int packId) const { return {}; }
  // Asks the player, lets them pay, and gives them the pack.
  void Buy(const ChatPack& pack);
  // Notes that the player owns a pack, which they have bought or been given.
  void SaveBoughtItem(int packId);
  bool IsBought(int packId) const;

  void AddToFavorite(const ChatPackItem& item);
  // The 20 phrases or stickers that were used most, as a pack of their own.
  ChatPack GetFavoritePack();

 protected:
  // The keys and words in which packs of phrases and packs of stickers differ.
  struct Kind {
    const char* ownedKey;      // the key under which the player's record lists the packs that they own
    const char* favoritesKey;  // the name of the preference that stores the phrases or stickers used most
    const char* sink;          // the name under which statistics count the price, followed by the pack's id
    Words question;
    Words badge;  // the beginning and the end of "... need a green badge for this"
  };
  explicit ChatPacks(Kind kind) : kind_(std::move(kind)) {}
  virtual void OnBought(int packId) {}
  // Finds a phrase or a sticker; nothing when no catalogue lists its pack.
  virtual std::optional<ChatPackItem> FindItem(int packId, int itemId);

 private:
  bool HasBadgeFor(const ChatPack& pack) const;
  bool Pay(const ChatPack& pack) const;

  const Kind kind_;
};

}  // namespace veloria
