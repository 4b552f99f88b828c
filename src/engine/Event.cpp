#include "engine/Event.h"

#include <algorithm>

AnyCallback::AnyCallback(Living* owner, Work* work) : owner(owner), work(work) {}

bool AnyEvent::HasListeners() const {
  return listeners && std::ranges::any_of(*listeners, [](auto& listener) { return !!listener; });
}

// Makes a new list, because Fire may be going through the old one. Drops destroyed listeners.
void AnyEvent::Add(AnyCallback listener) {
  auto changed = std::make_shared<Listeners>(listeners ? *listeners : Listeners{});
  std::erase_if(*changed, [](const AnyCallback& old) { return !old; });
  changed->push_back(std::move(listener));
  listeners = std::move(changed);
}

void AnyEvent::Remove(const AnyCallback& listener) {
  if (!listeners) return;
  auto changed = std::make_shared<Listeners>(*listeners);
  std::erase(*changed, listener);
  listeners = std::move(changed);
}
