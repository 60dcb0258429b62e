/*
 * Makes an OpenGL 3.3 core context current through EGL with neither a window nor an EGL surface,
 * so drawing has to go into framebuffer objects. Open stores the display only once EGL has
 * started, and the context after that. The destructor undoes just what was stored, so Open may
 * throw at any step.
 */
#include "engine/render/gl/OffScreenSurface.h"

#define EGL_NO_X11
#include <epoxy/egl.h>

#include <stdexcept>

namespace engine {
namespace {

class OffScreenSurface : public GlSurface {
 public:
  ~OffScreenSurface() override {
    if (!display_) return;
    // Released first, because EGL puts off destroying a context for as long as it is current.
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (context_) eglDestroyContext(display_, context_);
    // The display stays: ending it unloads the driver, which leaves its own memory behind each time.
  }

  void Open() {
    if (!epoxy_has_egl() || !epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless"))
      throw std::runtime_error("there is no EGL driver that works without a display");
    const EGLDisplay display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
    if (!eglInitialize(display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_API))
      throw std::runtime_error("EGL does not start");
    display_ = display;

    const EGLint attributes[] = {
        EGL_CONTEXT_MAJOR_VERSION,           3,       EGL_CONTEXT_MINOR_VERSION, 3, EGL_CONTEXT_OPENGL_PROFILE_MASK,
        EGL_CONTEXT_OPENGL_CORE_PROFILE_BIT, EGL_NONE};
    // No config is chosen, as there is no surface whose format the context would have to match.
    context_ = eglCreateContext(display_, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, attributes);
    if (!context_ || !eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, context_))
      throw std::runtime_error("the driver has no OpenGL 3.3");
  }

 private:
  EGLDisplay display_ = EGL_NO_DISPLAY;
  EGLContext context_ = EGL_NO_CONTEXT;
};

}  // namespace

std::unique_ptr<GlSurface> OpenOffScreenSurface() {
  auto surface = std::make_unique<OffScreenSurface>();
  surface->Open();
  return surface;
}

}  // namespace engine
