#pragma once

#include <map>
#include <utility>
#include <vector>

#include "core/CSUtil.h"

enum class PrefabName { YiJiBossStar, RedDotItemUI };

constexpr const char* NameOf(PrefabName key) {
  return key == PrefabName::RedDotItemUI ? "RedDotItemUI" : "YiJiBossStar";
}

// Keeps unused widgets for later, because creating new ones takes longer.
template <class T>
class GamePool {
 public:
  static void Push(PrefabName key, T& value) { m_GoPool[key].push_back(&value); }
  static void PushAll(PrefabName key, std::vector<T*>& values) {
    for (T* value : std::exchange(values, {})) Push(key, *value);
  }

  // Returns a widget from the pool or, if it is empty, a new one from the XML file `url`. Without
  // such a file, the new widget is empty.
  static T& GetGobject(PrefabName key, const std::string& url) {
    std::vector<Ref<T>>& waiting = m_GoPool[key];
    while (!waiting.empty()) {
      T* latest = waiting.back().Get();  // null if the widget was destroyed meanwhile
      waiting.pop_back();
      if (latest) return *latest;
    }
    if (T* made = CSUtil::LoadInstaniate<T>(url)) return *made;
    return CSUtil::CreatorComponent<T>(NameOf(key));
  }

  // Takes all widgets out of the pool and returns them. The one that was added last comes first.
  static std::vector<T*> GetAll(PrefabName key) {
    const std::vector<Ref<T>> waiting = std::exchange(m_GoPool[key], {});
    std::vector<T*> all;
    for (auto widget = waiting.rbegin(); widget != waiting.rend(); ++widget)
      if (*widget) all.push_back(widget->Get());
    return all;
  }

  static void onDisbose() {
    for (const auto& [key, waiting] : std::exchange(m_GoPool, {}))
      for (const Ref<T>& each : waiting)
        if (each) each->Object().Destroy();
  }

 private:
  static inline std::map<PrefabName, std::vector<Ref<T>>> m_GoPool;
};
