#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::VS {

class VSUIPresenter : public PanelPresenter {
public:
    enum class Side { Left, Right, Survival };

    void Initialize() override;

    // Before anything stands on the board. Modes are BattleModeIds.
    void SetModelActive(std::int32_t mode);
    void AddPointToList();

    // None beyond the last place.
    Engine::Ref<Engine::Object> Place(Side side, std::size_t index) const;
    void ShowTank(Side side, std::size_t index, const Ptr<Engine::Sprite>& picture);
    // The columns move together around what is left.
    void HideUnusedPlaces();

    const Engine::Ref<Engine::Object>& BossParent() const { return bossParent; }
    void ShowBoss(const Ptr<Engine::Sprite>& picture);
    void FlyMvpTo(const Engine::Ref<Engine::Object>& mark); // which is shown when it arrives

protected:
    void OnDestroy() override;

private:
    using Places = std::vector<Engine::Ref<Engine::Object>>;
    using Pictures = std::vector<Engine::Ref<Engine::Image>>;
    const Places& PlacesOf(Side side) const;
    const Pictures& PicturesOf(Side side) const;

    Engine::Ref<Engine::Object> topIconParent, bottomIconParent, survialTranParent;
    Engine::Ref<Engine::Object> team2DObj, opponent2DObj, survialTankTran; // tanks over the cards
    Engine::Ref<Engine::Object> survialBg, bg1Obj, bg2Obj;
    Engine::Ref<Engine::Object> bossParent;
    Engine::Ref<Engine::Image> bossImg;
    Engine::Ref<Engine::Object> mvpTran;
    Engine::Ref<Engine::Camera> camera3D;

    Places leftTeamList, rightTeamList, survialTeamList;
    Pictures teamImgList, oppoentImgList, survialImgList;
};

} // namespace Client::UI::VS
