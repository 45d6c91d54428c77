#pragma once

// The precompiled header of the game: the framework's headers that nearly every file needs. Never one of the game's.

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/canvas/Keypad.h"
#include "app/canvas/Keys.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/TouchOption.h"
#include "base/java/Vector.h"
#include "base/runtime/Log.h"
#include "codec/StreamUtil.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "core/Ref.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"
#include "text/font/Font.h"
#include "text/language/Language.h"
#include "text/layout/TextLayout.h"
