set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Werror -pthread -ffp-contract=off
                    -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)
# g++ 13 and later suspect each reference that a function takes out of a temporary pointer, though its target lives on.
if(CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 13)
  add_compile_options(-Wno-dangling-reference)
endif()
# The compiler's own garbage collection would walk through the precompiled header again and again.
add_compile_options(--param=ggc-min-heapsize=400000)
add_link_options(-pthread)

set(SYMBOLS -g1 CACHE STRING "what the tests tell a debugger; -g adds the variables")
if(FLAVOUR STREQUAL "checked")
  add_compile_options(-O0 ${SYMBOLS} -fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all
                      -D_GLIBCXX_ASSERTIONS)
  add_link_options(-fsanitize=address,undefined)
  # Each check has a record among the globals. Guarding and relocating millions of them would cost every test's process
  # most of a second.
  add_compile_options(--param=asan-globals=0 -fno-pie)
  add_link_options(-no-pie)
elseif(FLAVOUR STREQUAL "threads")
  add_compile_options(-O0 ${SYMBOLS} -fsanitize=thread -Wno-tsan)
  add_link_options(-fsanitize=thread)
elseif(FLAVOUR STREQUAL "release")
  # g++ 12 reports overlapping copies inside std::string's own code when it optimises.
  add_compile_options(-O2 -DNDEBUG -Wno-restrict)
else()
  message(FATAL_ERROR "FLAVOUR is \"release\", \"checked\" or \"threads\", not \"${FLAVOUR}\"")
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Paths are made relative, so several checkouts share one cache. It goes by the files that a source has included: their
# preprocessed text does not show a macro that has changed in the precompiled header.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
      CCACHE_INODECACHE=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
  add_compile_options(-fpch-preprocess)
endif()
