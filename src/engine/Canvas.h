#pragma once

#include <SDL.h>

#include <memory>
#include <vector>

#include "engine/Color.h"

bool IsSoftware(SDL_Renderer* renderer);  // whether it draws without a graphics card

// One drawing of a texture on the screen. All lengths are in pixels.
struct Stroke {
  std::shared_ptr<SDL_Texture> texture;
  SDL_Rect source, target, clip;
  double degrees = 0;
  int flip = 0;
  uint8_t alpha = 255;
  Color tint{255, 255, 255};
  bool copies = false;  // replaces the pixels below instead of blending with them
  bool isSmooth = true;
  SDL_Rect bounds{};  // the area of the screen that it can change; Canvas::Add sets it

  bool operator==(const Stroke& other) const;
  SDL_Rect FindBounds() const;
  void Paint(SDL_Renderer* renderer) const;
};

// The width of the fade-out at each edge of a clip rectangle, in pixels.
struct ClipFade {
  int left = 0, top = 0, right = 0, bottom = 0;
};

// Collects what a frame draws, then paints it. Without a graphics card, it paints only the areas
// that have changed.
class Canvas {
 public:
  void Begin(const SDL_Rect& whole);
  void PushClip(const SDL_Rect& clip, const ClipFade& fade);
  void PopClip() { clips.pop_back(); }
  void Add(const Stroke& stroke);
  void Paint(SDL_Renderer* renderer);
  void Paint(SDL_Surface& surface);
  void Forget();  // frees the textures, which must happen before the renderer is destroyed

 private:
  // A clip rectangle with fading edges consists of panes, each with its own alpha.
  struct Pane {
    SDL_Rect place;
    float alpha;
  };
  std::vector<SDL_Rect> Changes() const;
  size_t FirstVisible(const SDL_Rect& place) const;
  void PaintPlace(SDL_Surface& surface, const SDL_Rect& place) const;

  std::vector<Stroke> drawn, shown;
  std::vector<std::vector<Pane>> clips;
  bool isShown = false;
};
