#pragma once

// What leads a beginner: his guides, and the buttons that open as he grows.
void RegisterGuides();
void RegisterNewcomers();
