#pragma once

#include <tsl/ordered_map.h>

#include <string>

#include "engine/Living.h"

namespace Varne {

// The base of services that exist as long as the program.
class Singleton : public Living {
 public:
  static inline const std::string s_CmdRootManager = "CmdRootManger", s_NetMessage = "NetMessage",
                                  s_NetRuntime = "NetRuntime";

  explicit Singleton(bool bAutoUpdate) : m_bAutoUpdate(bAutoUpdate) {}
  bool IsAutoUpdate() const { return m_bAutoUpdate; }

  // If bAutoUpdate is true, these are called in each frame, in this order. fTime is the number of
  // seconds since the program started, fDTime since the last frame.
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

  // Call all services whose bAutoUpdate is true. If one throws, it is logged, and the others run.
  void PreUpdate(float fTime, float fDTime);
  void Update(float fTime, float fDTime);
  void LastUpdate(float fTime, float fDTime);

 private:
  void CallAll(void (Singleton::*hook)(float, float), const char* when, float fTime, float fDTime);

  tsl::ordered_map<std::string, Ref<Singleton>> m_mapStringSingle;
};

}  // namespace Varne

// Updates the connection to the game server and everything in SingletonManager. Main calls Running
// at the beginning of each frame, once the player has chosen a server, and LastUpdate at the end.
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
