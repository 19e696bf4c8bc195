# The newest compiler is called clang-19 in Debian 12 and 13, and just clang in later releases.
find_program(CMAKE_C_COMPILER NAMES clang-19 clang)
find_program(CMAKE_CXX_COMPILER NAMES clang++-19 clang++)
