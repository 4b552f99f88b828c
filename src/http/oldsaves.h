#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

enum class SeverPlatForm;
namespace GameServerMessage {
struct TosSetActorInfo;
}

// Lets players of the earlier games transfer what they had there.
namespace OldSaves {

// Set for each build: the port at which the game servers accept saves from other areas.
inline int transferPort = 77;

// Asks for the points that an old role is worth. The service knows the player by his login.
void PostZanZhuZhuanyi(int oldActorID, int oldServerID);

// Logs in with an old account of an area, and sends its save to this server. Then the game ends,
// because the next login finds another role.
void PostZhuanYiDataLoginInfo(SeverPlatForm area, const std::string& userName,
                              const std::string& password, const std::string& url);

// Fetches the save of an old account, which replaces the present role.
void PostGetDataZhuanyi(const std::string& uid);

// Converts a save into the message that replaces the role.
GameServerMessage::TosSetActorInfo ReadOldSave(const nlohmann::json& save);

}  // namespace OldSaves
