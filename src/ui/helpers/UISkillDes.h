#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"

namespace Client {

// A figure of a skill as its description lists it.
struct UISkillDes {
    UISkillDes() = default;
    UISkillDes(std::string name, std::string fullText);

    std::string TrueName;
    std::string FullValue; // may end with a coloured part: what the next level adds
    std::string KeyValue;  // without that part
};

using SkillFigures = Engine::OrderedMap<std::int32_t, std::vector<UISkillDes>>; // by skill id

} // namespace Client
