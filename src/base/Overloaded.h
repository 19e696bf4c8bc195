#pragma once

namespace veloria {

// Combines several lambdas into one function object for std::visit, one lambda for each type that a variant may hold:
// std::visit(Overloaded{[](Walk) {...}, [](Jump) {...}}, step).
template <typename... Functions>
struct Overloaded : Functions... {
  using Functions::operator()...;
};
template <typename... Functions>
Overloaded(Functions...) -> Overloaded<Functions...>;

}  // namespace veloria
