#include "engine/Canvas.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/SoftwarePainter.h"

namespace {

bool Holds(const SDL_Rect& outer, const SDL_Rect& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && outer.x + outer.w >= inner.x + inner.w &&
         outer.y + outer.h >= inner.y + inner.h;
}

SDL_Rect Common(const SDL_Rect& a, const SDL_Rect& b) {
  SDL_Rect common{};
  return SDL_IntersectRect(&a, &b, &common) ? common : SDL_Rect{};
}

constexpr Color margin = Rgb(0x191412);  // dark brown, beside the game in a wide window

// A part of the width or of the height of a clip rectangle.
struct Band {
  int begin, length;
  float alpha;
};

// Divides a length into an opaque band and, at each fading end, bands of growing alpha. These are
// `narrow` pixels wide.
std::vector<Band> Bands(int begin, int length, int fadeBefore, int fadeAfter, int narrow) {
  std::vector<Band> bands;
  const auto add = [&](int from, int to, float alpha) {
    if (to > from) bands.push_back({begin + from, to - from, alpha});
  };
  fadeBefore = std::min(fadeBefore, length / 2);
  fadeAfter = std::min(fadeAfter, length / 2);
  add(fadeBefore, length - fadeAfter, 1);
  // From each edge to the opaque band. An even fade would begin with a line that the eye finds.
  const auto alphaAt = [](float part) { return part * part * (3 - 2 * part); };
  for (const bool isBefore : {true, false}) {
    const int fade = isBefore ? fadeBefore : fadeAfter;
    const int steps = (fade + narrow - 1) / narrow;
    for (int i = 0; i < steps; ++i) {
      const int outer = fade * i / steps, inner = fade * (i + 1) / steps;
      const float alpha = alphaAt((static_cast<float>(i) + 0.5f) / static_cast<float>(steps));
      isBefore ? add(outer, inner, alpha) : add(length - inner, length - outer, alpha);
    }
  }
  return bands;
}

// Returns the parts of the changed areas that are in this one, from left to right. Those that are
// close together become one, since each takes some time of its own.
std::vector<SDL_Rect> PlacesWithin(const SDL_Rect& whole, const std::vector<SDL_Rect>& changes) {
  constexpr int leastGap = 32;
  std::vector<SDL_Rect> parts, places;
  for (const SDL_Rect& change : changes)
    if (const SDL_Rect part = Common(whole, change); !SDL_RectEmpty(&part)) parts.push_back(part);
  std::ranges::sort(parts, {}, &SDL_Rect::x);
  for (const SDL_Rect& part : parts)
    if (!places.empty() && part.x < places.back().x + places.back().w + leastGap)
      SDL_UnionRect(&places.back(), &part, &places.back());
    else
      places.push_back(part);
  return places;
}

}  // namespace

bool IsSoftware(SDL_Renderer* renderer) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer, &info);
  return info.flags & SDL_RENDERER_SOFTWARE;
}

bool Stroke::operator==(const Stroke& other) const {
  return texture == other.texture && SDL_RectEquals(&target, &other.target) &&
         SDL_RectEquals(&source, &other.source) && SDL_RectEquals(&clip, &other.clip) &&
         degrees == other.degrees && flip == other.flip && alpha == other.alpha &&
         tint == other.tint && copies == other.copies && isSmooth == other.isSmooth;
}

SDL_Rect Stroke::FindBounds() const {
  if (degrees == 0 || SDL_RectEmpty(&target)) return Common(target, clip);
  const double angle = degrees * std::numbers::pi / 180;
  const double cos = std::abs(std::cos(angle)), sin = std::abs(std::sin(angle));
  const int across = static_cast<int>((target.w * cos + target.h * sin) / 2) + 2;
  const int down = static_cast<int>((target.w * sin + target.h * cos) / 2) + 2;
  const int left = target.x + target.w / 2 - across, top = target.y + target.h / 2 - down;
  return Common({left, top, 2 * across, 2 * down}, clip);
}

