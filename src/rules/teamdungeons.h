#pragma once

// The first and last dungeon on the page of team dungeons. Others are entered from the map.
constexpr int firstTeamDungeon = 10001, lastTeamDungeonWithCard = 10005;
// Up to this dungeon, the player can always send a spirit servant in his place.
constexpr int lastTeamDungeonOfServant = 10007;

constexpr int seatsOfRoom = 3;  // players in a team
