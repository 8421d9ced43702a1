# One test program for each folder of tests, and one test for each journey.
enable_testing()
file(GLOB folders CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/tests tests/*)
list(REMOVE_ITEM folders rig journeys)
file(GLOB_RECURSE rig CONFIGURE_DEPENDS tests/rig/*.cpp)
foreach(folder ${folders})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${folder}/*.cpp)
  add_executable(test-${folder} ${sources} ${rig})
  target_include_directories(test-${folder} PRIVATE tests)
  target_link_libraries(test-${folder} ${everything} GTest::gmock GTest::gtest_main)
  add_test(NAME ${folder} COMMAND test-${folder})
endforeach()
target_sources(test-client PRIVATE ${client})

# The compiler can't check popupOf<Class>, because the class may belong to a feature above.
add_test(NAME popup-names WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMAND sh -c "
  grep -rhoP 'popupOf<\\K\\w+' src | sort -u | while read -r name; do
    grep -rqw \"<$name\" assets/templates/popups assets/templates/notices ||
      echo \"no popup has the class $name\"
  done")
set_tests_properties(popup-names PROPERTIES FAIL_REGULAR_EXPRESSION "no popup has")

# Optimised, because it goes through 136 million hands.
set_source_files_properties(${CMAKE_SOURCE_DIR}/tests/hands/hand_strength_test.cpp
                            PROPERTIES COMPILE_OPTIONS -O2)

# Journeys save their pictures in shots/ of the build folder.
file(GLOB journeys CONFIGURE_DEPENDS tests/journeys/*.txt)
foreach(journey ${journeys})
  get_filename_component(name ${journey} NAME_WE)
  set(options "")
  if(name STREQUAL "sockets")
    set(options --sockets)
  endif()
  add_test(NAME journey-${name} COMMAND dustvale --headless ${options} --journey ${journey} --shots shots/${name})
endforeach()

# Random evenings, each with its own seed. They begin in turn with one of the scripts in starts/.
file(GLOB starts CONFIGURE_DEPENDS tests/journeys/starts/*.txt)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${starts})
list(LENGTH starts count)
foreach(seed RANGE 1 20)
  math(EXPR turn "${seed} % ${count}")
  list(GET starts ${turn} start)
  file(READ ${start} script)
  file(CONFIGURE OUTPUT random/${seed}.txt CONTENT "${script}random 60 ${seed}\nrecover\n" @ONLY)
  add_test(NAME journey-random-${seed}
           COMMAND dustvale --headless --journey random/${seed}.txt --shots shots/random-${seed})
endforeach()

# Journeys that must fail with the message in their first line.
file(GLOB journeys CONFIGURE_DEPENDS tests/journeys/wrong/*.txt)
foreach(journey ${journeys})
  get_filename_component(name ${journey} NAME_WE)
  file(STRINGS ${journey} message LIMIT_COUNT 1)
  string(SUBSTRING "${message}" 2 -1 message)
  add_test(NAME journey-wrong-${name} COMMAND sh -c
    "if ./dustvale --headless --journey '${journey}' --shots shots/wrong-${name} 2>wrong-${name}.log; then exit 1; fi
     cat wrong-${name}.log; grep -qF '${message}' wrong-${name}.log")
endforeach()
