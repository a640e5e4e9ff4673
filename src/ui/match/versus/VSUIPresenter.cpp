/*
 * Holds the objects of the versus board and shows or hides them for the controller. SetModelActive
 * picks the two-sided or the survival part, then AddPointToList turns the scene's hierarchy into
 * numbered lists of places and pictures. From then on a side and an index name both a place and
 * its picture, so the order of the children in the scene decides who stands where.
 * HideUnusedPlaces belongs after the last card.
 */
#include "ui/match/versus/VSUIPresenter.h"

#include <cmath>

#include "data/records/battles/Survival.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/tween/Tweens.h"
#include "foundation/events/NotificationCenter.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::VS {

namespace {

// The field of view for the known proportion (width to height) that is nearest to this one.
float FieldOfView(float aspect) {
    struct Size {
        float aspect, view;
    };
    // The narrower the screen, the wider the view. A proportion of 1.6 is 0.1 away from 1.5 and
    // about 0.18 from 1.777, so it gets 69; anything wider than the last entry gets 60.
    constexpr Size kSizeDic[]{{1.3333334f, 76}, {1.5f, 69}, {1.7773722f, 60}};
    const Size* nearest = kSizeDic;
    for (const Size& size : kSizeDic)
        if (std::abs(size.aspect - aspect) < std::abs(nearest->aspect - aspect)) nearest = &size;
    return nearest->view;
}

// Objects with the parent's name are no places: they only arrange them.
void CollectPlaces(const Object& above, const std::string& parent, std::vector<Ref<Object>>& places) {
    // Goes depth first, each object before its children. Under "top", a child "a" and a group
    // "top" with "b" and "c" give a, b, c. An inactive child is left out with all that is below
    // it.
    for (const Ref<Object>& child : above.Children()) {
        if (!child->IsActive()) continue;
        if (child->Name() != parent) places.push_back(child);
        CollectPlaces(*child, parent, places);
    }
}

std::vector<Ref<Engine::Image>> CollectPictures(const Object& holder) {
    std::vector<Ref<Engine::Image>> pictures = holder.GetAllInChildren<Engine::Image>();
    // All start hidden; ShowTank turns on just those that are used.
    for (const Ref<Engine::Image>& picture : pictures)
        picture->GetObject()->SetActive(false);
    return pictures;
}

} // namespace

void VSUIPresenter::Initialize() {
    const Engine::Screen& screen = GetWorld().Part<Engine::Screen>();
    // Divided as floats: whole numbers would make 1 of 1920 / 1080.
    camera3D->fieldOfView =
        FieldOfView(static_cast<float>(screen.Width()) / static_cast<float>(screen.Height()));
}

void VSUIPresenter::SetModelActive(std::int32_t mode) {
    // The background belongs to this one mode, while the places below serve all survival modes.
    survialBg->SetActive(mode == BattleModeId::Survival);
    const bool isSurvival = IsSurvival(mode);
    for (const auto& part : {survialTranParent, survialTankTran})
        part->SetActive(isSurvival);
    for (const auto& part : {topIconParent, bottomIconParent, team2DObj, opponent2DObj, bg1Obj, bg2Obj})
        part->SetActive(!isSurvival);
}

void VSUIPresenter::AddPointToList() {
    const auto collect = [](const Ref<Object>& parent, Places& places) {
        places.clear();
        CollectPlaces(*parent, parent->Name(), places);
    };
    collect(topIconParent, leftTeamList);
    collect(bottomIconParent, rightTeamList);
    collect(survialTranParent, survialTeamList);
    teamImgList = CollectPictures(*team2DObj);
    oppoentImgList = CollectPictures(*opponent2DObj);
    survialImgList = CollectPictures(*survialTankTran);
}

const VSUIPresenter::Places& VSUIPresenter::PlacesOf(Side side) const {
    return side == Side::Left ? leftTeamList : side == Side::Right ? rightTeamList : survialTeamList;
}

const VSUIPresenter::Pictures& VSUIPresenter::PicturesOf(Side side) const {
    return side == Side::Left ? teamImgList : side == Side::Right ? oppoentImgList : survialImgList;
}

Ref<Object> VSUIPresenter::Place(Side side, std::size_t index) const {
    const Places& places = PlacesOf(side);
    return index < places.size() ? places[index] : nullptr;
}

void VSUIPresenter::ShowTank(Side side, std::size_t index, const Ptr<Engine::Sprite>& picture) {
    const Pictures& pictures = PicturesOf(side);
    // There may be fewer pictures than places; a card without a picture is fine.
    if (index >= pictures.size()) return;
    pictures[index]->GetObject()->SetActive(true);
    pictures[index]->SetSprite(picture);
    // Takes its size from the sprite, so it has to follow SetSprite.
    pictures[index]->SetNativeSize();
}

void VSUIPresenter::HideUnusedPlaces() {
    for (const Side side : {Side::Left, Side::Right})
        for (std::size_t i = 0; i < PlacesOf(side).size(); ++i) {
            const bool isUsed = Place(side, i)->ChildCount() > 0;
            Place(side, i)->SetActive(isUsed);
            // The picture's parent is switched, not the picture, so the whole slot goes along with
            // its place.
            if (i < PicturesOf(side).size()) PicturesOf(side)[i]->GetObject()->Parent()->SetActive(isUsed);
        }
}

void VSUIPresenter::ShowBoss(const Ptr<Engine::Sprite>& picture) {
    bossImg->SetSprite(picture);
    bossImg->SetNativeSize();
}

void VSUIPresenter::FlyMvpTo(const Ref<Object>& mark) {
    mvpTran->SetActive(true);
    // The target is the mark's position at the start of the flight. The mark itself appears only
    // at the end, when the flying sign is hidden, so the two aren't seen together.
    Engine::Tweens::MoveInWorld(mvpTran, mark->Position(), {.seconds = 0.2f, .atEnd = [this, mark] {
                                                                mvpTran->SetActive(false);
                                                                mark->SetActive(true);
                                                            }});
}

void VSUIPresenter::OnDestroy() {
    // The camera is handed over by notification, so that the camera stack lets go of it when the
    // board goes.
    NotificationCenter::DefaultCenter().PostNotification("RemoveCameraFromStack", camera3D);
}

} // namespace Client::UI::VS
