# What tools/setup has put into the user's cache: the target onnxruntime, and the folder FONTS.
if(NOT "$ENV{XDG_CACHE_HOME}" STREQUAL "")
  set(cache $ENV{XDG_CACHE_HOME})
else()
  set(cache $ENV{HOME}/.cache)
endif()
set(ONNXRUNTIME_ROOT ${cache}/molarix/onnxruntime-0.4.9 CACHE PATH "Where ONNX Runtime is")
set(FONTS ${cache}/molarix/fonts CACHE PATH "Where the app's fonts are")
foreach(fetched ${ONNXRUNTIME_ROOT} ${FONTS}/nunito-0.4.2 ${FONTS}/montserrat-0.4.2 ${FONTS}/m-plus-rounded-1c-0.4.4)
  if(NOT EXISTS ${fetched})
    message(FATAL_ERROR "${fetched} is missing: run tools/setup")
  endif()
endforeach()

add_library(onnxruntime SHARED IMPORTED GLOBAL)
set_target_properties(onnxruntime PROPERTIES
  IMPORTED_LOCATION ${ONNXRUNTIME_ROOT}/lib/libonnxruntime.so.1
  IMPORTED_SONAME libonnxruntime.so.1
  INTERFACE_INCLUDE_DIRECTORIES ${ONNXRUNTIME_ROOT}/include)
