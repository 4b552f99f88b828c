#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

enum class SeverPlatForm;
namespace GameServerMessage {
struct TosSetActorInfo;
}

// Transfers what a player owned in earlier versions of the game to his present role.
namespace OldSaves {

// The port of the game server to which the client sends the saved data of an old account. Only
// tests change it.
inline int transferPort = 77;

// Requests points for what the player has paid on another server. He can spend these points in a
// shop.
void PostZanZhuZhuanyi(int oldActorID, int oldServerID);

// Logs in to the player's old account in the server area `area`, and replaces his present role by
// the one that is saved there. Then the game closes, because he must log in again.
void PostZhuanYiDataLoginInfo(SeverPlatForm area, const std::string& userName,
                              const std::string& password, const std::string& url);

// Replaces the player's present role by the one from his account in an earlier version of the game.
// `uid` is the id of this account. Nothing calls this function yet.
void PostGetDataZhuanyi(const std::string& uid);

// Converts the saved data of an old role into TosSetActorInfo, the request that replaces the
// player's present role.
GameServerMessage::TosSetActorInfo ReadOldSave(const nlohmann::json& save);

}  // namespace OldSaves
