#pragma once

constexpr int greetingsOfNewYear = 5;  // how many greetings a day bring a red envelope
