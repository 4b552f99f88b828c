#include "engine/Device.h"

#include <SDL.h>

#include <memory>

#include "engine/Log.h"

namespace {

// Replaces the clipboard when the game runs without a window, as in tests.
std::string copied;

bool HasWindow() {
  return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

}  // namespace

void Device::CopyText(const std::string& text) {
  copied = text;
  if (HasWindow() && SDL_SetClipboardText(text.c_str()) != 0)
    Log::Error("can't copy to the clipboard: {}", SDL_GetError());
}

std::string Device::CopiedText() {
  if (!HasWindow()) return copied;
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

bool Device::OpenBrowser(const std::string& address) {
  // An address from a server may open only the browser, no other program.
  const bool isWeb = address.starts_with("https://") || address.starts_with("http://");
  if (isWeb && HasWindow() && SDL_OpenURL(address.c_str()) == 0) return true;
  Log::Error("can't open {} in a browser", address);
  return false;
}

uint32_t Device::Ticks() {
  return static_cast<uint32_t>(SDL_GetTicks64());
}
