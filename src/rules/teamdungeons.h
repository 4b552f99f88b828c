#pragma once

// Ids of dungeons for teams. Those up to lastTeamDungeonWithCard are listed on the page of team
// dungeons and require a level. The others are entered from the map.
constexpr int firstTeamDungeon = 10001, lastTeamDungeonWithCard = 10005;
// A spirit servant can always be sent to the dungeons up to this one. He can be sent to the others
// when the server says that they are open to the player.
constexpr int lastTeamDungeonOfServant = 10007;

constexpr int seatsOfRoom = 3;  // players in a team
