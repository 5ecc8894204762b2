# Compiler settings that hold for every target, and helpers that are used when the machine has them.

find_program(CCACHE_PROGRAM ccache)
if(CCACHE_PROGRAM)
  set(CMAKE_C_COMPILER_LAUNCHER ${CCACHE_PROGRAM})
  # Without this leave ccache would pass over every source that uses the precompiled headers. It must mind the times of
  # the files that a source includes: else one that changes while it is compiled leaves an outdated object for all.
  # Paths count from the checkout, so that several checkouts share their objects.
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros
                                  CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 ${CCACHE_PROGRAM})
endif()

find_program(MOLD_PROGRAM mold)
if(MOLD_PROGRAM)
  add_link_options(-fuse-ld=mold)
endif()

# A field that a designated initializer leaves out has its usual value: no reason for a warning.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers)
if(DADEVE_UNITS AND CMAKE_CXX_COMPILER_ID STREQUAL "GNU") # it takes a source within a unit for a header
  add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Wno-subobject-linkage>)
endif()
if(DADEVE_STRICT) # not for users: a newer compiler knows new warnings
  add_compile_options(-Werror)
endif()
# Qt's headers are system headers; asserts and messages still need short, machine-independent paths.
add_compile_options(-ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
add_compile_definitions(QT_NO_CAST_FROM_ASCII QT_NO_CAST_TO_ASCII QT_NO_KEYWORDS)

set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")

if(DADEVE_SANITIZE)
  # Reports need line numbers only; full debug information makes compiling a third slower. Without -O1 the tests take
  # more than twice as long; with it and sanitizers the compiler takes Qt's own members for uninitialized.
  set(CMAKE_CXX_FLAGS_DEBUG "-g1 -O1")
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer
                      -Wno-maybe-uninitialized)
  add_link_options(-fsanitize=address,undefined)
endif()

# Nearly every source includes these, so they are precompiled: parsing them anew each time is half of a build.
set(COMMON_HEADERS <QByteArray> <QHash> <QString> <QStringList> <algorithm> <functional> <map> <memory>
                   <optional> <span> <variant> <vector>)
