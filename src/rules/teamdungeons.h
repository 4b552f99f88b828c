#pragma once

// The page of team dungeons shows a card for each dungeon whose id is between firstTeamDungeon and
// lastTeamDungeonWithCard. Teams enter all other dungeons from the map.
constexpr int firstTeamDungeon = 10001, lastTeamDungeonWithCard = 10005;
// The spirit servant can fight for the player in all team dungeons up to this id. For dungeons with
// higher ids, the server sends a list of those that the servant can enter.
constexpr int lastTeamDungeonKnownToClient = 10007;

constexpr int seatsOfRoom = 3;  // players in a team
