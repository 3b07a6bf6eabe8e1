# Artwork, sounds, texts and shaders are made once for all build types of a checkout, by a build of its own with
# optimised tools: see tools/CMakeLists.txt.

set(RESOURCES ${PROJECT_SOURCE_DIR}/build/resources)
set(JAVA_CLASSES ${PROJECT_BINARY_DIR}/java)
set(RESOURCE_PATHS GAME_RESOURCES="${RESOURCES}" GAME_JAVA_CLASSES="${JAVA_CLASSES}")

set(tools_build ${PROJECT_SOURCE_DIR}/build/tools)
file(MAKE_DIRECTORY ${tools_build})
add_custom_target(resources ALL
    COMMAND flock ${tools_build}/lock sh -c
        "[ -f build.ninja ] || '${CMAKE_COMMAND}' -G Ninja '${PROJECT_SOURCE_DIR}/tools' >/dev/null && ninja --quiet"
    WORKING_DIRECTORY ${tools_build}
    COMMENT "Artwork, sounds and texts"
    VERBATIM)
