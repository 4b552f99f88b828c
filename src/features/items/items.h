#pragma once

// The bag, the sheet of one item, and selling.
void RegisterItems();
void RegisterItemToRead();  // a part of it
