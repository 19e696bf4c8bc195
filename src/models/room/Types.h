#pragma once

#include "base/Enum.h"

// Enumerations that are used in the records of several games.
namespace veloria::models {

VELORIA_ENUM(RoomType, std::uint8_t, None = 0, Normal = 1, Vip = 2, Custom = 3, King = 5, Event = 6, Duel = 7,
             SevenDevils = 8, Uno = 9, FourStones = 10, ZoruZadaRoom = 11, Mafia = 20, Daberna = 30, Mench = 40,
             Domino = 50, BattleShip = 60, Shelem = 70)

VELORIA_ENUM(RoomState, std::uint8_t, None, Waiting, Preparing, Started, Ended)

// How four players form teams: the first player is the partner of the second, third or fourth.
VELORIA_ENUM(PlayerPositionType, std::uint8_t, None, TypeOne, TypeTwo, TypeThree)

VELORIA_ENUM(LudoGameType, std::int32_t, None, AllPlayerOpponents, Friendly)

VELORIA_ENUM(TeamType, std::uint8_t, None, NoWinner, TeamA, TeamB)

// The trump suit of a round, or one of the ways to play without trumps. Online games send the numbers, and stored
// records hold the names.
VELORIA_ENUM(KhalType, std::uint8_t, None = 0, WaitingForHokm = 1, Del = 2, Pik = 3, Khesht = 4, Gishniz = 5,
             Undefined1 = 6, Saras = 100, Naras = 101, ANaras = 102, ASaras = 103)

VELORIA_ENUM(UnoColorType, std::uint8_t, None, WaitingForChangeColor, Yellow, Red, Green, Blue, Black)

VELORIA_ENUM(StoneType, std::uint8_t, None, Waiting, Candy, Icy, Emerald, Ruby, Undefined1)

// The kinds of games that a table can have, such as Hokm and Uno.
VELORIA_ENUM(MapType, std::int32_t, None = 0, Hokm = 1, Duel = 2, SevenDevils = 3, HokmThree = 4, Shelem = 5,
             FourBarg = 6, UNO = 7, Bdel = 8, TwentyOne = 9, Mafia = 10, Daberna = 11, Mench = 12, Domino = 13,
             BattleShip = 14, ClanWars = 50, Event = 100, ZoruZada = 200, MenchClassic = 300, CardMenchModOne = 301)

VELORIA_ENUM(VerificationType, std::int32_t, None, Blue, Gold, Green)

}  // namespace veloria::models
