#pragma once

constexpr int moonPalace = 102;  // the id of this festival in huodongData
