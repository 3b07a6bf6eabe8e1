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
    if(name STREQUAL engine)
        target_precompile_headers(engine PRIVATE <algorithm> <array> <cmath> <cstdint> <functional> <map> <memory>
            <optional> <string> <string_view> <unordered_map> <utility> <vector>)
    else()
        target_precompile_headers(${name} REUSE_FROM engine)
    endif()
endfunction()

function(link_headers include path)
    string(REGEX REPLACE "^Classes/" "" link ${path})
    cmake_path(GET link PARENT_PATH parent)
    file(MAKE_DIRECTORY ${include}/${parent})
    file(CREATE_LINK ${PROJECT_SOURCE_DIR}/${path} ${include}/${link} SYMBOLIC)
endfunction()
