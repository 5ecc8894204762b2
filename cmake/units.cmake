# Nearly all the time of a compilation goes into headers, so the sources of a folder are compiled several to a unit.
# CMake's own unity builds cut one list of all sources into batches: a new file would shift every later batch, which
# compiles them anew and brings strangers' file-local names together. Here a file touches only the units of its folder.

# The variable of that name holds sources; it gets their units instead, each of `most` sources at the most.
function(join_into_units variable most)
  if(NOT DADEVE_UNITS)
    return()
  endif()
  set(folders)
  foreach(source IN LISTS ${variable})
    file(RELATIVE_PATH name ${CMAKE_CURRENT_SOURCE_DIR} ${source})
    get_filename_component(folder ./${name} DIRECTORY)
    list(APPEND folders ${folder})
    list(APPEND sources_of_${folder} ${name})
  endforeach()
  list(REMOVE_DUPLICATES folders)

  set(units)
  foreach(folder IN LISTS folders)
    list(LENGTH sources_of_${folder} count)
    math(EXPR length "(${count} - 1) / ((${count} - 1) / ${most} + 1) + 1") # units of about the same size
    math(EXPR last "${count} - 1")
    foreach(first RANGE 0 ${last} ${length})
      list(SUBLIST sources_of_${folder} ${first} ${length} names)
      # Named from the include folder, so that two checkouts have the same units and share what ccache keeps.
      list(TRANSFORM names REPLACE ".+" "#include <\\0>\n")
      list(JOIN names "" text)
      cmake_path(SET unit NORMALIZE ${CMAKE_CURRENT_BINARY_DIR}/units/${folder}/from_${first}.cpp)
      file(CONFIGURE OUTPUT ${unit} CONTENT "${text}" @ONLY)
      list(APPEND units ${unit})
    endforeach()
  endforeach()
  set(${variable} ${units} PARENT_SCOPE)
endfunction()
