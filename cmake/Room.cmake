include(GoogleTest)

# A room is one folder and one library: room(engine/core USES fmt::fmt)
#
# The library is named after the folder (engine_core) and takes its sources from it. Beside
# them, *Test.cpp make the room's test program and *Benchmark.cpp its benchmarks, which may
# use more: TEST_USES. Other rooms are named by their folder too.
function(room folder)
  cmake_parse_arguments(ARG "" "" "USES;TEST_USES" ${ARGN})
  string(REPLACE "/" "_" name ${folder})
  single_rooms(ARG_USES ${ARG_USES})
  single_rooms(ARG_TEST_USES ${ARG_TEST_USES})
  file(GLOB sources CONFIGURE_DEPENDS *.cpp)
  set(tests ${sources})
  set(benchmarks ${sources})
  list(FILTER tests INCLUDE REGEX "Test\\.cpp$")
  list(FILTER benchmarks INCLUDE REGEX "Benchmark\\.cpp$")
  list(FILTER sources EXCLUDE REGEX "(Test|Benchmark|Main)\\.cpp$")

  set(kind PUBLIC)
  if(sources)
    add_library(${name} STATIC ${sources})
  else()
    set(kind INTERFACE)
    add_library(${name} INTERFACE)
  endif()
  target_include_directories(${name} ${kind} ${PROJECT_SOURCE_DIR})
  room_names(uses ${ARG_USES})
  target_link_libraries(${name} ${kind} ${uses})
  list(JOIN ARG_USES "," uses_text)
  list(JOIN ARG_TEST_USES "," test_uses_text)
  set_property(GLOBAL APPEND PROPERTY ROOMS "${folder}=${uses_text}=${test_uses_text}")

  room_names(test_uses ${ARG_TEST_USES})
  # With all checks, optimising takes twice as long as the rest of compiling. It pays off where
  # tests spend their time: in the engine, the SDK and the simulation.
  if(CHECKED AND sources AND folder MATCHES "^(app|games)/")
    target_compile_options(${name} PRIVATE -O0)
  endif()
  if(tests)
    add_executable(${name}_tests ${tests})
    if(CHECKED)
      target_compile_options(${name}_tests PRIVATE -O0)
    endif()
    target_link_libraries(${name}_tests PRIVATE ${name} ${test_uses} GTest::gmock GTest::gtest_main)
    gtest_discover_tests(${name}_tests TEST_PREFIX "${folder}/" DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 120
                         PROPERTIES TIMEOUT 900)
  endif()
  if(benchmarks AND NOT CHECKED)
    add_executable(${name}_benchmarks ${benchmarks})
    target_link_libraries(${name}_benchmarks PRIVATE ${name} ${test_uses} benchmark::benchmark_main)
  endif()
endfunction()

# Puts the rooms of a group in place of its name.
function(single_rooms result)
  set(rooms)
  foreach(use IN LISTS ARGN)
    if(DEFINED ${use}_ROOMS)
      list(APPEND rooms ${${use}_ROOMS})
    else()
      list(APPEND rooms ${use})
    endif()
  endforeach()
  set(${result} ${rooms} PARENT_SCOPE)
endfunction()

# Turns folders of rooms into the names of their libraries; other libraries stay as they are.
function(room_names result)
  set(names ${ARGN})
  list(TRANSFORM names REPLACE "/" "_" REGEX "^(engine|sdk|app|games|sim)/")
  set(${result} ${names} PARENT_SCOPE)
endfunction()

# A test that refuses an include which the room does not name.
function(check_rooms)
  get_property(rooms GLOBAL PROPERTY ROOMS)
  string(REPLACE ";" "\n" lines "${rooms}")
  file(WRITE ${CMAKE_BINARY_DIR}/rooms.txt "${lines}\n")
  add_test(NAME rooms COMMAND ${CMAKE_COMMAND} -DROOMS=${CMAKE_BINARY_DIR}/rooms.txt
                              -DSOURCE=${PROJECT_SOURCE_DIR} -P ${PROJECT_SOURCE_DIR}/cmake/CheckRooms.cmake)
endfunction()
