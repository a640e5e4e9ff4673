/*
 * Parses the JSON text of one garage heading into its lists of properties by part and its default
 * property.
 */
#include "data/config/JsonReading.h"
#include "data/records/tanks/TankTables.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

Ptr<TankPackageModule> TankPackageModule::Parse(Type mtype, std::string_view text) {
    try {
        const Json value = ParseJsonObject(text);
        const Ptr<TankPackageModule> module = MakePtr<TankPackageModule>();
        module->ModuleType = mtype;
        for (const Json& part : JsonAt(value, "modules"))
            module->AllProperties.push_back(
                {JsonWhole(JsonAt(part, "module-type")), Util::ToIntList(JsonAt(part, "properties"))});
        // A pair of part type and property id: [1, 36] stands for property 36 of part type 1.
        const Json& first = JsonAt(value, "default");
        module->DefaultProperty = {JsonWhole(first, 0), JsonWhole(first, 1)};
        return module;
    } catch (const std::exception& e) {
        // A std::exception thrown at any step above ends here and the half-filled module is
        // dropped, so callers get a whole one or none.
        logger->ErrorFormat("a tank package without its module {0}: {1}", static_cast<int>(mtype), e.what());
        return nullptr;
    }
}

} // namespace Corvane::Ironvale::Common::Prototype
