# Files that the build makes from demo/. They go to "streaming" beside the programs.
set(STREAMING ${CMAKE_BINARY_DIR}/streaming)

# Packs the tables of a folder into one document. The folder's name is the tool's word for them.
function(add_table_document document folder)
  cmake_path(GET folder FILENAME kind)
  file(GLOB tables CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${folder}/*.tsv)
  add_custom_command(OUTPUT ${STREAMING}/${document} COMMAND pack ${kind} ${STREAMING}/${document} ${tables}
                     DEPENDS pack ${tables} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Packing ${folder}" VERBATIM)
  target_sources(packed_content PRIVATE ${STREAMING}/${document})
endfunction()

# The tool says which files it has read, so a new one needs no new configuration. It repacks only what has changed.
function(add_bundles)
  set(depfile ${CMAKE_BINARY_DIR}/bundles.d)
  add_custom_command(OUTPUT ${STREAMING}/Packages/list.json
                     COMMAND pack bundles ${STREAMING}/Packages ${CMAKE_SOURCE_DIR}/demo ${depfile}
                     DEPENDS pack DEPFILE ${depfile} COMMENT "Packing the bundles" VERBATIM)
  target_sources(packed_content PRIVATE ${STREAMING}/Packages/list.json)
endfunction()

function(add_script_package name)
  set(depfile ${CMAKE_BINARY_DIR}/${name}.d)
  add_custom_command(OUTPUT ${STREAMING}/${name}.pack
                     COMMAND pack scripts ${STREAMING}/${name}.pack ${CMAKE_SOURCE_DIR}/demo Scripts/${name} ${depfile}
                     DEPENDS pack DEPFILE ${depfile} COMMENT "Packing the ${name} scripts" VERBATIM)
  target_sources(packed_content PRIVATE ${STREAMING}/${name}.pack)
endfunction()

function(add_plain_file path)
  cmake_path(GET path FILENAME name)
  add_custom_command(OUTPUT ${STREAMING}/${name} COMMAND ${CMAKE_COMMAND} -E copy ${path} ${STREAMING}/${name}
                     DEPENDS ${path} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Copying ${name}" VERBATIM)
  target_sources(packed_content PRIVATE ${STREAMING}/${name})
endfunction()

# The visual novel reads its scripts as they stand.
function(add_stories)
  file(GLOB stories CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/demo/Stories demo/Stories/*.csv)
  foreach(story IN LISTS stories)
    configure_file(demo/Stories/${story} ${STREAMING}/${story} COPYONLY)
  endforeach()
endfunction()

# Makes all of them before each of the given programs is built. Every build waits for the tool, so it links little.
function(add_packed_content)
  set(folders ${GAME_FOLDERS})
  list(FILTER folders INCLUDE REGEX
       "^src\\.(engine\\.base|engine\\.assets\\.sources|data\\.kelvo\\.document|content\\.assets\\.records)")
  add_program(pack src.tools.pack.main src.tools.pack src.content.update ${folders})

  add_custom_target(packed_content)
  add_table_document(CLIENT.klv demo/tables)
  add_table_document(Language.klv demo/texts)
  add_bundles()
  add_stories()
  add_script_package(Lua)
  add_script_package(Quorl)
  add_plain_file(demo/Scripts/insideBuffPath.brannik)
  foreach(program IN LISTS ARGN)
    add_dependencies(${program} packed_content)
  endforeach()
endfunction()
