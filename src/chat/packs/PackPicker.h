#pragma once

#include "base/Words.h"
#include "chat/packs/ChatPacks.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Bar;
class Image;
class Translation;

// One phrase or sticker in the chat's picker. A tap sends it.
class PackItemCell : public Component {
 public:
  Ref<Image> sprite;
  Ref<Object> phrase;
  // In the chat's list of phrases: the background of a phrase that the player hasn't bought yet.
  Ref<Object> offeredLook;
  Ref<Translation> words;

  void SetData(const ChatPackItem& item, bool isBought);
  void Choose();
  static void Describe(Type& type);

 private:
  ChatPackItem item_;
  bool isBought_ = false;
};

// The phrases or stickers of one pack, side by side. A tap on one sends it to the chat that contains this list.
class PackItems : public PooledList<ChatPackItem, PackItemCell> {
 public:
  void SetData(const ChatPack& pack);
  void Send(const ChatPackItem& item);

 protected:
  void Show(PackItemCell& view, const ChatPackItem& item) override { view.SetData(item, isBought_); }

 private:
  bool isBought_ = false;
};

// A row in the chat's picker for phrases or stickers: a heading, a pack, or the note that there are no packs.
struct PackRow {
  enum Kind { Header, Pack, Nothing };
  Kind kind = Header;
  Words title;
  ChatPack pack;

  int PackId() const { return kind == Pack ? pack.id : -1; }
};

class PackRowCell : public Component {
 public:
  Ref<Translation> title;
  Ref<PackItems> items;
  Ref<Translation> count;
  Ref<Object> buyButton;
  Ref<Translation> priceText;
  Ref<Object> coinSign;
  Ref<Object> ticketSign;
  Ref<Object> downloadButton;
  Ref<Bar> downloadBar;
  Ref<Image> verifyImage;

  void SetData(const PackRow& row);
  void Buy();
  void Download();
  void Update() override;
  static void Describe(Type& type);

 private:
  ChatPack pack_;
};

// The list from which players choose phrases or stickers for the chat: first those that they use most, then the packs
// that they own, then those that they can buy.
class PackPicker : public PooledList<PackRow, PackRowCell, &PackRow::PackId> {
 public:
  bool hasStickers = false;  // whether the chat's picker offers stickers; otherwise it offers phrases
  Ref<PackRowCell> header, owned, selling, nothing;

  ChatPacks& Packs() const;
  void RefreshData();
  void GoToPack(int packId) { JumpTo(packId, 0.2f); }

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(Type& type);

 protected:
  const Ref<PackRowCell>& TemplateFor(const PackRow& row) const override;

 private:
  void AddSection(std::vector<PackRow>& rows, const Words& title, std::vector<ChatPack> packs) const;

  int listener_ = 0;
};

}  // namespace veloria
