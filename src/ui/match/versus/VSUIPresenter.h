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

    // To be called before anything stands on the board. Modes are BattleModeIds.
    void SetModelActive(std::int32_t mode);
    void AddPointToList();

    // The place with this number; none beyond the last place.
    Engine::Ref<Engine::Object> Place(Side side, std::size_t index) const;
    void ShowTank(Side side, std::size_t index, const Ptr<Engine::Sprite>& picture);
    // Hides places without a card; the others move together.
    void HideUnusedPlaces();

    const Engine::Ref<Engine::Object>& BossParent() const { return bossParent; }
    void ShowBoss(const Ptr<Engine::Sprite>& picture);
    void FlyMvpTo(const Engine::Ref<Engine::Object>& mark); // shows the mark when the sign arrives there

protected:
    void OnDestroy() override;

private:
    using Places = std::vector<Engine::Ref<Engine::Object>>;
    using Pictures = std::vector<Engine::Ref<Engine::Image>>;
    const Places& PlacesOf(Side side) const;
    const Pictures& PicturesOf(Side side) const;

    Engine::Ref<Engine::Object> topIconParent, bottomIconParent, survialTranParent;
    Engine::Ref<Engine::Object> team2DObj, opponent2DObj, survialTankTran; // tanks shown over the cards
    Engine::Ref<Engine::Object> survialBg, bg1Obj, bg2Obj;
    Engine::Ref<Engine::Object> bossParent;
    Engine::Ref<Engine::Image> bossImg;
    Engine::Ref<Engine::Object> mvpTran;
    Engine::Ref<Engine::Camera> camera3D;

    Places leftTeamList, rightTeamList, survialTeamList;
    Pictures teamImgList, oppoentImgList, survialImgList;
};

} // namespace Client::UI::VS
