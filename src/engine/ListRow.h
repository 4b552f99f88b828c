#pragma once

#include "engine/Component.h"

// Marks a row of a list. The row can show another item after a tap.
class ListRow final : public Component {};
