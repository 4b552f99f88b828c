#pragma once

// Names of scenes.
constexpr char loginScene[] = "001";
constexpr char gameScene[] = "003";
