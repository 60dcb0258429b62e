#include "engine/video/mp4/Codecs.h"

#include <dlfcn.h>

#include "engine/base/text/Format.h"

namespace engine::detail {

const Codecs& Codecs::Get() {
  static const Codecs codecs = [] {
    Codecs loaded;
    loaded.av_log_set_level(AV_LOG_QUIET);  // failures reach our own log
    return loaded;
  }();
  return codecs;
}

// A library's handle also finds the functions of those it needs.
void* Codecs::Find(const char* name) {
  static void* const libraries[] = {dlopen("libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR), RTLD_LAZY),
                                    dlopen("libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR), RTLD_LAZY)};
  for (void* library : libraries) {
    if (void* function = library ? dlsym(library, name) : nullptr) return function;
  }
  throw std::runtime_error(Format("films need libavformat and libswscale, and {0} was not found", name));
}

}  // namespace engine::detail
