#pragma once

#include <string>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Language.h"
#include "models/room/Types.h"

namespace veloria {

using models::MapType;

// One kind of game in the lobby, as the configuration describes it.
struct CategoryModel {
  std::string id;
  Words name;
  MapType categoryType = MapType::None;
  bool isActive = false;      // can be played
  bool isEnable = false;      // is listed
  bool isComingSoon = false;  // is listed, but says that it is yet to come
  bool underMaintained = false;
  Picture iconEn;
  Picture iconFa;
  std::string particle;  // a template; may be empty
  Color color;

  // Online only.
  std::string serverId;
  bool isHot = false;  // is shown on the wide tile as well
  Picture hotIconEn;
  Picture hotIconFa;
  Picture emptyTable;  // laid, for a list without tables

  // Those of the present language.
  const Picture& Icon() const { return PresentLanguage() == Language::Persian ? iconFa : iconEn; }
  const Picture& HotIcon() const { return PresentLanguage() == Language::Persian ? hotIconFa : hotIconEn; }
};

}  // namespace veloria
