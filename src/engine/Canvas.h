#pragma once

#include <SDL.h>

#include <memory>
#include <vector>

#include "engine/Color.h"

// One texture laid on the screen, in pixels.
struct Stroke {
  std::shared_ptr<SDL_Texture> texture;
  SDL_Rect source, target, clip;
  double degrees = 0;
  int flip = 0;
  uint8_t alpha = 255;
  Color tint{255, 255, 255};
  bool copies = false;  // without blending
  bool isSmooth = true;

  bool operator==(const Stroke& other) const;
  SDL_Rect Bounds() const;  // what it can change
  bool IsScaled() const;
  void Paint(SDL_Renderer* renderer, const SDL_Rect& within) const;
};

// How far from each edge of a clip what is drawn there fades, in pixels.
struct ClipFade {
  int left = 0, top = 0, right = 0, bottom = 0;
};

// Gathers what a frame draws. Where the pixels of the last frame are still there, only the places
// that look different are drawn again: most of a page rests while a few things move.
class Canvas {
 public:
  void Begin(const SDL_Rect& whole);
  void PushClip(const SDL_Rect& clip, const ClipFade& fade);
  void PopClip() { clips.pop_back(); }
  void Add(const Stroke& stroke);
  void Paint(SDL_Renderer* renderer);
  // The pixels are gone, or the renderer goes.
  void Forget();

 private:
  // A part of the clip through which all is drawn equally clear.
  struct Pane {
    SDL_Rect place;
    float alpha;
  };
  std::vector<SDL_Rect> Changes() const;
  void PaintPlace(SDL_Renderer* renderer, const SDL_Rect& place) const;

  std::vector<Stroke> drawn, shown;
  std::vector<std::vector<Pane>> clips;
  bool isShown = false;
};
