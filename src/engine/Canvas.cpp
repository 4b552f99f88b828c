#include "engine/Canvas.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/AlteredPicture.h"

namespace {

constexpr size_t mostPlaces = 12;

bool Holds(const SDL_Rect& outer, const SDL_Rect& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && outer.x + outer.w >= inner.x + inner.w &&
         outer.y + outer.h >= inner.y + inner.h;
}

SDL_Rect Common(const SDL_Rect& a, const SDL_Rect& b) {
  SDL_Rect common{};
  return SDL_IntersectRect(&a, &b, &common) ? common : SDL_Rect{};
}

// Reduces one side of a stretched picture to its visible part, in whole pixels of the source.
void Crop(int& source, int& sourceLength, int& target, int& targetLength, int seen, int seenEnd) {
  const double scale = static_cast<double>(targetLength) / sourceLength;
  const int first = static_cast<int>((seen - target) / scale);
  const int end = std::min(static_cast<int>((seenEnd - target) / scale) + 1, sourceLength);
  const auto place = [&](int pixel) { return static_cast<int>(std::lround(pixel * scale)); };
  source += first;
  sourceLength = end - first;
  targetLength = place(end) - place(first);
  target += place(first);
}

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

// Adds an area to be painted again. If it overlaps another one, they become one larger area. If the
// list is full, it is merged with the first one, wherever this is.
void AddPlace(std::vector<SDL_Rect>& places, SDL_Rect place) {
  if (SDL_RectEmpty(&place)) return;
  const auto overlaps = [&](const SDL_Rect& other) { return SDL_HasIntersection(&other, &place); };
  const bool isFull = places.size() == mostPlaces;
  const auto other = isFull ? places.begin() : std::ranges::find_if(places, overlaps);
  if (other == places.end()) return places.push_back(place);
  SDL_UnionRect(&*other, &place, &place);
  places.erase(other);
  AddPlace(places, place);  // the larger area may overlap others
}

// Enlarges the areas to be painted again until none of them contains only a part of a scaled
// picture. If such a part was painted alone, it wouldn't fit the rest of the picture exactly.
void AvoidCuttingPictures(const std::vector<Stroke>& drawn, std::vector<SDL_Rect>& places) {
  bool grows = true;
  while (grows) {  // a larger area may cut another picture
    grows = false;
    for (const Stroke& stroke : drawn) {
      if (!stroke.IsScaled()) continue;
      const SDL_Rect bounds = stroke.Bounds();
      const auto cuts = [&](const SDL_Rect& place) {
        return SDL_HasIntersection(&place, &bounds) && !Holds(place, bounds);
      };
      if (std::ranges::none_of(places, cuts)) continue;
      AddPlace(places, bounds);  // merges it with the areas that cut the picture
      grows = true;
    }
  }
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

SDL_Rect Stroke::Bounds() const {
  if (degrees == 0) return Common(target, clip);
  const double angle = degrees * std::numbers::pi / 180;
  const double cos = std::abs(std::cos(angle)), sin = std::abs(std::sin(angle));
  const int across = static_cast<int>((target.w * cos + target.h * sin) / 2) + 2;
  const int down = static_cast<int>((target.w * sin + target.h * cos) / 2) + 2;
  const int left = target.x + target.w / 2 - across, top = target.y + target.h / 2 - down;
  return Common({left, top, 2 * across, 2 * down}, clip);
}

bool Stroke::IsScaled() const {
  return source.w != target.w || source.h != target.h;
}

bool Stroke::IsAltered() const {
  if (degrees != 0) return true;
  if (IsScaled()) return false;  // PaintAltered would take other pixels for it than SDL
  uint32_t format = 0;
  SDL_QueryTexture(texture.get(), &format, /*access=*/nullptr, /*w=*/nullptr, /*h=*/nullptr);
  const bool isFaded = alpha < 255 && SDL_ISPIXELFORMAT_ALPHA(format);  // SDL fades others quickly
  return flip != 0 || isFaded || tint != Color{255, 255, 255};
}

// Paints the picture, or only what is visible of it within this rectangle.
void Stroke::Paint(SDL_Renderer* renderer, const SDL_Rect& within) const {
  const SDL_Rect seen = Common(clip, within);
  if (SDL_RectEmpty(&seen)) return;
  if (IsAltered() && IsSoftware(renderer)) return PaintAltered(renderer, *this, within);
  SDL_RenderSetClipRect(renderer, &seen);
  SDL_SetTextureBlendMode(texture.get(), copies ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetTextureAlphaMod(texture.get(), alpha);
  SDL_SetTextureColorMod(texture.get(), tint.r, tint.g, tint.b);
  SDL_SetTextureScaleMode(texture.get(), isSmooth ? SDL_ScaleModeLinear : SDL_ScaleModeNearest);
  if (degrees != 0 || flip != 0) {
    SDL_RenderCopyEx(renderer, texture.get(), &source, &target, degrees, /*center=*/nullptr,
                     static_cast<SDL_RendererFlip>(flip));
    return;
  }
  const SDL_Rect visible = Common(target, seen);
  const bool isPartlyHidden = visible.w * visible.h < target.w * target.h / 4 * 3;
  if (IsScaled() && isPartlyHidden && !SDL_RectEmpty(&visible))
    PaintVisible(renderer, visible);
  else
    SDL_RenderCopy(renderer, texture.get(), &source, &target);
}

// Paints only this part of a stretched picture. SDL would stretch all of a map for the part that is
// on the screen, which takes 0.1 seconds.
void Stroke::PaintVisible(SDL_Renderer* renderer, const SDL_Rect& visible) const {
  // SDL stretches into new memory, which is slow to get. So opaque pictures are painted in low
  // bands. Between those of a translucent picture, one would see lines.
  const int rows = copies ? 128 : visible.h;
  for (int top = visible.y; top < visible.y + visible.h; top += rows) {
    const SDL_Rect band = Common(visible, {visible.x, top, visible.w, rows});
    SDL_Rect from = source, to = target;
    Crop(from.x, from.w, to.x, to.w, band.x, band.x + band.w);
    Crop(from.y, from.h, to.y, to.h, band.y, band.y + band.h);
    SDL_RenderSetClipRect(renderer, &band);
    SDL_RenderCopy(renderer, texture.get(), &from, &to);
  }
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
    const SDL_Rect bounds = part.Bounds();
    if (SDL_RectEmpty(&bounds)) continue;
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
      AddPlace(places, stroke.Bounds());  // it is new
      continue;
    }
    for (; old != same; ++old) AddPlace(places, old->Bounds());  // these have vanished
    old = same + 1;
  }
  for (; old != shown.end(); ++old) AddPlace(places, old->Bounds());  // these have vanished, too
  AvoidCuttingPictures(drawn, places);  // a part of a scaled picture wouldn't fit the rest exactly
  return places;
}

// Paints all that this frame shows in one rectangle, from back to front.
void Canvas::PaintPlace(SDL_Renderer* renderer, const SDL_Rect& place) const {
  const auto covers = [&](const Stroke& stroke) {
    return stroke.copies && stroke.degrees == 0 && Holds(stroke.Bounds(), place);
  };
  // Begins with the topmost opaque texture that covers the whole area. It hides all behind it.
  std::ptrdiff_t first = std::ssize(drawn) - 1;
  while (first >= 0 && !covers(drawn[first])) --first;
  if (first < 0) {
    constexpr Color margin = Rgb(0x191412);  // dark brown, beside the game in a wide window
    SDL_RenderSetClipRect(renderer, &place);
    SDL_SetRenderDrawColor(renderer, margin.r, margin.g, margin.b, margin.a);
    SDL_RenderFillRect(renderer, &place);
    first = 0;
  }
  for (size_t i = first; i < drawn.size(); ++i) {
    const SDL_Rect bounds = drawn[i].Bounds();
    if (SDL_HasIntersection(&bounds, &place)) drawn[i].Paint(renderer, place);
  }
}

// Paints the new frame, or only what has changed if the renderer keeps the pixels of the last one.
void Canvas::Paint(SDL_Renderer* renderer) {
  if (IsSoftware(renderer) && isShown) {  // graphics cards may swap buffers
    for (const SDL_Rect& place : Changes()) PaintPlace(renderer, place);
  } else {
    SDL_Rect all{};
    SDL_GetRendererOutputSize(renderer, &all.w, &all.h);
    PaintPlace(renderer, all);
  }
  shown = drawn;
  isShown = true;
}
