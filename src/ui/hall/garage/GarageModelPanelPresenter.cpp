/*
 * Builds a strip with one icon for each look of a tank and moves the mark along it.
 * SetLevelUpModelList fills modeList before it hands the looks to the icons, because the marked
 * icon calls back into CheckArrow, which reads the size of modeList and stores mySelectIndex. The
 * arrows go through ClickIcon to the neighbouring icon, which then acts as if it had been tapped
 * itself.
 */
#include "ui/hall/garage/GarageModelPanelPresenter.h"

#include "engine/templates/Template.h"

using namespace Engine;

namespace Client::UI::Garage {

namespace {

std::string KeyOf(const SubTankPrototype& level, ComponentType type) {
    const Ptr<TankComponentPrototype> part = level.GetComponent(type);
    return part ? part->Keyname : "";
}

} // namespace

void GarageModelPanelPresenter::SetLevelUpModelList(const Ptr<TankPrototype>& tank, std::int32_t level) {
    modeList.clear();
    std::string hull, gun;
    int marked = 0;
    for (const Ptr<SubTankPrototype>& each : tank->UpgradeableTanks) {
        const std::string nextHull = KeyOf(*each, ComponentType::Hull),
                          nextGun = KeyOf(*each, ComponentType::Gun);
        // A level with the same hull and gun as the one before it adds no icon. The first level is
        // kept even if both its keys are empty and so equal the starting values.
        if (!modeList.empty() && nextHull == hull && nextGun == gun) continue;
        hull = nextHull, gun = nextGun;
        // The last look in the list that starts at or below the level wins: with looks from levels
        // 1, 4 and 7, level 5 marks index 1.
        if (each->Level <= level) marked = static_cast<int>(modeList.size());
        modeList.push_back(each);
    }

    for (const auto& icon : ListModel)
        icon->GetObject()->SetActive(false);
    for (std::size_t i = 0; i < modeList.size(); ++i) {
        // Icons are made when they run out and are reused later. The name has to be there before
        // SetData, since marking the icon reads its index from it.
        if (i == ListModel.size()) {
            const Ref<Object> made =
                Instantiate(objCellModelItem->GetObject(), objCellModelItem->GetObject()->Parent());
            made->SetName(std::to_string(i));
            made->SetActive(true);
            ListModel.push_back(made->Get<GarageModelItemController>());
        }
        ListModel[i]->GetObject()->SetActive(true);
        ListModel[i]->SetData(tank, *modeList[i], static_cast<int>(i) == marked);
    }
}

void GarageModelPanelPresenter::CheckArrow(int index) {
    mySelectIndex = index;
    objLeftArrow->SetActive(index > 0);
    objRightArrow->SetActive(index + 1 < static_cast<int>(modeList.size()));
}

void GarageModelPanelPresenter::ClickIcon(int index) {
    if (index >= 0 && index < static_cast<int>(modeList.size()))
        ListModel[static_cast<std::size_t>(index)]->Presenter().ClickIcon();
}

} // namespace Client::UI::Garage
