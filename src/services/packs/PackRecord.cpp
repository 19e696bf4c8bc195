/*
 * Fills the C++ structures of a content pack from its JSON description. ReadAll starts at the top;
 * each Read overload for a structure names its fields, and operator() wraps each one found in a
 * new PackRecord and picks the overload for its type. So the calls nest as the JSON does, and an
 * Error collects field names on its way out. Pictures and sounds are only named in the JSON; their
 * bytes come from the PackFile, which must outlive the reading because records hold references.
 */
#include "services/packs/PackRecord.h"

#include <charconv>

// Reads one field of a content pack's JSON description into the C++ member with the same name.
#define MEMBER(name) (*this)(#name, value.name)

namespace veloria {

namespace {

// How the JSON fields of avatars and cards begin, for example "avatarId".
constexpr const char* avatar = "avatar";
// Also used for the cards in "fourStonesCards" and "shelemCards", whose fields therefore begin
// with "frontCard" too.
constexpr const char* frontCard = "frontCard";
constexpr const char* backCard = "backCard";
constexpr const char* unoCard = "unoCard";

}  // namespace

void PackRecord::ReadAll(std::vector<AssetBundlePack>& packs) const {
  if (json_.IsList()) {
    Read(packs);
  } else {
    // The pack is added before it is read, so after an Error a half-filled one remains at the end
    // of the list. ReadWhole, unlike Read, includes the strict check.
    ReadWhole(packs.emplace_back());
  }
}

// Treats this JSON value as a file name and returns a reference to the bytes inside `pack_`,
// without copying them.
const std::string& PackRecord::File() const {
  const auto found = pack_.files.find(json_.As<std::string>());
  if (found == pack_.files.end()) throw Error("the pack has no file " + json_.Write());
  return found->second;
}

void PackRecord::Read(std::shared_ptr<Material>& value) const {
  // Each record gets a material of its own, and fields missing in the JSON keep that material's
  // defaults.
  value = std::make_shared<Material>();
  (*this)("color", value->color);
  (*this)("texture", value->texture);
  (*this)("bumps", value->bumps);
  (*this)("glossiness", value->glossiness);
  (*this)("gloss", value->gloss);
}

void PackRecord::Read(Color& value) const {
  const std::string text = json_.As<std::string>();
  unsigned rgb = 0;
  const char* const end = text.data() + text.size();
  // "#FF8000" has seven characters, and its six digits give 0xFF8000. Parsing stops at the first
  // character that is no hex digit, so "#12G456" ends early and is refused. The length is tested
  // first, so that the later tests have characters to look at.
  if (text.size() != 7 || text[0] != '#' || std::from_chars(text.data() + 1, end, rgb, 16).ptr != end) {
    throw Error("\"" + text + "\" should be #RRGGBB");
  }
  value = Color::Hex(rgb);
}

void PackRecord::Read(Picture& value) const { value = Picture::Decode(File(), json_.As<std::string>()); }

void PackRecord::Read(Sound& value) const { value = Sound::Packed(File()); }

void PackRecord::Read(AssetBundlePack::ObjectTemplate& value) const {
  value = {json_.As<std::string>(), scenes_};
  // The JSON gives the bare name: "cup" needs the file "templates/cup.xml". Checking here makes a
  // missing template fail while the pack is opened.
  if (!pack_.files.contains("templates/" + value.name + ".xml")) {
    throw Error("the pack has no template " + json_.Write());
  }
}

void PackRecord::Read(KhalSprite& value) const {
  MEMBER(khalType);
  MEMBER(khalSprite);
}

void PackRecord::Read(UnoColorSprite& value) const {
  MEMBER(unoColorType);
  MEMBER(unoSprite);
}

void PackRecord::Read(CosmeticInfo& value, const char* kind) const {
  // Joins the kind and the field's name, so "backCard" and "Price" read "backCardPrice".
  const auto member = [&](const char* name, auto& into) { (*this)((std::string(kind) + name).c_str(), into); };
  member("Id", value.id);
  member("Type", value.type);
  member("Price", value.price);
  member("Bought", value.bought);
  member("Selected", value.selected);
  member("Vip", value.vip);
  member("Video", value.video);
  member("NewItem", value.newItem);
  member("TicketFee", value.ticketFee);
  // As a string_view, the kind is compared by its letters and not by its address.
  const std::string_view which = kind;
  if (which == avatar) {
    member("Unique", value.unique);
  } else {
    (*this)("isUnique", value.unique);
  }
  // Avatars and back cards have a single picture and are finished here; the other kinds have a
  // list of faces.
  if (which == avatar || which == backCard) return member("Sprite", value.sprite);
  member("Sprites", value.faces);
  if (which == unoCard) {
    member("ColorSprites", value.unoColorSprites);
    member("ChooseColorSprites", value.unoChooseColorSprites);
  } else {
    member("KhalSprites", value.khalSprites);
    // Accepted by the strict check, but not stored.
    AllowNames({"isAvailableForNewPackage"});
  }
}

void PackRecord::Read(Object3dProductData& value) const {
  MEMBER(id);
  MEMBER(productType);
  MEMBER(rarity);
  MEMBER(sprites);
  // An empty list is no error for the list reader, so it must be refused here.
  if (value.sprites.empty()) throw Error("\"sprites\" must begin with the die's icon");
  MEMBER(meshes);
  MEMBER(materials);
  MEMBER(textures);
  MEMBER(paymentType);
  MEMBER(price);
  MEMBER(adCount);
  MEMBER(adWatchCount);
  MEMBER(vip);
  MEMBER(newItem);
  MEMBER(unique);
}

void PackRecord::Read(AssetBundlePack::MapSprite& value) const {
  MEMBER(spriteId);
  MEMBER(mapSprite);
}

void PackRecord::Read(AssetBundlePack::MapParticle& value) const {
  MEMBER(particleId);
  MEMBER(mapParticle);
}

void PackRecord::Read(AssetBundlePack::StickerItem& value) const {
  MEMBER(id);
  MEMBER(packId);
  MEMBER(sprite);
  // The next two fields are looked up without operator(), which would have registered their names
  // for the strict check. "stickerEnumType" is allowed but not read.
  AllowNames({"emoji", "payload", "stickerEnumType"});
  if (const Json* const emoji = json_.Find("emoji")) value.emoji = emoji->GetChecked("emoji", "");
  if (json_.Has("payload")) value.payload = PackRecord(json_["payload"], pack_, scenes_).File();
}

void PackRecord::Read(AssetBundlePack::StickerPack& value) const {
  MEMBER(id);
  MEMBER(name);
  MEMBER(price);
  MEMBER(isFree);
  MEMBER(bought);
  MEMBER(ticketFee);
  MEMBER(baseUrl);
  MEMBER(stickerType);
  MEMBER(contentType);
  MEMBER(verificationType);
  MEMBER(stickerItems);
}

void PackRecord::Read(AssetBundlePack::Cup& value) const {
  MEMBER(id);
  MEMBER(sprite);
  MEMBER(cupType);
  MEMBER(cupLevelType);
  MEMBER(description);
}

void PackRecord::Read(AssetBundlePack::Souvenir& value) const {
  MEMBER(enable);
  MEMBER(id);
  MEMBER(price);
  MEMBER(maxCap);
  MEMBER(remainingCap);
  MEMBER(name);
  MEMBER(description);
  MEMBER(sprite);
  MEMBER(priceType);
}

void PackRecord::Read(AssetBundlePack::ThemeModel& value) const {
  MEMBER(canApplyTheme);
  MEMBER(spritePool);
  MEMBER(instantiatableObjectPool);
}

void PackRecord::Read(AssetBundlePack& value) const {
  // Where a call below has a third argument, the list reader hands it on to each entry as the
  // prefix of its fields.
  MEMBER(version);
  (*this)("avatars", value.avatars, avatar);
  (*this)("frontCards", value.frontCards, frontCard);
  (*this)("unoCards", value.unoCards, unoCard);
  (*this)("fourStonesCards", value.fourStonesCards, frontCard);
  (*this)("shelemCards", value.shelemCards, frontCard);
  (*this)("backCards", value.backCards, backCard);
  MEMBER(dices);
  MEMBER(mapBackgroundSprites);
  MEMBER(mapIconSprites);
  MEMBER(mapIconHotSprites);
  MEMBER(mapParticles);
  MEMBER(stickerPacks);
  MEMBER(cups);
  MEMBER(souvenirs);
  MEMBER(splashScreen);
  MEMBER(mainGameMusic);
  MEMBER(themeModel);
  AllowNames({"gifPath"});
}

}  // namespace veloria
