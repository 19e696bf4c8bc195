# Debian 12 and 13 call their newest clang by its number, later releases theirs by none.
find_program(CMAKE_C_COMPILER NAMES clang-19 clang)
find_program(CMAKE_CXX_COMPILER NAMES clang++-19 clang++)
