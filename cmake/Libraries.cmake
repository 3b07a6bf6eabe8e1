# Installed libraries. tools/install knows their packages.

find_package(PkgConfig REQUIRED)
function(find_libraries)
    while(ARGN)
        list(POP_FRONT ARGN name module)
        pkg_check_modules(${name} REQUIRED QUIET IMPORTED_TARGET GLOBAL ${module})
    endwhile()
endfunction()
find_libraries(SDL2 sdl2  GLES glesv2  FREETYPE freetype2  PNG libpng  JPEG libjpeg  OPENAL openal
    SNDFILE sndfile  CURL libcurl  WEBSOCKETS libwebsockets  TINYXML2 tinyxml2  JSONCPP jsoncpp  MINIZIP minizip
    ZLIB zlib  CRYPTO libcrypto)

# Only the headers: the virtual machine is opened at run time, where there is one.
find_path(JNI_HEADERS jni.h HINTS $ENV{JAVA_HOME}/include /usr/lib/jvm/default-java/include REQUIRED)
add_library(JavaHeaders INTERFACE)
target_include_directories(JavaHeaders SYSTEM INTERFACE ${JNI_HEADERS} ${JNI_HEADERS}/linux)
