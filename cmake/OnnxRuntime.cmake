# The target onnxruntime: ONNX Runtime as tools/setup has put it into the user's cache.
if(DEFINED ENV{XDG_CACHE_HOME})
  set(cache $ENV{XDG_CACHE_HOME})
else()
  set(cache $ENV{HOME}/.cache)
endif()
set(ONNXRUNTIME_ROOT ${cache}/molarix/onnxruntime-0.4.9 CACHE PATH "Where ONNX Runtime is")
if(NOT EXISTS ${ONNXRUNTIME_ROOT})
  message(FATAL_ERROR "ONNX Runtime is missing: run tools/setup")
endif()

add_library(onnxruntime SHARED IMPORTED GLOBAL)
set_target_properties(onnxruntime PROPERTIES
  IMPORTED_LOCATION ${ONNXRUNTIME_ROOT}/lib/libonnxruntime.so.1
  IMPORTED_SONAME libonnxruntime.so.1
  INTERFACE_INCLUDE_DIRECTORIES ${ONNXRUNTIME_ROOT}/include)
