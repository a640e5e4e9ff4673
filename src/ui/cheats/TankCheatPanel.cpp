/*
 * Lists the player's tanks as "name_id", reads the id back from the chosen caption, and rewrites
 * the tank's skills on the client when "CheatCallBack" is posted. Derived panels set tankId before
 * they send, and supply the skills through NewSkills.
 */
#include "ui/cheats/TankCheatPanel.h"

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"

void TankCheatPanel::OnCreate() {
    NotificationCenter::DefaultCenter().AddObserver(this, "CheatCallBack", &TankCheatPanel::CheatCallBack);
}

void TankCheatPanel::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void TankCheatPanel::ShowDropDown() {
    std::vector<std::string> tanks;
    for (const auto& [id, tank] : PlayerData::Instance().ItemEntities->TankDict()) {
        const Ptr<TankPrototype> record = tank->Prototype();
        tanks.push_back(Engine::Format("{0}_{1}", record->Name, record->Id));
    }
    dropdown->AddOptions(tanks);
}

void TankCheatPanel::CloseUI() { GetObject()->SetActive(false); }

std::int32_t TankCheatPanel::ChosenTank() const {
    // For "T_34_12" the last underscore stands before 12, so 12 is returned.
    const std::string& caption = dropdown->ChosenText();
    // The id stands last; the name may have underscores of its own.
    return std::stoi(caption.substr(caption.rfind('_') + 1));
}

void TankCheatPanel::CheatCallBack() {
    // Zero means that this panel has sent nothing yet, so the answer belongs to another one.
    if (tankId <= 0) return;
    const Ptr<TankEntity> tank = PlayerData::Instance().ItemEntities->TankDict().At(tankId);
    // The old skills go first, so the new list replaces them, each at level 1.
    tank->Skills().Clear();
    for (const std::int32_t skill : NewSkills(*tank->Prototype())) {
        Pb::TankSkill& own = *tank->Skills().Add();
        own.set_skill_id(skill);
        own.set_level(1);
    }
}
