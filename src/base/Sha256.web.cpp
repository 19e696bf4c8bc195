#include "base/Sha256.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <utility>

namespace veloria {

namespace {

using Words = std::array<std::uint32_t, 8>;

// The first 32 bits of the fractional part of a number.
std::uint32_t Fraction(double number) {
  return static_cast<std::uint32_t>((number - std::floor(number)) * 4294967296.0);
}

// The constants of SHA-256 come from the first 64 prime numbers: 64 from their cube roots, and the first state from the
// square roots of eight of them.
struct Constants {
  std::array<std::uint32_t, 64> cubes;
  Words squares;
  Constants() {
    std::size_t count = 0;
    for (int number = 2; count < cubes.size(); ++number) {
      bool isPrime = true;
      for (int divisor = 2; divisor * divisor <= number; ++divisor) isPrime = isPrime && number % divisor != 0;
      if (!isPrime) continue;
      if (count < squares.size()) squares[count] = Fraction(std::sqrt(static_cast<double>(number)));
      cubes[count++] = Fraction(std::cbrt(static_cast<double>(number)));
    }
  }
};

void Mix(Words& state, const unsigned char* block, const std::array<std::uint32_t, 64>& constants) {
  std::array<std::uint32_t, 64> words{};
  for (std::size_t i = 0; i < 64; ++i) {
    if (i < 16) {
      for (std::size_t byte = 0; byte < 4; ++byte) words[i] = words[i] << 8 | block[4 * i + byte];
      continue;
    }
    const std::uint32_t early = words[i - 15];
    const std::uint32_t late = words[i - 2];
    words[i] = words[i - 16] + (std::rotr(early, 7) ^ std::rotr(early, 18) ^ early >> 3) + words[i - 7] +
               (std::rotr(late, 17) ^ std::rotr(late, 19) ^ late >> 10);
  }
  auto [a, b, c, d, e, f, g, h] = state;
  for (std::size_t i = 0; i < 64; ++i) {
    const std::uint32_t first =
        h + (std::rotr(e, 6) ^ std::rotr(e, 11) ^ std::rotr(e, 25)) + ((e & f) ^ (~e & g)) + constants[i] + words[i];
    const std::uint32_t second =
        (std::rotr(a, 2) ^ std::rotr(a, 13) ^ std::rotr(a, 22)) + ((a & b) ^ (a & c) ^ (b & c));
    h = std::exchange(g, std::exchange(f, std::exchange(e, d + first)));
    d = std::exchange(c, std::exchange(b, std::exchange(a, first + second)));
  }
  const Words mixed{a, b, c, d, e, f, g, h};
  for (std::size_t i = 0; i < state.size(); ++i) state[i] += mixed[i];
}

}  // namespace

// The browser has this function, too, but answers only later, and not at all on pages without encryption.
std::string Sha256(std::string_view text) {
  static const Constants constants;
  std::string padded(text);
  padded += '\x80';
  while (padded.size() % 64 != 56) padded += '\0';
  for (int shift = 56; shift >= 0; shift -= 8) padded += static_cast<char>(std::uint64_t{text.size()} * 8 >> shift);
  Words state = constants.squares;
  for (std::size_t at = 0; at < padded.size(); at += 64) {
    Mix(state, reinterpret_cast<const unsigned char*>(padded.data()) + at, constants.cubes);
  }
  std::string digest;
  for (const std::uint32_t word : state) {
    for (int shift = 24; shift >= 0; shift -= 8) digest += static_cast<char>(word >> shift);
  }
  return digest;
}

}  // namespace veloria
