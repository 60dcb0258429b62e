# Files that the build makes from demo/. They go to "streaming" beside the programs.

# Packs demo/tables into the design database, before each of the given programs is built.
function(add_design_database)
  set(folders ${GAME_FOLDERS})
  list(FILTER folders INCLUDE REGEX "^src\\.(engine\\.base|data\\.kelvo\\.document)")
  add_program(tablepack src.tools.tablepack.main src.tools.tablepack ${folders})

  file(GLOB tables CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} demo/tables/*.tsv)
  set(database ${CMAKE_BINARY_DIR}/streaming/CLIENT.klv)
  add_custom_command(OUTPUT ${database} COMMAND tablepack ${database} ${tables} DEPENDS tablepack ${tables}
                     WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Packing the design tables" VERBATIM)
  add_custom_target(design_database DEPENDS ${database})
  foreach(program IN LISTS ARGN)
    add_dependencies(${program} design_database)
  endforeach()
endfunction()
