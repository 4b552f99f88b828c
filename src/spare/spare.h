#pragma once

// Pages that can be opened by their names, though nothing does yet.
void RegisterSpare();
