# The compiler for browsers and its libraries, which tools/web-tools gets.
execute_process(COMMAND ${CMAKE_CURRENT_LIST_DIR}/../tools/web-tools OUTPUT_VARIABLE WEB_TOOLS
                OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
set(CMAKE_CROSSCOMPILING_EMULATOR ${WEB_TOOLS}/bin/node)
include(${WEB_TOOLS}/usr/share/emscripten/cmake/Modules/Platform/Emscripten.cmake)

# C code, too: an exception of C++ passes through its functions. Without USE_SDL=0, headers of SDL 1 come first.
set(CMAKE_C_FLAGS_INIT "-fwasm-exceptions -sUSE_SDL=0")
set(CMAKE_CXX_FLAGS_INIT "-fwasm-exceptions -sUSE_SDL=0 -fexperimental-library")
