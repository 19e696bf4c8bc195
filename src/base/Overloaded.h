#pragma once

namespace veloria {

// One function for each kind that a variant may hold: std::visit(Overloaded{[](Walk) {...}, [](Jump) {...}}, step).
template <typename... Functions>
struct Overloaded : Functions... {
  using Functions::operator()...;
};
template <typename... Functions>
Overloaded(Functions...) -> Overloaded<Functions...>;

}  // namespace veloria
