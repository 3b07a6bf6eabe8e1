#pragma once

#include "constants/Colours.h"
#include "constants/Fonts.h"
#include "constants/Languages.h"
#include "constants/RelayTypes.h"
#include "constants/ScreenSizes.h"
#include "constants/ServerRegions.h"

namespace game {

// The application's own id, as the stores know it.
inline constexpr const char* PACKAGE_NAME = "com.vandrell.games.RVK";

}  // namespace game
