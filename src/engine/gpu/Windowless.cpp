/*
 * Keeps one OpenGL ES context for the whole process that draws without a window. MakeCurrent opens
 * the display, creates the context on first need and binds it to the calling thread; MakeWay
 * unbinds it again. Display and context sit in statics that outlast each call, so a later
 * MakeCurrent binds the same context.
 */
#include "engine/gpu/Windowless.h"

#include <stdexcept>

#include <EGL/egl.h>
#include <EGL/eglext.h>

namespace Engine::Windowless {

namespace {

// None without a driver.
EGLDisplay Display() {
    // Runs once, so a failed start is remembered as well and isn't tried again.
    static const auto display = [] {
        auto* const found =
            eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        return found && eglInitialize(found, nullptr, nullptr) ? found : EGL_NO_DISPLAY;
    }();
    return display;
}

EGLContext context = EGL_NO_CONTEXT;

} // namespace

void MakeCurrent() {
    if (context && eglGetCurrentContext() == context) return;
    if (!Display()) throw std::runtime_error(NoDriver("EGL finds none"));
    const EGLint wishes[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    // Has to precede the creation: EGL makes a context for whichever API is bound.
    eglBindAPI(EGL_OPENGL_ES_API);
    if (!context) context = eglCreateContext(Display(), EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, wishes);
    // Without a surface there is no default framebuffer to draw to.
    if (!context || !eglMakeCurrent(Display(), EGL_NO_SURFACE, EGL_NO_SURFACE, context))
        throw std::runtime_error(NoDriver("EGL gives no context"));
}

void MakeWay() {
    // Asking for the display also keeps the driver loaded when the other context goes: unloading it leaks.
    if (Display()) eglMakeCurrent(Display(), EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
}

std::string NoDriver(const std::string& reason) {
    return "No driver for OpenGL ES 3.0 (" + reason +
           "). The packages libegl-mesa0 and libgl1-mesa-dri have one that needs no graphics card.";
}

} // namespace Engine::Windowless
