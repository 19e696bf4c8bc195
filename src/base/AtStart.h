#pragma once

// Runs the block of code that follows it when the program starts, before main(). With this, a part of the game can add
// itself to a list that another part keeps, and the other part needn't know it. The blocks of one file run in their
// order, those of different files in any order.
//
//   VELORIA_AT_START { OfflineGames::Register(models::MapType::Shelem, "tables/shelem"); }
#define VELORIA_AT_START VELORIA_AT_START_COUNTED(__COUNTER__)

// The block of code after the macro becomes the body of a function, which is called to initialize a constant. The
// compiler's counter makes the names of the function and of the constant unique, even if several files are compiled as
// one. The counter is passed through a second macro, because ## would otherwise join the word __COUNTER__ itself to the
// names.
#define VELORIA_AT_START_COUNTED(number) VELORIA_AT_START_NAMED(number)
#define VELORIA_AT_START_NAMED(number)                                              \
  static void RunAtStart##number();                                                 \
  [[maybe_unused]] static const bool hasRun##number = (RunAtStart##number(), true); \
  static void RunAtStart##number()
