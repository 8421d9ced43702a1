#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/drawing/picture.h"

class Canvas;
struct SDL_Renderer;
struct SDL_Window;
union SDL_Event;

struct Resolution {
  int width = 0, height = 0;
  int refreshRate = 60;
};
/// The largest picture of the game's shape, 16:9, in a window of so many pixels.
Resolution PictureIn(int width, int height);

/// What the player looks at. There always is one: without a window it lies in memory.
class Screen : public Tracked {
 public:
  Event<> OnResize;  // UI roots have their new size by then

  /// The last one made; a memory screen of 1920 x 1080 when there is none.
  static Screen& Current();
  virtual ~Screen();

  int width() const { return size_.width; }
  int height() const { return size_.height; }
  float Aspect() const { return float(width()) / float(height()); }
  Resolution resolution() const { return size_; }
  virtual std::vector<Resolution> Resolutions() const { return {size_}; }
  virtual bool fullScreen() const { return false; }
  /// A window of that size, or the whole desktop in its own resolution, the sharpest that there is.
  virtual void SetResolution(int width, int height, bool fullScreen) = 0;

  /// Draws the scene. One that looks like the last costs next to nothing; says whether it didn't.
  virtual bool Draw() = 0;
  /// The scene as it stands now, in screen pixels without transparency.
  virtual Shared<Picture> Capture() = 0;
  virtual void ReleaseUnused() = 0;  // frees pictures that were not drawn since the last call

 protected:
  explicit Screen(Resolution size);
  void Resize(Resolution size);

  Resolution size_;
};

/// A screen in memory, of any size.
class MemoryScreen : public Screen {
 public:
  MemoryScreen(int width, int height);
  ~MemoryScreen() override;

  void SetResolution(int, int, bool) override {}  // there is only one
  bool Draw() override;
  Shared<Picture> Capture() override;
  void ReleaseUnused() override;
  /// What was drawn last.
  SDL_Surface& pixels();
  Canvas& canvas();

 private:
  struct Parts;
  Parts& parts();  // made when something is drawn for the first time

  std::unique_ptr<Parts> parts_;
};

/// A window of the desktop. Without a display it throws and says what to do.
/// The picture keeps its shape: where the window has another, black bars remain.
class Window : public Screen {
 public:
  Window(const std::string& title, int width, int height, bool fullScreen);
  ~Window() override;

  std::vector<Resolution> Resolutions() const override;
  bool fullScreen() const override;
  /// Out of full screen it returns to the size that the player gave it.
  void SetResolution(int width, int height, bool fullScreen) override;
  bool Draw() override;
  Shared<Picture> Capture() override;
  void ReleaseUnused() override;

  void SetIcon(const Picture& icon);
  void Take(const SDL_Event& event);  // what happens to the window; others are left alone
  /// Whether the mouse moves or presses beside the picture, on the bars.
  bool IsBeside(const SDL_Event& event) const;

 private:
  void Fit();                   // into what the system gave
  glm::vec2 PointedAt() const;  // by the mouse, as parts of the picture
  void PointAt(glm::vec2 part);

  std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> window_;
  std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> renderer_;
  std::unique_ptr<Canvas> canvas_;
  bool stale_ = true;    // it has to be drawn anew
  Resolution windowed_;  // what it was before it filled the screen; empty when it always has
};
