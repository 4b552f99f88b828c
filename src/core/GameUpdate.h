#pragma once

#include <tsl/ordered_map.h>

#include <string>

#include "engine/Living.h"

namespace Varne {

// The base of services that exist as long as the program. If bAutoUpdate is true, the functions
// below are called in every frame.
class Singleton : public Living {
 public:
  static inline const std::string s_CmdRootManager = "CmdRootManger", s_NetMessage = "NetMessage",
                                  s_NetRuntime = "NetRuntime";

  explicit Singleton(bool bAutoUpdate) : m_bAutoUpdate(bAutoUpdate) {}
  bool IsAutoUpdate() const { return m_bAutoUpdate; }

  // These functions are called in each frame, in this order. fTime is the number of seconds since
  // the program started, fDTime since the last frame.
  virtual void SingletonBeforeUpdate(float /*fTime*/, float /*fDTime*/) {}
  virtual void SingletonUpdate(float /*fTime*/, float /*fDTime*/) {}
  virtual void SingletonAfterUpdate(float /*fTime*/, float /*fDTime*/) {}

 private:
  bool m_bAutoUpdate;
};

// Finds services by their name, and calls them in each frame.
class SingletonManager {
 public:
  static SingletonManager& GetSingletonManager();

  // Does nothing if another service already has this name.
  void AddSingleton(const std::string& strType, Singleton& sin);
  void RemoveSingleton(const std::string& strType);
  Singleton* GetSingleton(const std::string& strType) const;

  // These functions call all singletons whose bAutoUpdate is true. If one of them throws, the
  // exception is logged, and the others still run.
  void PreUpdate(float fTime, float fDTime);
  void Update(float fTime, float fDTime);
  void LastUpdate(float fTime, float fDTime);

 private:
  void CallAll(void (Singleton::*hook)(float, float), const char* when, float fTime, float fDTime);

  tsl::ordered_map<std::string, Ref<Singleton>> m_mapStringSingle;
};

}  // namespace Varne

// Main calls LastUpdate at the end of each frame. It calls Running at the beginning, but only after
// the player has chosen a game server. They update the connection to this server and everything in
// SingletonManager.
class GameUpdate {
 public:
  void Running(float fTime, float fElsp);
  void LastUpdate(float fTime, float fElsp);
};

// Frees pictures that aren't shown any more.
class GCManager {
 public:
  static void GC(bool force);  // does nothing for two seconds after the last time, unless forced
};
