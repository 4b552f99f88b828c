#pragma once

// The first dungeons for teams. Up to lastTeamDungeonWithCard they have a card on the page of team
// dungeons, and ask for a level. All others stand on the map.
constexpr int firstTeamDungeon = 10001, lastTeamDungeonWithCard = 10005;
// The spirit servant offers the dungeons up to this one to everybody, and further ones when the
// server says that they are open to the player.
constexpr int lastTeamDungeonOfServant = 10007;

constexpr int seatsOfRoom = 3;  // players in a team
