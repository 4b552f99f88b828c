#pragma once

#include "ui/OlderPanel.h"

// The game's guide, a page of the web.
class WebPanel final : public OlderPanel<WebPanel> {};
