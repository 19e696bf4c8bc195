#pragma once

namespace veloria {

// Handles each type that a variant may hold with a function of its own: std::visit(Overloaded{[](Walk) {...}, [](Jump)
// {...}}, step).
template <typename... Functions>
struct Overloaded : Functions... {
  using Functions::operator()...;
};
template <typename... Functions>
Overloaded(Functions...) -> Overloaded<Functions...>;

}  // namespace veloria
