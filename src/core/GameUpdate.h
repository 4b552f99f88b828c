#pragma once

#include <tsl/ordered_map.h>

#include <string>

#include "engine/Living.h"

namespace Varne {

// A service that lives for the whole run, and can have a part in every frame.
class Singleton : public Living {
 public:
  static inline const std::string s_CmdRootManager = "CmdRootManger", s_NetMessage = "NetMessage",
                                  s_NetRuntime = "NetRuntime";

  explicit Singleton(bool bAutoUpdate) : m_bAutoUpdate(bAutoUpdate) {}
  bool IsAutoUpdate() const { return m_bAutoUpdate; }

  // fTime is the time since the start, fDTime since the last frame, both in seconds.
  virtual void SingletonBeforeUpdate(float /*fTime*/, float /*fDTime*/) {}
  virtual void SingletonUpdate(float /*fTime*/, float /*fDTime*/) {}
  virtual void SingletonAfterUpdate(float /*fTime*/, float /*fDTime*/) {}

 private:
  bool m_bAutoUpdate;
};

// Finds the services by name, and runs their parts of each frame. It doesn't own them.
class SingletonManager {
 public:
  static SingletonManager& GetSingletonManager();

  void AddSingleton(const std::string& strType, Singleton& sin);  // the first of a name stays
  void RemoveSingleton(const std::string& strType);
  Singleton* GetSingleton(const std::string& strType) const;

  // A service that throws is logged, and the others still run.
  void PreUpdate(float fTime, float fDTime);
  void Update(float fTime, float fDTime);
  void LastUpdate(float fTime, float fDTime);

 private:
  void Pass(void (Singleton::*hook)(float, float), const char* name, float fTime, float fDTime);

  tsl::ordered_map<std::string, Ref<Singleton>> m_mapStringSingle;
};

}  // namespace Varne

// Runs the parts of a frame that belong to the connection and to the services.
class GameUpdate {
 public:
  void Running(float fTime, float fElsp);
  void LastUpdate(float fTime, float fElsp);
};

// Frees resources that nothing shows any more.
class GCManager {
 public:
  static void GC(bool force);  // at most every two seconds, unless forced
};
