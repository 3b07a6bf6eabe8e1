# Language, warnings, the build types Release, Dev and Check, and what makes compiling fast.

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Release)
endif()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR})

set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1 -DNDEBUG")
set(CMAKE_CXX_FLAGS_DEV "-O1 -g1")
# Null pointers stop the program anyway, and looking for them takes a quarter of the compiler's time.
set(CMAKE_CXX_FLAGS_CHECK "-O1 -g1 -fno-omit-frame-pointer -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-sanitize=null,alignment")

add_compile_options(-pthread)
add_compile_options(-Wall -Wextra -Wnon-virtual-dtor -Wfloat-conversion
    $<$<NOT:$<CONFIG:Release>>:-Werror>  # another compiler's false alarm must not keep anybody from playing
    -Wno-missing-field-initializers  # option structs name only the fields that differ
    $<$<CXX_COMPILER_ID:GNU>:-Wshadow=local>
    $<$<CXX_COMPILER_ID:GNU>:-Wno-restrict>  # false alarms on std::string in GCC 12
    $<$<AND:$<CXX_COMPILER_ID:GNU>,$<CONFIG:Check>>:-Wno-maybe-uninitialized>)  # likewise with sanitizers

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# The cache's settings travel with the command, so that every checkout shares its results without set-up.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_ABSSTDERR=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
    file(RELATIVE_PATH root ${PROJECT_BINARY_DIR} ${PROJECT_SOURCE_DIR})
    add_compile_options(-ffile-prefix-map=${root}= $<$<CXX_COMPILER_ID:GNU>:-fpch-preprocess>)
endif()
