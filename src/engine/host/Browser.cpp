#include "engine/host/Browser.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

namespace engine::Browser {

bool Open(const std::string& url) {
  if (!url.starts_with("http://") && !url.starts_with("https://")) {
    Log::Error("\"{0}\" is no web page", url);
    return false;
  }
  const bool hasDesktop = SDL_WasInit(SDL_INIT_VIDEO) != 0;
  if (hasDesktop && SDL_OpenURL(url.c_str()) == 0) return true;
  Log::Warning("{0} was not opened: {1}", url, hasDesktop ? SDL_GetError() : "there is no desktop");
  return false;
}

}  // namespace engine::Browser

DESCRIBE_NAMESPACE(engine::Browser) { type.Methods<&engine::Browser::Open>(); }
