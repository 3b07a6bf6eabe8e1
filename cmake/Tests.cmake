# tests/NAME/ becomes the program NAME_tests and the test NAME; tests/run.mjs runs their cases. Four folders are special:
#   support/       what every test may use, on top of the engine alone
#   support/game/  the same for tests of the game
#   tools/         also gets the sources of tools/
#   screens/       the gallery, a program that draws screens to files

enable_testing()
find_package(GTest REQUIRED)

# Tests of a layer link no more than that layer, so that they build while those above it are being worked on.
set(engine_tests action audio base control engine java net render scene storage text)
set(base_tests constants core lib model network session toolkit)

add_library(process_settings OBJECT cmake/ProcessSettings.cpp)
target_compile_definitions(process_settings PRIVATE ${RESOURCE_PATHS} GAME_ROOT="${PROJECT_SOURCE_DIR}")

file(GLOB support CONFIGURE_DEPENDS tests/support/*.cpp tests/support/*.h)
add_library(test_support STATIC ${support})
target_include_directories(test_support PUBLIC tests)
target_link_libraries(test_support PUBLIC engine GTest::gmock PkgConfig::PNG)
target_precompile_headers(test_support PRIVATE
    <gtest/gtest.h> <algorithm> <array> <cmath> <cstdint> <filesystem> <functional> <map> <memory> <optional> <string>
    <string_view> <unordered_map> <utility> <vector>)
# Tests are compiled more often than they run.
target_compile_options(test_support PRIVATE -O0)

file(GLOB game_support CONFIGURE_DEPENDS tests/support/game/*.cpp)
add_library(game_test_support INTERFACE)
target_sources(game_test_support INTERFACE ${game_support})
target_link_libraries(game_test_support INTERFACE test_support session)

file(GLOB_RECURSE tools CONFIGURE_DEPENDS tools/*.cpp)
list(FILTER tools EXCLUDE REGEX /main.cpp$)
pkg_check_modules(CAIRO REQUIRED QUIET IMPORTED_TARGET cairo)
add_library(tools_code STATIC ${tools})
target_include_directories(tools_code PUBLIC tools)
target_link_libraries(tools_code PUBLIC PkgConfig::CAIRO PkgConfig::FREETYPE PkgConfig::PNG PkgConfig::JPEG
    PkgConfig::SNDFILE PkgConfig::JSONCPP)
precompile(tools_code)

file(GLOB folders CONFIGURE_DEPENDS LIST_DIRECTORIES true RELATIVE ${PROJECT_SOURCE_DIR}/tests tests/*)
# TIMEOUT is the seconds that a case may take at most, on a machine that is many times slower; by default 300. Those of
# the highest COST start first, so that no core idles at the end.
foreach(name IN LISTS folders)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${name}/*.cpp tests/${name}/*.h)
    if(name STREQUAL "support" OR NOT sources)
        continue()
    endif()

    set(program ${name}_tests)
    if(name STREQUAL "screens")
        set(program gallery)
    endif()
    add_executable(${program} ${sources})
    target_compile_options(${program} PRIVATE -O0)
    target_precompile_headers(${program} REUSE_FROM test_support)
    # Sanitizers let compiling take long. Merged sources share what their headers cost; their names must differ.
    if(CMAKE_BUILD_TYPE STREQUAL "Check" AND NOT name STREQUAL "screens")
        set_target_properties(${program} PROPERTIES UNITY_BUILD ON)
    endif()
    target_link_libraries(${program} PRIVATE process_settings)
    add_dependencies(${program} resources)

    if(name IN_LIST engine_tests)
        target_link_libraries(${program} PRIVATE test_support)
    elseif(name STREQUAL "tools")
        target_link_libraries(${program} PRIVATE test_support tools_code)
    elseif(name IN_LIST base_tests)
        target_link_libraries(${program} PRIVATE game_test_support)
    else()
        target_link_libraries(${program} PRIVATE game_test_support app)
    endif()

    if(NOT name STREQUAL "screens")
        target_link_libraries(${program} PRIVATE GTest::gtest_main)
        add_test(NAME ${name} COMMAND ${program})
    endif()
    if(name STREQUAL "road")
        set_tests_properties(road PROPERTIES TIMEOUT 1200 COST 2)
    elseif(name MATCHES "^(battle|connection|core|net)$")
        set_tests_properties(${name} PROPERTIES COST 3)
    endif()
endforeach()

if(TARGET gallery)
    add_test(NAME gallery COMMAND gallery --out ${PROJECT_BINARY_DIR}/pictures)
    set_tests_properties(gallery PROPERTIES TIMEOUT 1500 COST 4)
endif()
find_program(NODE node)
if(NODE AND EXISTS ${PROJECT_SOURCE_DIR}/server/package.json)
    add_test(NAME server COMMAND ${NODE} --test WORKING_DIRECTORY ${PROJECT_SOURCE_DIR}/server)
    set_tests_properties(server PROPERTIES TIMEOUT 1200 COST 3)
endif()
get_property(layers GLOBAL PROPERTY LAYERS)
add_test(NAME layers COMMAND ${PROJECT_SOURCE_DIR}/cmake/check-layers ${CMAKE_CXX_COMPILER} ${PROJECT_BINARY_DIR}/include ${layers})
