/*
 * Fills four small table holders through ConfigReader in their constructors, so each is ready as
 * soon as it exists. The one look-up here reads the popup property map and logs a miss.
 */
#include "data/config/NoticeConfigs.h"

#include "data/config/ConfigReader.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

PopupConfig::PopupConfig() {
    Popups = ConfigReader::LoadPopupPrototypes();
    // The reader gets the whole object, so it runs in the body, when all members are constructed
    // and Popups is filled.
    PopupProperties = ConfigReader::LoadPopupPropertyPrototypes(*this);
}

Ptr<PopupPropertyPrototype> PopupConfig::GetPopupProperty(std::int32_t popupPropertyId) const {
    const Ptr<PopupPropertyPrototype> property = Util::GetValueOrDefault(PopupPropertyDict, popupPropertyId);
    if (!property) logger->ErrorFormat("GetPopupProperty failed, invalid id:[{0}]", popupPropertyId);
    return property;
}

MarqueeConfig::MarqueeConfig() { Marquees = ConfigReader::LoadMarquees(*this); }

LocalPushConfig::LocalPushConfig() { PushList = ConfigReader::LoadLocalPushPrototypes(*this); }

RandomNameConfig::RandomNameConfig() : RandomNames(ConfigReader::LoadRandomNamePrototypes()) {}

} // namespace Corvane::Ironvale::Common::Prototype
