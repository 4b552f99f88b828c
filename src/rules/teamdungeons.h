#pragma once

// Dungeons for several players begin with these. The first ones have cards, and ask for a level;
// all others stand on the map.
constexpr int firstTeamDungeon = 10001, lastTeamDungeonWithCard = 10005;
// The spirit servant knows those up to this one by himself, and is told which others are open.
constexpr int lastTeamDungeonOfServant = 10007;

constexpr int seatsOfRoom = 3;  // where a team gathers for one of them
