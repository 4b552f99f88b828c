/*
 * Owns the one NetRunTime and drives it through each frame. Replies are handled before the
 * services update, and queued requests go out after the services' last update. While
 * NetRunTime::Inst is null, the network steps do nothing.
 */
#include "net/NetRunTime.h"

namespace Varne {

static std::unique_ptr<NetRunTime> runtime;

void Network::InitModule() {
  runtime = std::make_unique<NetRunTime>();
  SingletonManager::GetSingletonManager().AddSingleton(Singleton::s_NetRuntime, *runtime);
}

void Network::UnInitModule() {
  // Must come before reset(), which destroys the object that was registered.
  SingletonManager::GetSingletonManager().RemoveSingleton(Singleton::s_NetRuntime);
  runtime.reset();
}

void Network::PreUpdate(float fTime, float fElsp) {
  if (NetRunTime::Inst) NetRunTime::Inst->SingletonBeforeUpdate(fTime, fElsp);
}

void Network::Update(float fTime, float fElsp) {
  if (NetRunTime::Inst) NetRunTime::Inst->SingletonUpdate(fTime, fElsp);
}

void Network::LastUpdate(float fTime, float fElsp) {
  if (NetRunTime::Inst) NetRunTime::Inst->SingletonAfterUpdate(fTime, fElsp);
}

}  // namespace Varne

using Varne::Network;
using Varne::SingletonManager;

// Handles the server's messages first, so that the services notice them in the same frame.
void GameUpdate::Running(float fTime, float fElsp) {
  SingletonManager& services = SingletonManager::GetSingletonManager();
  Network::PreUpdate(fTime, fElsp);
  services.PreUpdate(fTime, fElsp);
  services.Update(fTime, fElsp);
  Network::Update(fTime, fElsp);
}

// The services go first, so that requests they queue here still leave in this frame:
// SingletonAfterUpdate hands the whole queue to the connection.
void GameUpdate::LastUpdate(float fTime, float fElsp) {
  SingletonManager::GetSingletonManager().LastUpdate(fTime, fElsp);
  Network::LastUpdate(fTime, fElsp);
}
