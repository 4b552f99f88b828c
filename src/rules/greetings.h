#pragma once

constexpr int greetingsOfNewYear = 5;  // a day; each brings a red envelope
