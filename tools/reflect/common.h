#pragma once

// Our own headers that many sources include and that take long to read. They are precompiled for the tool
// that makes methods patchable, and for the sources of session, screens, battle, services and tests: a change
// of one of them has all these read again.

#include "battle/session/BattleManager.h"
#include "data/config/BaseConfigManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchInput.h"
#include "foundation/effects/ParticleFX.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/TimerManager.h"
#include "foundation/util/Util.h"
#include "rules/BattlePlayer.h"
#include "rules/tank/TankObject.h"
#include "session/net/ClientManager.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/helpers/ClientUtil.h"
