#pragma once

#include <set>
#include <string>
#include <vector>

#include "base/Error.h"
#include "base/Json.h"
#include "base/Words.h"
#include "models/packs/PackFile.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Reads a JSON record from the description of a content pack. Fields that are missing in the JSON keep their default
// values. Throws Error with the name of the field if a value has the wrong type. With `isStrict`, unknown fields are
// errors, too, which helps the makers of packs to find spelling mistakes.
class PackRecord {
 public:
  PackRecord(const Json& json, const packs::PackFile& pack, const std::shared_ptr<SceneFiles>& scenes,
             bool isStrict = false)
      : json_(json), pack_(pack), scenes_(scenes), isStrict_(isStrict) {}

  template <typename T, typename... Kind>
  void operator()(const char* name, T& value, Kind... kind) const {
    AllowNames({name});
    const Json* member = json_.Find(name);
    if (!member || member->IsNull()) return;
    try {
      PackRecord(*member, pack_, scenes_, isStrict_).ReadWhole(value, kind...);
    } catch (const Error& error) {
      throw Error(std::string(name) + ": " + error.what());
    }
  }

  // Reads a text in two languages from two JSON fields, such as "nameFa" and "nameEn".
  void operator()(const char* name, Words& value) const {
    (*this)((name + std::string("Fa")).c_str(), value.fa);
    (*this)((name + std::string("En")).c_str(), value.en);
  }

  // Reads the description of a single content pack, or of several ones if the JSON is a list.
  void ReadAll(std::vector<AssetBundlePack>& packs) const;

 private:
  template <typename T, typename... Kind>
  void ReadWhole(T& value, Kind... kind) const {
    Read(value, kind...);
    if (!isStrict_ || known_.empty()) return;
    for (const auto& [name, member] : json_.Members()) {
      if (name != "about" && !known_.contains(name)) throw Error("nobody reads \"" + name + "\"");
    }
  }
  // Adds names to the fields that are allowed in the JSON record. Only the strict check uses them.
  void AllowNames(std::initializer_list<const char*> names) const {
    if (isStrict_) known_.insert(names.begin(), names.end());
  }
  template <typename T>
    requires std::is_arithmetic_v<T>
  void Read(T& value) const {
    value = json_.As<T>();
  }
  void Read(std::string& value) const { value = json_.As<std::string>(); }
  template <typename T>
    requires std::is_enum_v<T>
  void Read(T& value) const {
    if constexpr (NamedEnum<T>) {
      value = FromName<T>(json_.As<std::string>());
    } else {
      const std::string name = json_.As<std::string>();
      const auto all = EnumNames(value);
      const auto found = std::ranges::find(all, name);
      if (found == all.end()) {
        std::string names;
        for (const char* const known : all) names += std::string(" ") + known;
        throw Error("\"" + name + "\" is none of:" + names);
      }
      value = static_cast<T>(found - all.begin());
    }
  }
  template <typename T, typename... Kind>
  void Read(std::vector<T>& list, Kind... kind) const {
    for (const Json& entry : json_.Entries()) {
      try {
        PackRecord(entry, pack_, scenes_, isStrict_).ReadWhole(list.emplace_back(), kind...);
      } catch (const Error& error) {
        throw Error("no. " + std::to_string(list.size()) + ": " + error.what());
      }
    }
  }
  template <typename T>
  void Read(std::shared_ptr<const T>& value) const {
    T read;
    Read(read);
    value = std::make_shared<const T>(std::move(read));
  }
  template <typename T>
  void Read(AssetBundlePack::KeyValue<T>& pair) const {
    (*this)("key", pair.key);
    (*this)("value", pair.value);
  }
  void Read(std::shared_ptr<Material>& value) const;
  void Read(Mesh& value) const { value = Mesh::Read(json_); }
  void Read(Color& value) const;
  void Read(Picture& value) const;
  void Read(Sound& value) const;
  void Read(AssetBundlePack::ObjectTemplate& value) const;
  void Read(KhalSprite& value) const;
  void Read(UnoColorSprite& value) const;
  // Reads an avatar or a card design. `kind` is the word with which its JSON fields begin, such as "avatar" in
  // "avatarId".
  void Read(CosmeticInfo& value, const char* kind) const;
  void Read(Object3dProductData& value) const;
  void Read(AssetBundlePack::MapSprite& value) const;
  void Read(AssetBundlePack::MapParticle& value) const;
  void Read(AssetBundlePack::StickerItem& value) const;
  void Read(AssetBundlePack::StickerPack& value) const;
  void Read(AssetBundlePack::Cup& value) const;
  void Read(AssetBundlePack::Souvenir& value) const;
  void Read(AssetBundlePack::ThemeModel& value) const;
  void Read(AssetBundlePack& value) const;

  const std::string& File() const;

  const Json& json_;
  const packs::PackFile& pack_;
  // The templates in this content pack, from which the game builds objects in a scene; may be null.
  const std::shared_ptr<SceneFiles>& scenes_;
  const bool isStrict_;
  mutable std::set<std::string, std::less<>> known_;
};

}  // namespace veloria
