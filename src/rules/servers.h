#pragma once

// The zone of the newest game servers, in ServerConfigData::applicationType.
constexpr int newestZone = 3;

// The only game server that the reviewers of an app store see.
constexpr int reviewServer = 201;
