# Compiles several sources at a time. This takes a quarter of the time, because shared includes are
# only read once. units(OUT FILE...) returns files that include the sources, a few for each folder.
# The unit of a source only depends on its own name, so a new source doesn't change the other units.
# Names in unnamed namespaces are therefore shared within a folder. -DUNITS=OFF compiles each source
# alone, which also finds missing includes.
option(UNITS "compile several sources at a time" ON)

function(units out)
  if(NOT UNITS)
    set(${out} ${ARGN} PARENT_SCOPE)
    return()
  endif()
  foreach(file ${ARGN})
    file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${file})
    file(RELATIVE_PATH from ${CMAKE_BINARY_DIR}/units ${file})
    get_filename_component(folder ${path} DIRECTORY)
    string(REPLACE "/" "-" unit ${folder})
    string(MD5 hash ${path})
    string(SUBSTRING ${hash} 0 1 digit)
    math(EXPR group "0x${digit} / 4")
    string(APPEND content_${unit}_${group} "#include \"${from}\"\n")
    list(APPEND all ${unit}_${group})
  endforeach()
  list(REMOVE_DUPLICATES all)
  foreach(unit ${all})
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/units/${unit}.cpp CONTENT "${content_${unit}}" @ONLY)
    list(APPEND made ${CMAKE_BINARY_DIR}/units/${unit}.cpp)
  endforeach()
  set(${out} ${made} PARENT_SCOPE)
endfunction()
