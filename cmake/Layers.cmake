# add_layer(NAME FOLDERS folder... [FILES stem...] [EXCEPT path...])
#
# A static library of all sources in the folders, and of single files given without their ending. Its users find its
# headers through links in a folder of its own: a layer that is not linked cannot be included. "Classes/" is left out of
# include paths.

set(EMPTY_SOURCE ${PROJECT_BINARY_DIR}/empty.cpp)
file(TOUCH_NOCREATE ${EMPTY_SOURCE})
if(NOT EXISTS ${EMPTY_SOURCE})
    file(WRITE ${EMPTY_SOURCE} "")
endif()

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

    add_library(${name} STATIC ${sources} ${EMPTY_SOURCE})
    target_include_directories(${name} PUBLIC ${include})
    use_precompiled_headers(${name})
endfunction()

function(link_headers include path)
    string(REGEX REPLACE "^Classes/" "" link ${path})
    cmake_path(GET link PARENT_PATH parent)
    file(MAKE_DIRECTORY ${include}/${parent})
    file(CREATE_LINK ${PROJECT_SOURCE_DIR}/${path} ${include}/${link} SYMBOLIC)
endfunction()

# One precompiled header of the standard library serves every target.
function(use_precompiled_headers target)
    if(TARGET standard_headers)
        target_precompile_headers(${target} REUSE_FROM standard_headers)
    endif()
endfunction()

add_library(standard_headers OBJECT ${EMPTY_SOURCE})
target_precompile_headers(standard_headers PRIVATE
    <algorithm> <array> <cmath> <cstdint> <functional> <map> <memory> <optional> <string> <string_view>
    <unordered_map> <utility> <vector>)
