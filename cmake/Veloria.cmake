# The house's own words for CMake:
#   veloria_library(NAME LINK ...)   the folder's sources as one static library, with the folder's tests and benchmarks;
#                                    FUZZED names those that its fuzz tests compile anew, to see which code they reach
#   veloria_program(NAME LINK ...)   the folder's sources as a program
# Tests of src/models lie in tests/models, its benchmarks in bench/models; `ninja test-models` builds
# and `build/test-models` runs the tests of this folder alone. Programs and tests of folders that hold scene
# components link all of them (COMPONENTS), since scene files name components that no code mentions.

find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

find_program(CCACHE ccache)
if(CCACHE)
  # Paths relative to the tree let every checkout share one cache.
  set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
  set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
endif()

add_library(veloria-options INTERFACE)
target_include_directories(veloria-options INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
target_link_libraries(veloria-options INTERFACE Threads::Threads)
target_compile_options(veloria-options INTERFACE -Wall -Wextra -Werror -Wno-unused-parameter
                       -Wno-missing-field-initializers $<$<CXX_COMPILER_ID:Clang>:-Xclang -fno-pch-timestamp>)
if(SANITIZE)
  add_compile_options(-fsanitize=${SANITIZE} -fno-omit-frame-pointer -fno-sanitize-recover=all)
  add_link_options(-fsanitize=${SANITIZE})
endif()

# The standard headers that nearly every file reads, compiled once.
file(WRITE ${CMAKE_BINARY_DIR}/precompiled/anchor.cpp "")
add_library(veloria-precompiled STATIC ${CMAKE_BINARY_DIR}/precompiled/anchor.cpp)
target_link_libraries(veloria-precompiled PUBLIC veloria-options)
target_precompile_headers(veloria-precompiled PRIVATE <algorithm> <array> <cmath> <cstdint> <functional> <map> <memory>
                          <optional> <span> <string> <string_view> <unordered_map> <utility> <variant> <vector>)

# The precompiled file differs from checkout to checkout by its paths alone; this names its content for the cache.
file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/veloria-precompiled.dir/cmake_pch.hxx.pch.sum
     "${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION} standard headers 1")

