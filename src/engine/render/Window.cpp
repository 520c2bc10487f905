/*
 * Opens an OpenGL ES 3 context, in an SDL window or through EGL without a display, and brings the
 * drawn picture to the window or into a PNG. The state is shared by the whole file, so there is
 * one picture at a time, and Open closes the former one first. StartDrawing makes the context,
 * then starts Gpu, then lets TakeSize choose the target: the window itself, or a buffer of its
 * own. Pump takes the size anew when the window changes, and Show copies the buffer into the
 * window, if there is one, before swapping.
 */
#include "engine/render/Window.h"

#include <SDL.h>
#include <epoxy/egl.h>
#include <epoxy/gl.h>
#include <stb_image_write.h>

#include <algorithm>
#include <vector>

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/input/SdlInput.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/render/pipeline/Pipeline.h"
#include "engine/scene/Frame.h"

namespace engine {

namespace {

// The first two belong to the way with a window, the next two to the way without. Close empties
// all of them but the display.
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
EGLDisplay display = EGL_NO_DISPLAY;
EGLContext surfaceless = EGL_NO_CONTEXT;
GLuint framebuffer = 0, buffer = 0;  // where the picture goes without a window, or in one that is too wide
bool inBackground = false, onDemand = false;

bool OpenOnScreen(const WindowOptions& options, std::string& problem) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) {
    problem = format("there is no display ({})", SDL_GetError());
    return false;
  }
  std::string_view driver = SDL_GetCurrentVideoDriver();
  if (driver == "offscreen" || driver == "dummy") {  // what SDL falls back to by itself
    problem = "there is no display";
    Window::Close();
    return false;
  }
  // SDL reads these when it creates the window, so they have to be set before it.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  window = SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.Size.x,
                            options.Size.y, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  context = window ? SDL_GL_CreateContext(window) : nullptr;
  // Also true when the window itself failed, as no context is tried then. The message is put
  // together before Close, whose SDL calls could replace the error text.
  if (!context) {
    problem = format("there is no OpenGL ES 3 ({})", SDL_GetError());
    Window::Close();
    return false;
  }
  SDL_GL_SetSwapInterval(1);
  return true;
}

bool OpenOffscreen(std::string& problem) {
  // Asked without a display, EGL names the extensions of the client library, or gives null where
  // it can't; hence the test for null below.
  const char* extensions = eglQueryString(EGL_NO_DISPLAY, EGL_EXTENSIONS);
  if (display == EGL_NO_DISPLAY && extensions &&
      std::string_view(extensions).find("EGL_MESA_platform_surfaceless") != std::string_view::npos)
    display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  if (display == EGL_NO_DISPLAY) display = eglGetDisplay(EGL_DEFAULT_DISPLAY);
  EGLint ignored;
  // Each call needs the one before it to have worked. A display kept from an earlier opening is
  // initialized again, which EGL allows.
  if (display != EGL_NO_DISPLAY && eglInitialize(display, &ignored, &ignored) && eglBindAPI(EGL_OPENGL_ES_API)) {
    const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 0, EGL_NONE};
    EGLConfig config;
    EGLint count = 0;
    // Finding no configuration still counts as success for EGL, so the count is tested too.
    if (eglChooseConfig(display, wanted, &config, 1, &count) && count)
      surfaceless = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
    // The context is current without any surface. There is no default framebuffer to draw into
    // then, which is why StartDrawing makes a buffer.
    if (surfaceless != EGL_NO_CONTEXT && eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, surfaceless))
      return true;
  }
  problem = "there is no OpenGL ES 3 that draws without a display (Debian's package libgl1-mesa-dri has one)";
  Window::Close();
  return false;
}

// OpenGL ignores the name 0, so this may run when there is no buffer. Afterwards framebuffer is 0,
// which means the window itself.
void DropBuffer() {
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteRenderbuffers(1, &buffer);
  framebuffer = buffer = 0;
}

// Overwrites both names: a buffer that still exists has to go through DropBuffer first.
void MakeBuffer(Int2 size) {
  glGenFramebuffers(1, &framebuffer);
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, size.x, size.y);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffer);
}

// With a window, the picture is at most 3/4 as wide as it is high. A drawable area of 1600x1200
// gives 900x1200 in a buffer; 540x960 may be up to 720 wide, so it is drawn straight into the
// window. Without a window the size stays what Screen says.
void TakeSize() {
  Int2 size = Screen::Size();
  if (window) {
    SDL_GL_GetDrawableSize(window, &size.x, &size.y);
    DropBuffer();
    if (const int widest = std::max(1, size.y * 3 / 4); size.x > widest) {  // an upright tablet
      size.x = widest;
      MakeBuffer(size);
    }
    Screen::SetSize(size.x, size.y);
    float dpi = 0;
    // SDL answers 0 when it succeeds. A window whose display isn't known, index -1, takes the
    // first display.
    if (!SDL_GetDisplayDPI(std::max(0, SDL_GetWindowDisplayIndex(window)), &dpi, nullptr, nullptr)) Screen::SetDpi(dpi);
  }
  Gpu::SetBackBuffer(framebuffer, size);
}

