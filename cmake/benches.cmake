# Every bench/*_bench.cpp is a program of its own. The target `benches` builds all of them.
add_custom_target(benches)
file(GLOB sources CONFIGURE_DEPENDS bench/*_bench.cpp)
foreach(source ${sources})
  get_filename_component(name ${source} NAME_WE)
  string(REPLACE "_" "-" name ${name})
  add_executable(${name} EXCLUDE_FROM_ALL ${source})
  target_link_libraries(${name} ${everything} benchmark::benchmark)
  add_dependencies(${name} assets)  # without pictures drawing costs nothing
  add_dependencies(benches ${name})
endforeach()
target_sources(startup-bench PRIVATE ${client})
