# The project's own CMake functions:
#   veloria_library(NAME LINK ...)   the folder's sources as one static library, with the folder's tests and benchmarks;
#                                    FUZZED names the sources that its fuzz tests compile again, to see which code they
#                                    reach, and TEST_LINK further libraries for the folder's tests. With FOLDERS, the
#                                    library has only these subfolders; the library that the folder adds last, without
#                                    FOLDERS, has all others. Tests belong to the library of the innermost folder. With
#                                    TEST_PROCESSES, they run in so many processes at once
#   veloria_program(NAME LINK ...)   the folder's sources as a program
#
# Tests of src/models lie in tests/models, its benchmarks in bench/models. `ninja test-models` builds and
# `build/test-models` runs the tests of this folder alone. Tests that open the main scene (tests/MainScene.h) link the
# whole game.
#
# A library with the option COMPONENTS holds classes that only scene files name. The linker would drop them because no
# code mentions them, so programs and tests link the whole of such a library.
#
# The preset `release` compiles up to twelve files of a target as one, so names in their `namespace {` have to differ.
# With `-B FOLDER -DCMAKE_UNITY_BUILD_BATCH_SIZE=0` all files of a target are compiled as one, which shows every name
# that collides.
#
# Libraries must not depend on each other in a circle: CMake then stops with an error. The build also refuses an include
# that leads to a library which isn't linked.

if(EMSCRIPTEN)
  # The game as a browser's page: no threads, no tests of single folders.
  set(threads "")
  set(VELORIA_OTHER_PLACE desktop)
else()
  find_package(Threads REQUIRED)
  find_package(GTest REQUIRED)
  find_package(benchmark REQUIRED)
  set(threads -pthread)
  set(VELORIA_OTHER_PLACE web)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  # With paths relative to the source folder, all checkouts of this project share one compiler cache.
  set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
      ${CMAKE_SOURCE_DIR}/cmake/relative ${CCACHE})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
  set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
endif()

add_library(veloria-options INTERFACE)
target_include_directories(veloria-options INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
if(TARGET Threads::Threads)
  target_link_libraries(veloria-options INTERFACE Threads::Threads)
endif()
if(EMSCRIPTEN)
  # Whatever a std::function holds then needs up to three functions of its own, not nine. The game has thousands of
  # them, so its program becomes an eighth smaller.
  target_compile_definitions(veloria-options INTERFACE _LIBCPP_ABI_OPTIMIZED_FUNCTION)
endif()
# Warnings are errors with the compilers that this project is built with. A later one may warn of something new, and
# `./play` has to build there, too.
set(strict "")
if((CMAKE_CXX_COMPILER_ID STREQUAL "Clang" AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 20) OR
   (CMAKE_CXX_COMPILER_ID STREQUAL "GNU" AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 15))
  set(strict -Werror)
endif()
# Some packages require -pthread, and precompiled headers need the same options as the files that include them. Warnings
# about deprecated names are off because of std::stable_sort in Debian 12, and because FFmpeg in Debian 12 still needs
# its old names.
target_compile_options(veloria-options INTERFACE ${threads} -Wall -Wextra ${strict} -Wno-unused-parameter
                       -Wno-missing-field-initializers -Wno-deprecated-declarations
                       $<$<CXX_COMPILER_ID:Clang>:-Xclang -fno-pch-timestamp>)
if(SANITIZE)
  add_compile_options(-fsanitize=${SANITIZE} -fno-omit-frame-pointer -fno-sanitize-recover=all)
  add_link_options(-fsanitize=${SANITIZE})
endif()

# Precompiles the headers that nearly every file includes: standard headers, and for tests also those of the test
# library.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/precompiled/anchor.cpp CONTENT "")
function(veloria_precompile name)
  add_library(${name} STATIC ${CMAKE_BINARY_DIR}/precompiled/anchor.cpp)
  set(headers <algorithm> <array> <chrono> <cmath> <cstdint> <filesystem> <functional> <map> <memory> <optional> <span>
              <sstream> <string> <string_view> <unordered_map> <utility> <variant> <vector> ${ARGN})
  target_precompile_headers(${name} PRIVATE ${headers})
  # In different checkouts, the precompiled headers differ only in their paths. This checksum tells the compiler cache
  # that their content is the same.
  file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.pch.sum
       "${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION} ${headers}")
