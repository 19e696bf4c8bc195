/*
 * Checks that trumps and cards of the rules turn into the records' own types by name, since the
 * two sides number them differently.
 */
#include "games/records/Cards.h"
#include "games/records/Symbols.h"

using namespace veloria;
using namespace veloria::records;

TEST(Records, NameWhatTheRulesNumberOtherwise) {
  const std::pair<rules::Trump, std::string> trumps[] = {
      {rules::Trump::Del, "Del"},       {rules::Trump::Pik, "Pik"},     {rules::Trump::Gishniz, "Gishniz"},
      {rules::Trump::Khesht, "Khesht"}, {rules::Trump::Saras, "Saras"}, {rules::Trump::ASaras, "ASaras"}};
  // Goes both ways, so a pair that is swapped in only one direction is found too.
  for (const auto& [trump, name] : trumps) {
    EXPECT_EQ(NameOf(KhalOf(trump)), name);
    EXPECT_EQ(TrumpOf(FromName<models::KhalType>(name)), trump);
  }
  // These values have no counterpart in the rules, so the result is empty.
  EXPECT_FALSE(TrumpOf(models::KhalType::WaitingForHokm));
  EXPECT_FALSE(SuitOf(models::KhalType::Naras));

  // The index is kept as the last field. Index 35 has the value 11, and 34 below has 10.
  EXPECT_EQ(ToRecord(rules::Card::At(35)), (models::HokmCardData{models::KhalType::Gishniz, 11, 35}));
  EXPECT_EQ(ToRecord(rules::uno::Card::At(38)),
            (models::UnoCardData{models::UnoColorType::Black, models::UnoSpecialCardType::TakeFourCardAndChangeColor,
                                 14, 38}));
  EXPECT_EQ(ToStoneRecord(rules::Card::At(34)),
            (models::FourStoneCard{models::StoneType::Emerald, models::FourStoneSpecialCardType::Ten, 10, 34}));
}
