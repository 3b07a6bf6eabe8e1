# bench/NAME.cpp becomes the program NAME_bench, where Google Benchmark and SFML, the peer to measure against, are
# installed (libbenchmark-dev, libsfml-dev).

find_package(benchmark QUIET)
pkg_check_modules(SFML QUIET IMPORTED_TARGET sfml-graphics)
if(benchmark_FOUND AND SFML_FOUND)
    file(GLOB benchmarks CONFIGURE_DEPENDS bench/*.cpp)
    foreach(source IN LISTS benchmarks)
        cmake_path(GET source STEM name)
        add_executable(${name}_bench ${source})
        target_link_libraries(${name}_bench PRIVATE app game_test_support process_settings benchmark::benchmark PkgConfig::SFML)
        add_dependencies(${name}_bench resources)
    endforeach()
endif()
