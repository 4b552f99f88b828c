#pragma once

constexpr int greetingsOfNewYear = 5;  // so many New Year greetings a day bring a red envelope
