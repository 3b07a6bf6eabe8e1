# The desktop program's small Java activity. Without a JDK the game runs on its fallbacks.

find_program(JAVAC javac HINTS $ENV{JAVA_HOME}/bin)
file(GLOB_RECURSE java_sources CONFIGURE_DEPENDS platform/desktop/java/*.java)
if(JAVAC AND java_sources)
    add_custom_command(OUTPUT ${JAVA_CLASSES}/compiled
        COMMAND ${CMAKE_COMMAND} -E rm -rf ${JAVA_CLASSES}
        COMMAND ${JAVAC} -encoding UTF-8 -Xlint:all -Werror -d ${JAVA_CLASSES} ${java_sources}
        COMMAND ${CMAKE_COMMAND} -E touch ${JAVA_CLASSES}/compiled
        DEPENDS ${java_sources}
        COMMENT "Java classes"
        VERBATIM)
    add_custom_target(java_classes ALL DEPENDS ${JAVA_CLASSES}/compiled)
    add_dependencies(resources java_classes)
endif()