endfunction()
veloria_precompile(veloria-precompiled)
target_link_libraries(veloria-precompiled PUBLIC veloria-options)
if(TARGET GTest::gmock)
  veloria_precompile(veloria-precompiled-tests <gmock/gmock.h>)
  target_link_libraries(veloria-precompiled-tests PUBLIC veloria-options GTest::gmock)
endif()

function(veloria_sources out folder)
  file(GLOB_RECURSE sources ${NOTICE_FILES} RELATIVE ${folder} ${folder}/*.cpp)
  # Leaves out subfolders that have a CMakeLists.txt, because each of them is a target of its own.
  file(GLOB_RECURSE inner ${NOTICE_FILES} RELATIVE ${folder} ${folder}/*/CMakeLists.txt)
  foreach(list IN LISTS inner)
    cmake_path(GET list PARENT_PATH below)
    list(FILTER sources EXCLUDE REGEX "^${below}/")
  endforeach()
  # A browser has something else for Name.desktop.cpp: its own version of the same functions is in Name.web.cpp.
  list(FILTER sources EXCLUDE REGEX "\\.${VELORIA_OTHER_PLACE}\\.cpp$")
  list(TRANSFORM sources PREPEND ${folder}/)
  foreach(source IN LISTS sources)
    # The rules of different games use the same names. So a file with a `using namespace` for such rules is compiled
    # alone, not joined with other files.
    file(STRINGS ${source} opens_rules REGEX "^using namespace (veloria::)?(rules|records)" LIMIT_COUNT 1)
    if(opens_rules)
      set_source_files_properties(${source} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
    endif()
  endforeach()
  set(${out} ${sources} PARENT_SCOPE)
endfunction()

# Finds the tests or benchmarks of one place: those below it that belong to no other library.
function(veloria_checks out kind place)
  veloria_sources(sources ${CMAKE_SOURCE_DIR}/${kind}/${place})
  get_property(tested GLOBAL PROPERTY VELORIA_TESTED)
  foreach(entry IN LISTS tested)
    string(REGEX REPLACE "^[^|]*\\|([^|]*)\\|.*" "\\1" inner "${entry}")
    if(inner MATCHES "^${place}/")
      # The path of this checkout is no pattern: it may contain signs such as "+".
      veloria_sources(taken ${CMAKE_SOURCE_DIR}/${kind}/${inner})
      list(REMOVE_ITEM sources ${taken})
    endif()
  endforeach()
  set(${out} ${sources} PARENT_SCOPE)
endfunction()

function(veloria_library name)
  cmake_parse_arguments(arg "COMPONENTS" "TEST_PROCESSES" "FOLDERS;LINK;LINK_PRIVATE;TEST_LINK;FUZZED" ${ARGN})
  if(NOT arg_TEST_PROCESSES)
    set(arg_TEST_PROCESSES 1)
  endif()
  cmake_path(RELATIVE_PATH CMAKE_CURRENT_SOURCE_DIR BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE place)
  string(REGEX REPLACE "^src/" "" place ${place})
  if(arg_FOLDERS)
    set(sources "")
    foreach(folder IN LISTS arg_FOLDERS)
      veloria_sources(inner ${CMAKE_CURRENT_SOURCE_DIR}/${folder})
      list(APPEND sources ${inner})
    endforeach()
    set_property(DIRECTORY APPEND PROPERTY VELORIA_TAKEN ${sources})
    list(TRANSFORM arg_FOLDERS PREPEND ${place}/ OUTPUT_VARIABLE places)
    list(LENGTH places count)
    if(count EQUAL 1)
      set_property(GLOBAL APPEND PROPERTY VELORIA_TESTED "${name}|${places}|${arg_TEST_PROCESSES}")
    endif()
  else()
    veloria_sources(sources ${CMAKE_CURRENT_SOURCE_DIR})
    get_property(taken DIRECTORY PROPERTY VELORIA_TAKEN)
    list(REMOVE_ITEM sources ${taken})
    set(places ${place})
    set_property(GLOBAL APPEND PROPERTY VELORIA_TESTED "${name}|${place}|${arg_TEST_PROCESSES}")
  endif()
  add_library(${name} STATIC ${sources})
  set_property(GLOBAL APPEND PROPERTY VELORIA_LIBRARIES ${name})
  set_property(TARGET ${name} PROPERTY VELORIA_PLACES ${places})
  set_property(TARGET ${name} PROPERTY VELORIA_TEST_LINK ${arg_TEST_LINK})
  list(TRANSFORM sources REPLACE "/[^/]*$" "" OUTPUT_VARIABLE folders)
  list(REMOVE_DUPLICATES folders)
  add_custom_command(TARGET ${name} PRE_LINK VERBATIM
                     COMMAND ${CMAKE_SOURCE_DIR}/cmake/layers $<TARGET_PROPERTY:${name},VELORIA_KNOWN>
                             $<TARGET_PROPERTY:${name},VELORIA_ALL> ${folders})
  target_link_libraries(${name} PUBLIC veloria-options ${arg_LINK} PRIVATE ${arg_LINK_PRIVATE})
  target_precompile_headers(${name} REUSE_FROM veloria-precompiled)
  list(TRANSFORM arg_FUZZED PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/)
  # Compiles the files that FUZZED names alone, so that the fuzz tests can replace them one by one by their own
  # versions.
  set_source_files_properties(${arg_FUZZED} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
  set_property(TARGET ${name} PROPERTY VELORIA_FUZZED ${arg_FUZZED})
  if(arg_COMPONENTS)
    set_property(GLOBAL APPEND PROPERTY VELORIA_COMPONENTS ${name})
  endif()
endfunction()

function(veloria_program name)
  cmake_parse_arguments(arg "COMPONENTS" "" "LINK" ${ARGN})
  veloria_sources(sources ${CMAKE_CURRENT_SOURCE_DIR})
  if(SANITIZE)
    list(APPEND sources ${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp)
  endif()
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE veloria-options ${arg_LINK})
  target_precompile_headers(${name} REUSE_FROM veloria-precompiled)
  if(arg_COMPONENTS)
    set_property(GLOBAL APPEND PROPERTY VELORIA_WHOLE ${name})
  endif()
endfunction()

# Finds all libraries of this project that a library needs, directly or through others.
function(veloria_below out library)
  set(below "")
  set(todo ${library})
  while(todo)
    list(POP_FRONT todo next)
    get_target_property(links ${next} INTERFACE_LINK_LIBRARIES)
    foreach(link IN LISTS links)
      string(REGEX REPLACE "^\\$<LINK_ONLY:(.*)>$" "\\1" link "${link}")
      if(link MATCHES "^veloria-" AND NOT link STREQUAL "veloria-options" AND NOT link IN_LIST below)
        list(APPEND below ${link})
        list(APPEND todo ${link})
      endif()
    endforeach()
  endwhile()
  set(${out} ${below} PARENT_SCOPE)
endfunction()

# Finds out for each library which places its sources may include, since they belong to the library or to one below it.
function(veloria_layers)
  get_property(libraries GLOBAL PROPERTY VELORIA_LIBRARIES)
  set(all "")
  foreach(library IN LISTS libraries)
    get_target_property(places ${library} VELORIA_PLACES)
    list(APPEND all ${places})
  endforeach()
  list(JOIN all "|" all)
  foreach(library IN LISTS libraries)
    veloria_below(below ${library})
    if(library IN_LIST below)
      message(FATAL_ERROR "${library} links itself in a circle, by way of some of these: ${below}")
    endif()
    set(known "")
    foreach(linked IN LISTS library below)
      get_target_property(places ${linked} VELORIA_PLACES)
      list(APPEND known ${places})
    endforeach()
    list(JOIN known "|" known)
    set_target_properties(${library} PROPERTIES VELORIA_KNOWN "${known}" VELORIA_ALL "${all}")
  endforeach()
endfunction()

# Adds the tests and benchmarks, and links all scene components to the programs that need them. This is called once,
# after all folders were added.
function(veloria_finish)
  veloria_layers()
  if(NOT EMSCRIPTEN)
    veloria_tests()
  endif()
  get_property(components GLOBAL PROPERTY VELORIA_COMPONENTS)
  get_property(whole GLOBAL PROPERTY VELORIA_WHOLE)
  foreach(program IN LISTS whole)
    veloria_link_whole(${program} ${components})
  endforeach()
endfunction()

function(veloria_tests)
  get_property(tested GLOBAL PROPERTY VELORIA_TESTED)
  get_property(components GLOBAL PROPERTY VELORIA_COMPONENTS)
  list(JOIN components "|" component_names)
  set(benchmarks "")
  set(benchmarked "")
  foreach(entry IN LISTS tested)
    string(REPLACE "|" ";" entry "${entry}")
    list(GET entry 0 library)
    list(GET entry 1 place)
    list(GET entry 2 processes)
    veloria_below(below ${library})
    veloria_checks(sources tests ${place})
    list(FILTER sources EXCLUDE REGEX "\\.fuzz\\.cpp$")
    if(sources)
      string(REPLACE "/" "-" test test-${place})
      if(SANITIZE)
        list(APPEND sources ${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp)
      endif()
      add_executable(${test} ${sources})
      get_property(further TARGET ${library} PROPERTY VELORIA_TEST_LINK)
      target_link_libraries(${test} PRIVATE ${library} ${further} GTest::gmock GTest::gtest_main)
      target_precompile_headers(${test} REUSE_FROM veloria-precompiled-tests)
      foreach(process RANGE 1 ${processes})
        set(name ${place})
        if(processes GREATER 1)
          string(APPEND name -${process})
        endif()
        math(EXPR share "${process} - 1")
        add_test(NAME ${name} COMMAND ${test} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        # Each build folder has its own folder for temporary files, because tests of several checkouts may run at once.
        set(scratch ${CMAKE_BINARY_DIR}/scratch/${name})
        file(MAKE_DIRECTORY ${scratch})
        set_tests_properties(${name} PROPERTIES ENVIRONMENT
                             "TEST_TMPDIR=${scratch};GTEST_TOTAL_SHARDS=${processes};GTEST_SHARD_INDEX=${share}")
      endforeach()
      set(needed ${library} ${below})
      foreach(source IN LISTS sources)
        file(STRINGS ${source} opens_game REGEX "tests/MainScene.h")
        if(opens_game)
          set(needed ${components})
          break()
        endif()
      endforeach()
      list(FILTER needed INCLUDE REGEX "^(${component_names})$")
      if(needed)
        veloria_link_whole(${test} ${needed})
      endif()
    endif()
    veloria_fuzzers(${library} ${place})
    veloria_checks(sources bench ${place})
    if(sources)
      list(APPEND benchmarks ${sources})
      list(APPEND benchmarked ${library})
    endif()
  endforeach()
  if(benchmarks)
    add_executable(bench ${benchmarks})
    target_link_libraries(bench PRIVATE ${benchmarked} benchmark::benchmark_main)
    target_precompile_headers(bench REUSE_FROM veloria-precompiled)
    set_property(GLOBAL APPEND PROPERTY VELORIA_WHOLE bench)
  endif()
endfunction()

# Links a program with the whole of the given libraries, including scene components that no code mentions.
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

# Makes the program fuzz-<name> from each file tests/<place>/<name>.fuzz.cpp. The tests run it for five seconds.
function(veloria_fuzzers library place)
  if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang" OR SANITIZE)
    return()
  endif()
  file(GLOB fuzzers ${NOTICE_FILES} ${CMAKE_SOURCE_DIR}/tests/${place}/*.fuzz.cpp)
  get_property(fuzzed TARGET ${library} PROPERTY VELORIA_FUZZED)
  foreach(source IN LISTS fuzzers)
    cmake_path(GET source STEM name)
    add_executable(fuzz-${name} ${source} ${fuzzed})
    target_link_libraries(fuzz-${name} PRIVATE ${library})
    target_compile_options(fuzz-${name} PRIVATE -g1 -fsanitize=fuzzer,address,undefined)
    target_link_options(fuzz-${name} PRIVATE -fsanitize=fuzzer,address,undefined)
    add_test(NAME fuzz-${name} COMMAND fuzz-${name} -max_total_time=5 -verbosity=0 -print_final_stats=0
             -artifact_prefix=${CMAKE_BINARY_DIR}/)
  endforeach()
endfunction()