// Puts the upright picture between two black bars.
void ShowInTheMiddle() {
  Int2 whole, size = Screen::Size();
  SDL_GL_GetDrawableSize(window, &whole.x, &whole.y);
  const int left = (whole.x - size.x) / 2;
  const GLfloat black[] = {0, 0, 0, 1};
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  // What the window's buffer holds after a swap is undefined, so the bars are painted anew each
  // time.
  glClearBufferfv(GL_COLOR, 0, black);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
  glBlitFramebuffer(0, 0, size.x, size.y, left, 0, left + size.x, size.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Minimizing and the app events can both report the same change; PauseApp hears of it once.
void SetBackground(bool background) {
  if (background == inBackground) return;
  inBackground = background;
  Frame::PauseApp(background);
}

bool StartDrawing(const WindowOptions& options) {
  std::string problem;
  if (!(options.Offscreen ? OpenOffscreen(problem) : OpenOnScreen(options, problem))) {
    Log::Error(options.Offscreen
                   ? format("Nothing is drawn: {}", problem)
                   : format("A window can't be opened: {}. --offscreen 540x960 plays without one", problem));
    return false;
  }
  // TakeSize reads this size back when there is no window. With one, it replaces the size asked
  // for by the real one in pixels.
  Screen::SetSize(options.Size.x, options.Size.y);
  if (options.Offscreen) MakeBuffer(options.Size);
  Gpu::Start(framebuffer, options.Size);
  TakeSize();
  return true;
}

}  // namespace

// Off-screen and on demand, this succeeds without trying the graphics card: the context is made by
// the first DrawNow.
bool Window::Open(const WindowOptions& options) {
  Close();
  if (!options.Offscreen || !options.OnDemand) return StartDrawing(options);
  Screen::SetSize(options.Size.x, options.Size.y);
  Frame::LeaveOutDrawing(onDemand = true);
  return true;
}

// Runs before each opening and after a failed one too, so it has to cope with whatever part
// exists. Pipeline and Gpu stop while the context is still there.
void Window::Close() {
  Pipeline::Stop();
  Gpu::Stop();
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  if (display != EGL_NO_DISPLAY) {
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (surfaceless != EGL_NO_CONTEXT) eglDestroyContext(display, surfaceless);  // the display stays for the next one
  }
  window = nullptr, context = nullptr, surfaceless = EGL_NO_CONTEXT;
  // The names are only forgotten: the buffers went with their context.
  framebuffer = buffer = 0;
  Frame::LeaveOutDrawing(onDemand = false);
}

bool Window::IsOpen() { return Gpu::Ready(); }

bool Window::Pump() {
  if (!window) return true;
  bool open = true;
  for (SDL_Event event; SDL_PollEvent(&event);) {
    if (event.type == SDL_QUIT) {
      // The loop goes on, so the events still waiting are handed over as well.
      open = false;
    } else if (event.type == SDL_APP_LOWMEMORY) {
      Device::MemoryLow.Raise();
    } else if (event.type == SDL_WINDOWEVENT) {
      switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: TakeSize(); break;
        case SDL_WINDOWEVENT_MINIMIZED: SetBackground(true); break;
        case SDL_WINDOWEVENT_RESTORED: SetBackground(false); break;
        case SDL_WINDOWEVENT_FOCUS_GAINED: Frame::FocusApp(true); break;
        case SDL_WINDOWEVENT_FOCUS_LOST: Frame::FocusApp(false); break;
        default: break;
      }
    } else if (event.type == SDL_APP_DIDENTERBACKGROUND || event.type == SDL_APP_WILLENTERFOREGROUND) {
      SetBackground(event.type == SDL_APP_DIDENTERBACKGROUND);
    }
    TakeSdlEvent(event);
  }
  TakeHeldMouse();
  return open;
}

void Window::Show() {
  if (!window) return;
  if (framebuffer) ShowInTheMiddle();
  SDL_GL_SwapWindow(window);
}

// Draws only in on-demand mode; otherwise it just tells whether there is a picture. If opening
// fails, Close clears onDemand, so later calls don't try again.
bool Window::DrawNow() {
  if (onDemand && (IsOpen() || StartDrawing({.Size = Screen::Size(), .Offscreen = true}))) Frame::Draw();
  return IsOpen();
}

bool Window::SavePicture(const std::filesystem::path& file) {
  if (!DrawNow()) {
    Log::Error(format("{} isn't saved: nothing is drawn without a window or --offscreen", file.string()));
    return false;
  }
  Int2 size = Screen::Size();
  size_t row = size_t(size.x) * 4;
  std::vector<uint8_t> pixels(row * size_t(size.y)), turned(pixels.size());
  Gpu::ReadPixels(size, pixels.data());
  // OpenGL's first row is the lowest, PNG's the topmost: of 960 rows, row 0 moves to 959.
  for (size_t y = 0; y < size_t(size.y); ++y)
    std::copy_n(&pixels[y * row], row, &turned[(size_t(size.y) - 1 - y) * row]);
  // Makes the picture opaque, whatever alpha the drawing left behind.
  for (size_t i = 3; i < turned.size(); i += 4) turned[i] = 255;
  if (stbi_write_png(file.c_str(), size.x, size.y, 4, turned.data(), int(row))) return true;
  Log::Error(format("{} can't be written: is there such a folder, and room on the disk?", file.string()));
  return false;
}

}  // namespace engine
