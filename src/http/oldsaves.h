#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

enum class SeverPlatForm;
namespace GameServerMessage {
struct TosSetActorInfo;
}

// Transfers what a player owned in earlier versions of the game to his present role.
namespace OldSaves {

// The port at which the game servers accept old saves. It is set for each build.
inline int transferPort = 77;

// Requests the transfer points that the player gets for an old role on another server. He can buy
// items with them. The service recognizes him by his login.
void PostZanZhuZhuanyi(int oldActorID, int oldServerID);

// Logs in to an old account of another server area, and sends its save to the present server. Then
// the game ends, because the save has replaced the player's role.
void PostZhuanYiDataLoginInfo(SeverPlatForm area, const std::string& userName,
                              const std::string& password, const std::string& url);

// Requests the save of an old account and replaces the present role with it.
void PostGetDataZhuanyi(const std::string& uid);

// Converts a save into the message that replaces the role.
GameServerMessage::TosSetActorInfo ReadOldSave(const nlohmann::json& save);

}  // namespace OldSaves
