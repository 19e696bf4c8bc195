/*
 * Reads JSON files and bilingual texts from the assets folder, which Application::Start must have
 * set before.
 */
#include "engine/platform/Assets.h"

#include "engine/platform/Application.h"
#include "engine/platform/Files.h"

namespace veloria {

Json ReadAsset(const std::string& place) {
  const std::optional<std::string> text = ReadFile(Application::AssetsFolder() + "/" + place);
  // Malformed text is left to Json::Parse.
  if (!text) throw Error("the asset " + place + " is missing");
  return Json::Parse(*text);
}

Words ReadWords(const Json& record) {
  return {.fa = record["fa"].As<std::string>(), .en = record["en"].As<std::string>()};
}

}  // namespace veloria
