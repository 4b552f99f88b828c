#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

enum class SeverPlatForm;
namespace GameServerMessage {
struct TosSetActorInfo;
}

// Players of the games before this one bring along what they had there.
namespace OldSaves {

// Set for each build: where the game servers take in the saves of other areas.
inline int transferPort = 77;

// Points for what an old role had. The service knows who asks by his login.
void PostZanZhuZhuanyi(int oldActorID, int oldServerID);

// Logs in with an old account of that area and hands its save to this server. Then the game ends,
// because the next login finds another player.
void PostZhuanYiDataLoginInfo(SeverPlatForm area, const std::string& userName,
                              const std::string& password, const std::string& url);

// Fetches the save of an old account and puts it in the place of the present role.
void PostGetDataZhuanyi(const std::string& uid);

// What the server is told of a save.
GameServerMessage::TosSetActorInfo ReadOldSave(const nlohmann::json& save);

}  // namespace OldSaves
