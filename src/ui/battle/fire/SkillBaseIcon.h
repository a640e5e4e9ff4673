#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "rules/records/Skill.h"
#include "ui/helpers/PlakAtlas.h"

// Base of the buttons and icons of the own tank's skills.
class SkillBaseIcon : public Engine::Component {
public:
    const Ptr<PlakAtlas>& SkillAtlas() const; // the pictures of skills

    virtual void InitSkillData(const Ptr<Skill>& /*skill*/) {}
    virtual void SetSkillDownTime(float /*seconds*/) {}
    virtual void ShowSkillHighlight(bool /*on*/) {}

private:
    mutable Ptr<PlakAtlas> skillAtlas;
};
