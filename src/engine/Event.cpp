#include "engine/Event.h"

#include <algorithm>

AnyCallback::AnyCallback(Living* owner, Work* work) : owner(owner), work(work) {}

bool AnyEvent::HasListeners() const {
  return listeners && std::ranges::any_of(*listeners, [](auto& listener) { return !!listener; });
}

// Makes a new list, because Fire may be going through the old one. It leaves out the listeners
// whose object has been destroyed.
void AnyEvent::Add(AnyCallback listener) {
  auto changed = std::make_shared<Listeners>();
  if (listeners)
    for (const AnyCallback& old : *listeners)
      if (old) changed->push_back(old);
  changed->push_back(std::move(listener));
  listeners = std::move(changed);
}

void AnyEvent::Remove(const AnyCallback& listener) {
  if (!listeners) return;
  auto changed = std::make_shared<Listeners>(*listeners);
  std::erase(*changed, listener);
  listeners = std::move(changed);
}
