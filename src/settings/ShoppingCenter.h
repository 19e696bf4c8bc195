#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

class Json;

// What the app configuration has for sale. All values are texts. The first shop is the main one; every other belongs to
// a subject, which finds it by its name: "stickers", "piggy_bank", "tournament_booster", "newbie_packages".
//
//   if (const auto shop = ShoppingCenter::FindShop("piggy_bank")) {
//     for (const ShoppingCenter::Step& step : shop->steps) Take(step.id, step.Price(), step.Count("ticket"));
//   }
struct ShoppingCenter {
  // One line of what a pack holds: a kind and its value.
  struct Reward {
    std::string item;
    std::string item_count;
  };
  // One pack.
  struct Step {
    std::string discount;
    std::string id;
    std::string item_type;
    std::string name;  // Persian, "_", English
    std::string price;
    std::string currency;  // "coin" or "ticket"; empty where the pack's kind tells
    std::vector<Reward> rewards;

    // The first line of this kind, or null.
    const Reward* Find(std::string_view item) const;
    // As numbers; what is missing gives the fallback. They throw Error for anything that isn't a number.
    int Price() const;
    int Discount(int fallback = 0) const;
    int Count(std::string_view item, int fallback = 0) const;
  };
  struct Shop {
    std::string description;
    std::string end_date;
    std::string name;
    std::string price;
    std::string start_date;
    std::vector<Step> steps;
    std::string type;
    std::string uid;
  };
  std::vector<Shop> shops;

  // Reads the present configuration; nothing when it has no shops or they can't be read.
  static std::optional<ShoppingCenter> Read();
  // Throws Error when the JSON is no such record.
  static ShoppingCenter Read(const Json& json);
  // The first shop of this name in the present configuration.
  static std::optional<Shop> FindShop(std::string_view name);
};

// A text in two languages as the catalogue has it, joined by "_". Throws Error where one is missing.
struct TwoNames {
  std::string first;
  std::string second;
  static TwoNames Split(const std::string& text);
};

}  // namespace veloria
