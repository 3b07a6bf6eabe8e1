# add_layer(NAME FOLDERS folder... [FILES stem...] [EXCEPT path...])
#
# A static library of all sources in the folders, and of single files given without their ending. Its users find its
# headers through links in a folder of its own: a layer that is not linked cannot be included. "Classes/" is left out of
# include paths.

function(add_layer name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "FOLDERS;FILES;EXCEPT")
    set(include ${PROJECT_BINARY_DIR}/include/${name})

    set(sources)
    foreach(folder IN LISTS arg_FOLDERS)
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
        list(APPEND sources ${found})
        link_headers(${include} ${folder})
    endforeach()
    foreach(stem IN LISTS arg_FILES)
        file(GLOB found CONFIGURE_DEPENDS ${stem}*.cpp ${stem}*.h)
        list(APPEND sources ${found})
        foreach(header IN LISTS found)
            cmake_path(RELATIVE_PATH header BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
            link_headers(${include} ${header})
        endforeach()
    endforeach()
    foreach(path IN LISTS arg_EXCEPT)
        list(FILTER sources EXCLUDE REGEX "^${PROJECT_SOURCE_DIR}/${path}")
    endforeach()

    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${include})
    get_property(layers GLOBAL PROPERTY LAYERS)
    if(layers)
        list(GET layers -1 below)
        target_link_libraries(${name} PUBLIC ${below})
    endif()
    set_property(GLOBAL APPEND PROPERTY LAYERS ${name})
    precompile(${name})
endfunction()

# With sanitizers, optimising costs the tests more than it saves them, but for these layers, which work out much.
set(BUSY_LAYERS engine lib core battle_rules battle_unit)

function(precompile target)
    # Precompiled headers serve only those with the same options.
    set(owner engine)
    if(CMAKE_BUILD_TYPE STREQUAL "Check" AND NOT target IN_LIST BUSY_LAYERS)
        target_compile_options(${target} PRIVATE -O0)
        set(owner bridge)
    endif()
    if(target STREQUAL owner)
        target_precompile_headers(${target} PRIVATE <algorithm> <array> <cmath> <cstdint> <functional> <map> <memory>
            <optional> <string> <string_view> <unordered_map> <utility> <vector>)
    else()
        target_precompile_headers(${target} REUSE_FROM ${owner})
    endif()
endfunction()

function(link_headers include path)
    string(REGEX REPLACE "^Classes/" "" link ${path})
    cmake_path(GET link PARENT_PATH parent)
    file(MAKE_DIRECTORY ${include}/${parent})
    file(CREATE_LINK ${PROJECT_SOURCE_DIR}/${path} ${include}/${link} SYMBOLIC)
endfunction()
