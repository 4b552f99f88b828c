#include "core/GameUpdate.h"

#include <chrono>

#include "engine/Log.h"
#include "engine/Stage.h"

namespace Varne {

SingletonManager& SingletonManager::GetSingletonManager() {
  static SingletonManager manager;
  return manager;
}

void SingletonManager::AddSingleton(const std::string& strType, Singleton& sin) {
  if (!GetSingleton(strType)) m_mapStringSingle[strType] = &sin;
}

void SingletonManager::RemoveSingleton(const std::string& strType) {
  m_mapStringSingle.erase(strType);
}

Singleton* SingletonManager::GetSingleton(const std::string& strType) const {
  const auto found = m_mapStringSingle.find(strType);
  return found == m_mapStringSingle.end() ? nullptr : found->second.Get();
}

void SingletonManager::PreUpdate(float fTime, float fDTime) {
  CallAll(&Singleton::SingletonBeforeUpdate, "before the update", fTime, fDTime);
}
void SingletonManager::Update(float fTime, float fDTime) {
  CallAll(&Singleton::SingletonUpdate, "updating", fTime, fDTime);
}
void SingletonManager::LastUpdate(float fTime, float fDTime) {
  CallAll(&Singleton::SingletonAfterUpdate, "after the update", fTime, fDTime);
}

// Calls one of the functions that services have for each frame. If it throws, the log says `when`.
void SingletonManager::CallAll(void (Singleton::*hook)(float, float), const char* when, float fTime,
                               float fDTime) {
  const auto singletons = m_mapStringSingle;  // copied, because a service may add or remove others
  for (const auto& [type, singleton] : singletons)
    if (Singleton* service = singleton.Get(); service && service->IsAutoUpdate())
      Log::Guard(*service, when, [&] { (service->*hook)(fTime, fDTime); });
}

}  // namespace Varne

// Frees pictures that aren't shown any more. Without `force`, it does so at most every two seconds.
void GCManager::GC(bool force) {
  using Clock = std::chrono::steady_clock;
  constexpr auto pause = std::chrono::seconds(2);
  static Clock::time_point next;
  if (!force && Clock::now() < next) return;
  next = Clock::now() + pause;
  Stage::Get().pictures.DropUnused();
}
