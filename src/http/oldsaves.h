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

// Requests the points that the player gets for his old role on another server.
void PostZanZhuZhuanyi(int oldActorID, int oldServerID);

// Replaces the player's role by an old one from another server area, then ends the game.
void PostZhuanYiDataLoginInfo(SeverPlatForm area, const std::string& userName,
                              const std::string& password, const std::string& url);

// Requests the save of an old account and replaces the present role with it.
void PostGetDataZhuanyi(const std::string& uid);

// Converts a save into the message that replaces the role.
GameServerMessage::TosSetActorInfo ReadOldSave(const nlohmann::json& save);

}  // namespace OldSaves
