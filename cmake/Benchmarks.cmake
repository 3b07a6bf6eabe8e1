# bench/NAME.cpp becomes the program NAME_bench. The one that measures against SFML needs it installed (libsfml-dev).
# Where tests are built they are only compiled, so that they keep up with the code.

find_package(benchmark REQUIRED)
pkg_check_modules(SFML QUIET IMPORTED_TARGET sfml-graphics)
file(GLOB benchmarks CONFIGURE_DEPENDS bench/*.cpp)

# This one helps with the game's data, so that every build has it.
list(FILTER benchmarks EXCLUDE REGEX "/fights.cpp$")
add_executable(fights bench/fights.cpp)
target_link_libraries(fights PRIVATE app game_test_support process_settings)
add_dependencies(fights resources)

if(NOT SFML_FOUND)
    list(FILTER benchmarks EXCLUDE REGEX "/render.cpp$")
endif()

if(NOT CMAKE_BUILD_TYPE STREQUAL Release)
    add_library(benchmarks OBJECT ${benchmarks})
    target_link_libraries(benchmarks PRIVATE app game_test_support benchmark::benchmark)
    target_compile_options(benchmarks PRIVATE -O0)
    target_precompile_headers(benchmarks REUSE_FROM test_support)
    return()
endif()
foreach(source IN LISTS benchmarks)
    cmake_path(GET source STEM name)
    add_executable(${name}_bench ${source})
    target_link_libraries(${name}_bench PRIVATE app game_test_support process_settings benchmark::benchmark)
    add_dependencies(${name}_bench resources)
endforeach()
if(TARGET render_bench)
    target_link_libraries(render_bench PRIVATE PkgConfig::SFML)
endif()
