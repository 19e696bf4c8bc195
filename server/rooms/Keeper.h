#pragma once

#include <array>
#include <chrono>
#include <concepts>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "base/Clock.h"
#include "base/Error.h"
#include "models/json/Model.h"
#include "net/codec/Codec.h"

namespace veloria::server {

class Keeper;

// The number of the format in which rooms are kept. Raise it whenever what they list keeps its type, but means
// something else: the values of an enum, or two numbers that have changed places. A `Keeper` can't notice that.
constexpr int keptFormat = 1;

// A type that says itself what of it is kept.
template <typename T>
concept Keepable = requires(T& value, Keeper& keeper) { value.Keep(keeper); };

// Writes values into a text that outlives the services, or reads them back from it. So what lasts is listed only once,
// for both directions: `keeper(hands, stock)`. Which types are listed is written, too. So a text of services that have
// listed something else is refused, and never misread.
class Keeper {
 public:
  // Writes.
  Keeper() = default;
  // Reads. Throws Error when the text doesn't hold what it is asked for.
  explicit Keeper(std::string_view kept) : isReading_(true), rest_(kept) {}

  bool IsReading() const { return isReading_; }
  std::string Take() { return std::move(text_); }

  template <typename... Values>
  void operator()(Values&... values) {
    constexpr std::uint32_t list = HashOf(__PRETTY_FUNCTION__);
    std::uint32_t kept = list;
    Bytes(&kept, sizeof kept);
    if (kept != list) throw Error("other services have kept this");
    (Value(values), ...);
  }

 private:
  template <typename T>
  static constexpr bool isOptional = false;
  template <typename T>
  static constexpr bool isOptional<std::optional<T>> = true;
  template <typename T>
  static constexpr bool isPair = false;
  template <typename T, typename U>
  static constexpr bool isPair<std::pair<T, U>> = true;
  template <typename T>
  static constexpr bool isDuration = false;
  template <typename Number, typename Unit>
  static constexpr bool isDuration<std::chrono::duration<Number, Unit>> = true;
  template <typename T>
  static constexpr bool isArray = false;
  template <typename T, std::size_t size>
  static constexpr bool isArray<std::array<T, size>> = true;

  // The name of a function template's instance tells its types.
  static constexpr std::uint32_t HashOf(std::string_view name) {
    std::uint32_t hash = 2166136261;
    for (const char c : name) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619;
    return hash;
  }

  void Bytes(void* value, std::size_t size) {
    if (!isReading_) {
      text_.append(static_cast<const char*>(value), size);
      return;
    }
    if (size > rest_.size()) throw Error("what was kept is cut off");
    std::memcpy(value, rest_.data(), size);
    rest_.remove_prefix(size);
  }

  template <typename T>
  void Value(T& value) {
    if constexpr (Keepable<T>) {
      value.Keep(*this);
    } else if constexpr (std::same_as<T, Clock::time_point>) {
      // The clock may begin anew, and the time for which the services were dead costs nobody anything.
      Clock::duration fromNow = value - now_;
      Value(fromNow);
      value = now_ + fromNow;
    } else if constexpr (models::Model<T>) {
      std::string text = isReading_ ? "" : models::ToString(value);
      Value(text);
      if (isReading_) value = models::FromJson<T>(text).value_or(T());
    } else if constexpr (net::PacketType<T>) {
      net::Bytes bytes = isReading_ ? net::Bytes() : net::Encode(value);
      Value(bytes);
      if (isReading_) value = net::Decode<T>(bytes).value_or(T());
    } else if constexpr (isOptional<T>) {
      bool hasValue = value.has_value();
      Value(hasValue);
      if (isReading_) value = hasValue ? T(typename T::value_type{}) : T();
      if (hasValue) Value(*value);
    } else if constexpr (isPair<T>) {
      Value(const_cast<std::remove_const_t<typename T::first_type>&>(value.first));
      Value(value.second);
    } else if constexpr (std::has_unique_object_representations_v<T> || std::floating_point<T> || isDuration<T>) {
      Bytes(&value, sizeof value);
    } else if constexpr (isArray<T>) {
      for (auto& entry : value) Value(entry);
    } else if constexpr (requires { value.insert(value.end(), *value.begin()); }) {
      List(value);
    } else {
      Keep(*this, value);  // a list that stands beside the type
    }
  }

  template <typename T>
  void List(T& list) {
    bool isNull = false;
    if constexpr (requires { list.IsNull(); }) isNull = list.IsNull();
    auto size = isNull ? none : static_cast<std::uint32_t>(list.size());
    Bytes(&size, sizeof size);
    if constexpr (requires { list.data(); } && sizeof(typename T::value_type) == 1) {
      if (isReading_) {
        list = {};
        if (size != none && size > rest_.size()) throw Error("what was kept is cut off");
        list.resize(size == none ? 0 : size);
      }
      Bytes(list.data(), list.size());
    } else if (!isReading_) {
      for (const auto& entry : list) Value(const_cast<typename T::value_type&>(entry));
    } else {
      list = {};
      for (std::uint32_t i = 0; size != none && i < size; ++i) {
        typename T::value_type entry{};
        Value(entry);
        list.insert(list.end(), std::move(entry));
      }
    }
    if constexpr (requires { list.IsNull(); }) {
      if (isReading_ && size == none) list = nullptr;
    }
  }

  static constexpr std::uint32_t none = 0xFFFFFFFF;

  bool isReading_ = false;
  std::string text_;
  std::string_view rest_;
  const Clock::time_point now_ = Clock::now();
};

}  // namespace veloria::server
