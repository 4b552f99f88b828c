#pragma once

constexpr int greetingsOfNewYear = 5;  // that bring an envelope, each day
