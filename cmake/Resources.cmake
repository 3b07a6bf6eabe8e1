# Artwork, sounds, texts and shaders are made once for all build types of a checkout, by a build of its own with
# optimised tools: see tools/CMakeLists.txt.

set(RESOURCES ${PROJECT_SOURCE_DIR}/build/resources)
set(JAVA_CLASSES ${PROJECT_BINARY_DIR}/java)
set(RESOURCE_PATHS GAME_RESOURCES="${RESOURCES}" GAME_JAVA_CLASSES="${JAVA_CLASSES}")

add_custom_target(resources ALL COMMAND ${PROJECT_SOURCE_DIR}/tools/run COMMENT "Artwork, sounds and texts")
