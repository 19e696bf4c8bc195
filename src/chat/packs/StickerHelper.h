#pragma once

#include <deque>
#include <functional>
#include <map>
#include <set>

#include "chat/packs/ChatPacks.h"
#include "engine/draw/Flipbook.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Manages the sticker packs of the chat. Some are built into the game; the others are downloaded, one after the other,
// when a player first looks at them.
class StickerHelper : public ChatPacks {
 public:
  static inline Ref<StickerHelper> instance;

  StickerHelper();

  void Init();
  std::vector<ChatPack> Packs() const override;
  void Fetch(int packId, bool isAsked) override;
  std::optional<float> ProgressOf(int packId) const override;
  // The picture of a sticker. If the sticker isn't on this device, returns a placeholder and starts the download of its
  // pack; `changed` is raised when that has finished.
  Picture GetSticker(int packId, int itemId);
  bool IsOnItsWay(int packId) const;
  // The emoji that stands for a sticker where only text can be shown, as in a quoted message. Empty when the sticker
  // isn't on this device.
  static std::string EmojiOf(int packId, int itemId);

  // Replaces a sticker pack in the list of all packs by its downloaded version, and returns that version as it stands
  // in the list. A pack that the list doesn't name is returned unchanged.
  AssetBundlePack::StickerPack Install(AssetBundlePack::StickerPack pack);

  // The callbacks of code that waits for the download of a sticker pack; callbacks that aren't needed are missing.
  struct Waiter {
    std::function<void(const AssetBundlePack::StickerPack&)> onData;
    std::function<void(const std::string&)> onError;
  };
  std::map<int, std::vector<Waiter>> waiting;

  // Whether a screen other than the chat, such as the shop, shows animated stickers now. Such a screen must set this
  // again in each frame; otherwise its stickers stand still while no chat is open.
  bool arePreviewed = false;

  void Awake() override;
  void Animate() override;

 protected:
  void OnBought(int packId) override;
  std::optional<ChatPackItem> FindItem(int packId, int itemId) override;

 private:
  using Pack = AssetBundlePack::StickerPack;
  static Pack* Find(int packId);
  // Prepares the animations of a pack's moving stickers.
  void SetMoving(AssetBundlePack::StickerPack& pack);
  Routine FetchAll();
  Routine RetryLater(int packId);
  void TellEnd(int packId, bool isHere);

  std::vector<Flipbook> moving_;
  std::deque<int> queue_;
  std::set<int> asked_;  // sticker packs that the player has tapped and whose download hasn't ended yet
  // Sticker packs whose download has failed a moment ago; it isn't tried again until a pause is over.
  std::set<int> failed_;
  bool isFetching_ = false;
  float progress_ = 0;  // how much of the sticker pack that is being downloaded has arrived, from 0 to 1
};

}  // namespace veloria