function(veloria_sources out folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  # A folder below with a CMakeLists.txt is a target of its own.
  file(GLOB_RECURSE inner CONFIGURE_DEPENDS ${folder}/*/CMakeLists.txt)
  foreach(list IN LISTS inner)
    cmake_path(GET list PARENT_PATH below)
    list(FILTER sources EXCLUDE REGEX "^${below}/")
  endforeach()
  set(${out} ${sources} PARENT_SCOPE)
endfunction()

function(veloria_library name)
  cmake_parse_arguments(arg "COMPONENTS" "" "LINK;LINK_PRIVATE;FUZZED" ${ARGN})
  veloria_sources(sources ${CMAKE_CURRENT_SOURCE_DIR})
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC veloria-options ${arg_LINK} PRIVATE ${arg_LINK_PRIVATE})
  target_precompile_headers(${name} REUSE_FROM veloria-precompiled)
  list(TRANSFORM arg_FUZZED PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/)
  set_property(TARGET ${name} PROPERTY VELORIA_FUZZED ${arg_FUZZED})
  if(arg_COMPONENTS)
    set_property(GLOBAL APPEND PROPERTY VELORIA_COMPONENTS ${name})
  endif()
  cmake_path(RELATIVE_PATH CMAKE_CURRENT_SOURCE_DIR BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE place)
  string(REGEX REPLACE "^src/" "" place ${place})
  set_property(GLOBAL APPEND PROPERTY VELORIA_TESTED "${name}|${place}|${arg_COMPONENTS}")
endfunction()

function(veloria_program name)
  cmake_parse_arguments(arg "COMPONENTS" "" "LINK" ${ARGN})
  veloria_sources(sources ${CMAKE_CURRENT_SOURCE_DIR})
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE veloria-options ${arg_LINK})
  target_precompile_headers(${name} REUSE_FROM veloria-precompiled)
  if(arg_COMPONENTS)
    set_property(GLOBAL APPEND PROPERTY VELORIA_WHOLE ${name})
  endif()
endfunction()

# Called once, when all folders are known: tests, benchmarks, and programs that need every component.
function(veloria_finish)
  get_property(tested GLOBAL PROPERTY VELORIA_TESTED)
  get_property(components GLOBAL PROPERTY VELORIA_COMPONENTS)
  get_property(whole GLOBAL PROPERTY VELORIA_WHOLE)
  set(benchmarks "")
  set(benchmarked "")
  foreach(entry IN LISTS tested)
    string(REPLACE "|" ";" entry "${entry}")
    list(GET entry 0 library)
    list(GET entry 1 place)
    list(GET entry 2 has_components)
    veloria_sources(sources ${CMAKE_SOURCE_DIR}/tests/${place})
    list(FILTER sources EXCLUDE REGEX "\\.fuzz\\.cpp$")
    if(sources)
      string(REPLACE "/" "-" test test-${place})
      add_executable(${test} ${sources})
      target_link_libraries(${test} PRIVATE ${library} GTest::gmock GTest::gtest_main)
      target_precompile_headers(${test} REUSE_FROM veloria-precompiled)
      add_test(NAME ${place} COMMAND ${test} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
      if(library STREQUAL "veloria-engine")
        veloria_link_whole(${test} ${library})
      elseif(has_components)
        list(APPEND whole ${test})
      endif()
    endif()
    veloria_fuzzers(${library} ${place})
    veloria_sources(sources ${CMAKE_SOURCE_DIR}/bench/${place})
    if(sources)
      list(APPEND benchmarks ${sources})
      list(APPEND benchmarked ${library})
    endif()
  endforeach()
  if(benchmarks)
    add_executable(bench ${benchmarks})
    target_link_libraries(bench PRIVATE ${benchmarked} benchmark::benchmark_main)
    target_precompile_headers(bench REUSE_FROM veloria-precompiled)
    list(APPEND whole bench)
  endif()
  foreach(program IN LISTS whole)
    veloria_link_whole(${program} ${components})
  endforeach()
endfunction()

# Links libraries with all their components, also those that no code mentions.
function(veloria_link_whole program)
  target_link_options(${program} PRIVATE -Wl,--whole-archive)
  foreach(library IN LISTS ARGN)
    target_link_options(${program} PRIVATE $<TARGET_FILE:${library}>)
  endforeach()
  target_link_options(${program} PRIVATE -Wl,--no-whole-archive)
  target_link_libraries(${program} PRIVATE ${ARGN})
  foreach(library IN LISTS ARGN)
    set_property(TARGET ${program} APPEND PROPERTY LINK_DEPENDS $<TARGET_FILE:${library}>)
  endforeach()
endfunction()

# tests/<place>/<name>.fuzz.cpp becomes the program fuzz-<name>, run a short while by the tests.
function(veloria_fuzzers library place)
  if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang" OR SANITIZE)
    return()
  endif()
  file(GLOB fuzzers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${place}/*.fuzz.cpp)
  get_property(fuzzed TARGET ${library} PROPERTY VELORIA_FUZZED)
  foreach(source IN LISTS fuzzers)
    cmake_path(GET source STEM name)
    add_executable(fuzz-${name} ${source} ${fuzzed})
    target_link_libraries(fuzz-${name} PRIVATE ${library})
    target_compile_options(fuzz-${name} PRIVATE -fsanitize=fuzzer,address,undefined)
    target_link_options(fuzz-${name} PRIVATE -fsanitize=fuzzer,address,undefined)
    add_test(NAME fuzz-${name} COMMAND fuzz-${name} -max_total_time=5 -verbosity=0 -print_final_stats=0
             -artifact_prefix=${CMAKE_BINARY_DIR}/)
  endforeach()
endfunction()
