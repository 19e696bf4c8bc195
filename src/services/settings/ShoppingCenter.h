#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

class Json;

// Everything that the app configuration offers for sale. All values are texts. The first shop is the main one. Each of
// the others belongs to a subject, which finds its shop by name: "stickers", "piggy_bank", "tournament_booster" or
// "newbie_packages".
//
//   if (const auto shop = ShoppingCenter::FindShop("piggy_bank")) {
//     for (const ShoppingCenter::Step& step : shop->steps) Take(step.id, step.Price(), step.Count("ticket"));
//   }
struct ShoppingCenter {
  // One thing that a pack in the shop contains, such as coins, and the amount of it.
  struct Reward {
    std::string item;
    std::string item_count;
  };
  // A pack that a shop sells, such as a pack of coins.
  struct Step {
    std::string discount;
    std::string id;
    std::string item_type;
    std::string name;  // the pack's name in Persian and in English, joined by "_"
    std::string price;
    std::string currency;  // the currency of the price, "coin" or "ticket"; if empty, it depends on `item_type`
    std::vector<Reward> rewards;

    // Finds the first reward of this kind in the pack, or gives null.
    const Reward* Find(std::string_view item) const;
    // These functions read the pack's price, its discount, and the amount of one of its rewards. If the number is
    // missing, they return `fallback`. They throw Error if the text is no number.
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

  // Reads all shops from the app configuration. Gives nothing if there are none, or if they can't be read.
  static std::optional<ShoppingCenter> Read();
  // Reads the shops from the configuration's JSON. Throws Error if that is impossible.
  static ShoppingCenter Read(const Json& json);
  // Finds the first shop with this name in the app configuration.
  static std::optional<Shop> FindShop(std::string_view name);
};

// Splits a text that contains the same name in two languages, joined by "_". Throws Error if one of them is missing.
struct TwoNames {
  std::string first;
  std::string second;
  static TwoNames Split(const std::string& text);
};

}  // namespace veloria