void Stroke::Paint(SDL_Renderer* renderer) const {
  SDL_RenderSetClipRect(renderer, &clip);
  SDL_SetTextureBlendMode(texture.get(), copies ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetTextureAlphaMod(texture.get(), alpha);
  SDL_SetTextureColorMod(texture.get(), tint.r, tint.g, tint.b);
  SDL_SetTextureScaleMode(texture.get(), isSmooth ? SDL_ScaleModeLinear : SDL_ScaleModeNearest);
  SDL_RenderCopyEx(renderer, texture.get(), &source, &target, degrees, /*center=*/nullptr,
                   static_cast<SDL_RendererFlip>(flip));
}

void Canvas::Begin(const SDL_Rect& whole) {
  drawn.clear();
  clips.assign(1, {{whole, 1}});
}

// From now on, only what is inside this rectangle is drawn. Towards its edges it fades, so this
// cuts the visible area into panes with their own alpha.
void Canvas::PushClip(const SDL_Rect& clip, const ClipFade& fade) {
  // Bands of one pixel look smooth, while wider ones are seen as stripes. Only where columns and
  // rows fade, they are wider, because there is a pane wherever two of them cross.
  const bool fadesSideways = fade.left > 0 || fade.right > 0;
  const bool fadesUpOrDown = fade.top > 0 || fade.bottom > 0;
  const int narrow = fadesSideways && fadesUpOrDown ? 3 : 1;
  std::vector<Pane> panes;
  for (const Band& column : Bands(clip.x, clip.w, fade.left, fade.right, narrow))
    for (const Band& row : Bands(clip.y, clip.h, fade.top, fade.bottom, narrow))
      for (const Pane& above : clips.back()) {
        const SDL_Rect place =
            Common(above.place, {column.begin, row.begin, column.length, row.length});
        if (!SDL_RectEmpty(&place))
          panes.push_back({place, above.alpha * column.alpha * row.alpha});
      }
  clips.push_back(std::move(panes));
}

// Adds a picture to this frame, divided among the panes of which the visible area consists.
void Canvas::Add(const Stroke& stroke) {
  for (const Pane& pane : clips.back()) {
    Stroke part = stroke;
    part.clip = pane.place;
    part.bounds = part.FindBounds();
    if (SDL_RectEmpty(&part.bounds)) continue;
    if (pane.alpha < 1) {
      part.alpha = static_cast<uint8_t>(static_cast<float>(part.alpha) * pane.alpha);
      part.copies = false;  // it must blend with what is below it
    }
    drawn.push_back(std::move(part));
  }
}

void Canvas::Forget() {
  shown.clear();
  drawn.clear();
  isShown = false;
}

// Returns the areas in which this frame differs from the one on the screen. What is in both frames
// is drawn in the same order, so each stroke is searched for behind the last one that was found.
std::vector<SDL_Rect> Canvas::Changes() const {
  // To save time, a search ends after so many strokes. What it misses is painted without need.
  constexpr std::ptrdiff_t farthest = 40;
  std::vector<SDL_Rect> places;
  auto old = shown.begin();
  for (const Stroke& stroke : drawn) {
    const auto end = old + std::min(farthest, shown.end() - old);
    const auto same = std::find(old, end, stroke);
    if (same == end) {
      places.push_back(stroke.bounds);  // it is new
      continue;
    }
    for (; old != same; ++old) places.push_back(old->bounds);  // these have vanished
    old = same + 1;
  }
  for (; old != shown.end(); ++old) places.push_back(old->bounds);  // these have vanished, too
  return places;
}

// Returns the topmost opaque stroke that covers this rectangle. It hides all before it. If there is
// none, the result is beyond the last one.
size_t Canvas::FirstVisible(const SDL_Rect& place) const {
  for (size_t i = drawn.size(); i-- > 0;)
    if (drawn[i].copies && drawn[i].degrees == 0 && Holds(drawn[i].bounds, place)) return i;
  return drawn.size();
}

// Paints all that this frame shows in one rectangle, from back to front.
void Canvas::PaintPlace(SDL_Surface& surface, const SDL_Rect& place) const {
  size_t first = FirstVisible(place);
  if (first == drawn.size()) {
    SDL_FillRect(&surface, &place, SDL_MapRGB(surface.format, margin.r, margin.g, margin.b));
    first = 0;
  }
  for (size_t i = first; i < drawn.size(); ++i) PaintOnSurface(surface, drawn[i], place);
}

// Paints the new frame with a graphics card. It may swap buffers, so everything is painted anew.
void Canvas::Paint(SDL_Renderer* renderer) {
  SDL_Rect all{};
  SDL_GetRendererOutputSize(renderer, &all.w, &all.h);
  size_t first = FirstVisible(all);
  if (first == drawn.size()) {
    SDL_RenderSetClipRect(renderer, &all);
    SDL_SetRenderDrawColor(renderer, margin.r, margin.g, margin.b, margin.a);
    SDL_RenderFillRect(renderer, &all);
    first = 0;
  }
  for (size_t i = first; i < drawn.size(); ++i) drawn[i].Paint(renderer);
}

// Paints what has changed since the last frame, whose pixels are still on the surface. It does so
// in low bands: a large picture often covers a whole band, and hides all that is behind it.
void Canvas::Paint(SDL_Surface& surface) {
  constexpr int bandHeight = 64;
  const SDL_Rect all{0, 0, surface.w, surface.h};
  const std::vector<SDL_Rect> changes = isShown ? Changes() : std::vector{all};
  for (int top = 0; top < surface.h && !changes.empty(); top += bandHeight)
    for (const SDL_Rect& place : PlacesWithin(Common(all, {0, top, all.w, bandHeight}), changes))
      PaintPlace(surface, place);
  shown = drawn;
  isShown = true;
}
