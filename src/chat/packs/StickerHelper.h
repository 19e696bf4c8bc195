#pragma once

#include <deque>
#include <functional>
#include <map>
#include <set>

#include "chat/packs/ChatPacks.h"
#include "engine/draw/Flipbook.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The sticker packs: those that come with the game, and those that content packs name. The latter are fetched one after
// the other when somebody looks at them.
class StickerHelper : public ChatPacks {
 public:
  static inline Ref<StickerHelper> Instance;

  StickerHelper();

  void Init();
  std::vector<ChatPack> Packs() const override;
  void Fetch(int packId, bool isAsked) override;
  std::optional<float> ProgressOf(int packId) const override;
  // The picture of a sticker, or a stand-in when it isn't on this device. A pack that can be fetched is then on its
  // way, and `changed` tells when it has come.
  Picture GetSticker(int packId, int itemId);
  bool IsOnItsWay(int packId) const;
  // The emoji that stands for a sticker where only text can be shown, as in a quoted message. Empty when the sticker
  // isn't on this device.
  static std::string EmojiOf(int packId, int itemId);

  // Puts a downloaded sticker pack into its place in the catalogue, and returns the catalogue's entry.
  AssetBundlePack::StickerPack Install(AssetBundlePack::StickerPack pack);

  // The callbacks of code that waits for the download of a sticker pack; callbacks that aren't needed are missing.
  struct Waiter {
    std::function<void(const AssetBundlePack::StickerPack&)> onData;
    std::function<void(const std::string&)> onError;
  };
  std::map<int, std::vector<Waiter>> waiting;

  // Whether a screen outside the chats shows stickers now. That screen must set this anew in each frame.
  bool arePreviewed = false;

  void Awake() override;
  void Animate() override;
  static void Describe(Type&) {}

 protected:
  void OnBought(int packId) override;
  std::optional<ChatPackItem> FindItem(int packId, int itemId) override;

 private:
  using Pack = AssetBundlePack::StickerPack;
  static Pack* Find(int packId);
  // Gives the animated stickers of a pack their pictures.
  void SetMoving(AssetBundlePack::StickerPack& pack);
  Routine FetchAll();
  Routine Forgive(int packId);
  void TellEnd(int packId, bool isHere);

  std::vector<Flipbook> moving_;
  std::deque<int> queue_;
  std::set<int> asked_;   // packs that a player has asked for by a tap
  std::set<int> failed_;  // packs whose fetching has just failed, and isn't tried again by itself yet
  bool isFetching_ = false;
  float progress_ = 0;  // how much of the present download is done, from 0 to 1
};

}  // namespace veloria
