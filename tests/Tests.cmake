# The tests, the gallery and the benches.
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

file(GLOB_RECURSE PAGES CONFIGURE_DEPENDS tests/gallery/*.cpp)
list(REMOVE_ITEM PAGES ${CMAKE_SOURCE_DIR}/tests/gallery/main.cpp)
add_library(gallery_pages OBJECT ${PAGES})
target_include_directories(gallery_pages PUBLIC tests)
target_link_libraries(gallery_pages PUBLIC system)

# The server that the tests talk to. It also runs by hand.
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib libssl)
file(GLOB_RECURSE SERVER CONFIGURE_DEPENDS tests/server/*.cpp)
list(REMOVE_ITEM SERVER ${CMAKE_SOURCE_DIR}/tests/server/main.cpp)
add_library(test_server OBJECT ${SERVER})
target_include_directories(test_server PUBLIC tests)
target_compile_options(test_server PRIVATE -O0)
target_link_libraries(test_server PUBLIC system PRIVATE PkgConfig::HTTPLIB)
add_program(system_server tests/server/main.cpp)
target_link_libraries(system_server PRIVATE test_server)

file(GLOB_RECURSE TESTS CONFIGURE_DEPENDS tests/*.cpp)
list(FILTER TESTS EXCLUDE REGEX "/tests/(gallery|server|game/autoplay)/")
if(SOREL_SANITIZE STREQUAL thread)
    # Only suites whose name ends in "Threads" run under the thread sanitizer. A file may gain one at any edit.
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${TESTS})
    foreach(file ${TESTS})
        file(STRINGS ${file} suites REGEX "^TEST.*Threads,")
        if(file MATCHES "Test.cpp$" AND NOT suites)
            list(REMOVE_ITEM TESTS ${file})
        endif()
    endforeach()
endif()
set(GAME_TESTS ${TESTS})
list(FILTER GAME_TESTS INCLUDE REGEX "/tests/game/")
list(FILTER TESTS EXCLUDE REGEX "/tests/game/")
add_game_library(game_tests game/TestFramework.h ${GAME_TESTS})
target_include_directories(game_tests PUBLIC tests tools)
target_compile_options(game_tests PRIVATE -O0)
set_source_files_properties(tests/game/state/OlderGamesTest.cpp PROPERTIES
                            COMPILE_DEFINITIONS SOREL_SAVES="${CMAKE_SOURCE_DIR}/tests/game/state/saves")
target_link_libraries(game_tests PUBLIC GTest::gtest)

file(GLOB GROUND CONFIGURE_DEPENDS tests/*.cpp)
list(REMOVE_ITEM TESTS ${GROUND})
add_library(test_ground OBJECT ${GROUND})
target_include_directories(test_ground PUBLIC tests)
target_link_libraries(test_ground PUBLIC system GTest::gtest)

# Tests compile in a third of the time unoptimised, and what they test is optimised all the same.
add_program(system_tests ${TESTS})
target_compile_options(system_tests PRIVATE -O0)
set_source_files_properties(tests/storage/WorldTest.cpp PROPERTIES COMPILE_DEFINITIONS SOREL_DATA="${CMAKE_SOURCE_DIR}/data")
target_link_libraries(system_tests PRIVATE test_ground test_server game game_tests gallery_pages packing)
add_dependencies(system_tests layers)

# Only the game's tests, for whoever works on the game.
add_program(system_game_tests)
target_link_libraries(system_game_tests PRIVATE test_ground test_server game game_tests packing)

# The automatic player. It thinks little, so it is compiled quickly.
file(GLOB PLAYER CONFIGURE_DEPENDS tests/game/autoplay/*.cpp)
add_game_library(player game/Framework.h ${PLAYER})
target_include_directories(player PUBLIC tests)
target_compile_options(player PRIVATE -O0)
add_program(system_play)
target_link_libraries(system_play PRIVATE game player)

enable_testing()
include(GoogleTest)
gtest_discover_tests(system_tests TEST_FILTER "-*Threads.*" DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
                     PROPERTIES TIMEOUT 600)
gtest_discover_tests(system_tests TEST_FILTER "*Threads.*" TEST_LIST system_tests_THREADS DISCOVERY_MODE PRE_TEST
                     DISCOVERY_TIMEOUT 60 PROPERTIES TIMEOUT 600 LABELS threads)

# A played game leaves its moments, and the trials begin from them.
set(MOMENTS ${CMAKE_BINARY_DIR}/moments)
function(add_played_game name)
    add_test(NAME Play.ForgetMoments COMMAND ${CMAKE_COMMAND} -E rm -rf ${MOMENTS})
    set_tests_properties(Play.ForgetMoments PROPERTIES FIXTURES_SETUP no_moments COST 1000)
    add_test(NAME Play.${name} COMMAND system_play --moments ${MOMENTS} ${ARGN})
    set_tests_properties(Play.${name} PROPERTIES FIXTURES_REQUIRED no_moments FIXTURES_SETUP moments TIMEOUT 1800 COST 1000)
endfunction()
function(add_trial name)
    add_test(NAME Play.${name} COMMAND system_play --from ${MOMENTS} --evidence play-failed-${name} ${ARGN})
    set_tests_properties(Play.${name} PROPERTIES FIXTURES_REQUIRED moments TIMEOUT 1800 COST 500)
endfunction()

if(SOREL_SANITIZE MATCHES address)
    add_played_game(FirstMonths --months 3)
    add_trial(Damaged --damage 30)
elseif(NOT SOREL_UNOPTIMISED_GAME AND CMAKE_BUILD_TYPE STREQUAL Release)
    add_played_game(WholeGame --must-win)
    add_trial(Careless --random --months 10)
    add_trial(Impatient --impatient 12)
    add_trial(Reloaded --reload 1)
    add_trial(Killed --kill 15)
    add_trial(Damaged --damage 400)
endif()

add_program(system_gallery tests/gallery/main.cpp)
target_link_libraries(system_gallery PRIVATE gallery_pages)

if(SOREL_UNOPTIMISED_GAME)
    set_target_properties(system_tests system_gallery system_server system_play gallery_pages player
                          PROPERTIES EXCLUDE_FROM_ALL ON)
else()
    file(GLOB GAME_BENCHES CONFIGURE_DEPENDS bench/game/*.cpp)
    add_game_library(game_benches game/Framework.h ${GAME_BENCHES} tests/game/RunningGame.cpp tests/game/PlayedIsland.cpp
                     tests/game/BusyIsland.cpp tests/game/battle/Arena.cpp)
    target_include_directories(game_benches PUBLIC tests bench)

    file(GLOB BENCHES CONFIGURE_DEPENDS bench/*.cpp)
    add_program(system_bench ${BENCHES} tests/Allocations.cpp)
    target_include_directories(system_bench PRIVATE tests)
    target_link_libraries(system_bench PRIVATE game game_benches packing benchmark::benchmark)
endif()
