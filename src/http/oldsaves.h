#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

enum class SeverPlatForm;
namespace GameServerMessage {
struct TosSetActorInfo;
}

// Transfers what a player owned in earlier versions of the game to his present role.
namespace OldSaves {

// The port of the game server that receives the data of old accounts. Only tests change it.
inline int transferPort = 77;

void PostZanZhuZhuanyi(int oldActorID, int oldServerID);
void PostZhuanYiDataLoginInfo(SeverPlatForm area, const std::string& userName,
                              const std::string& password, const std::string& url);
void PostGetDataZhuanyi(const std::string& uid);
GameServerMessage::TosSetActorInfo ReadOldSave(const nlohmann::json& save);

}  // namespace OldSaves
