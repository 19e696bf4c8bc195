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
  Picture sprite;  // of a sticker
};

enum class PackPayment { None, Free, Coin, Ticket };

struct ChatPack {
  int id = -1;
  Words name;
  int price = 0;
  PackPayment payment = PackPayment::Free;
  VerificationType verificationType = VerificationType::None;  // the badge that one needs to buy it
  bool isBought = false;
  bool isForSale = true;   // rare ones only come as gifts and offers
  bool isMissing = false;  // its content has to be fetched first
  std::vector<ChatPackItem> items;
};

// What phrases and stickers have in common: packs that are bought once, and a memory of what the player uses most.
// What he owns is kept by the packs' ids, whether they are in the catalogue at the moment or not.
class ChatPacks : public Component {
 public:
  // Something is owned, or its content is there, from now on: this pack, or -1 when nobody waits for it.
  Event<int> changed;

  virtual std::vector<ChatPack> Packs() const = 0;
  // Brings the content of a pack, by and by. A player who asked for it by a tap is told how it ended.
  virtual void Fetch(int packId, bool isAsked) {}
  // How much of a pack has come, from 0 to 1; nothing while it isn't fetched.
  virtual std::optional<float> ProgressOf(int packId) const { return {}; }
  // Asks the player, lets him pay, and gives him the pack.
  void Buy(const ChatPack& pack);
  // Gives a pack: bought, or a gift.
  void SaveBoughtItem(int packId);
  bool IsBought(int packId) const;

  void AddToFavorite(const ChatPackItem& item);
  // The 20 that were used most, as a pack of their own.
  ChatPack GetFavoritePack();

 protected:
  // What differs between them.
  struct Kind {
    const char* ownedKey;      // in the record of what the player owns
    const char* favoritesKey;  // of the preference
    const char* sink;          // what money is spent for, with the pack's id after it
    Words question;
    Words badge;  // "... need a green badge for this": the beginning, and the end
  };
  explicit ChatPacks(Kind kind) : kind_(std::move(kind)) {}
  virtual void OnBought(int packId) {}
  // Nothing when no catalogue lists its pack.
  virtual std::optional<ChatPackItem> FindItem(int packId, int itemId);

 private:
  bool HasBadgeFor(const ChatPack& pack) const;
  bool Pay(const ChatPack& pack) const;

  const Kind kind_;
};

}  // namespace veloria
