#pragma once

#include "ui/OlderPanel.h"

// Says that this client is too old, and where to get the new one.
class ClientVersionPanel final : public OlderPanel<ClientVersionPanel> {};
