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
  // One part of a pack's content: its kind and its value.
  struct Reward {
    std::string item;
    std::string item_count;
  };
  // A pack that is for sale.
  struct Step {
    std::string discount;
    std::string id;
    std::string item_type;
    std::string name;  // the Persian name, "_", and the English name
    std::string price;
    std::string currency;  // "coin" or "ticket"; empty if the kind of the pack decides on it
    std::vector<Reward> rewards;

    // Finds the pack's first reward of this kind, or gives null.
    const Reward* Find(std::string_view item) const;
    // These functions read numbers of a pack, such as its price. A missing one gives `fallback`. They throw Error if a
    // text is no number.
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

  // Reads the present configuration. Gives nothing if it has no shops, or if they can't be read.
  static std::optional<ShoppingCenter> Read();
  // Reads the shops from the configuration's JSON. Throws Error if that is impossible.
  static ShoppingCenter Read(const Json& json);
  // The first shop with this name in the present configuration.
  static std::optional<Shop> FindShop(std::string_view name);
};

// A text of the catalogue in two languages, joined by "_". Throws Error if one of them is missing.
struct TwoNames {
  std::string first;
  std::string second;
  static TwoNames Split(const std::string& text);
};

}  // namespace veloria
