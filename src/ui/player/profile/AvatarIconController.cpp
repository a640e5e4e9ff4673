/*
 * Draws one avatar cell with its picture, its marks for being in use, locked or selected, and
 * passes a click to the callback given with the data.
 */
#include "ui/player/profile/AvatarIconController.h"

#include <utility>

#include "engine/sound/Sounds.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::GrowthRoad {

void AvatarIconController::SetAvatarData(const Ptr<AvatarPrototype>& avatar, bool unlocked,
                                         std::int32_t selectedId, ClickAvatar callback) {
    avartPropt = avatar;
    isOwn = unlocked;
    OnAvatarClick = std::move(callback);
    const std::int32_t inUse = PlayerData::Instance().Info()->avatar();
    headImg->SetSprite(ClientUtil::GetSprite("avatar", avatar->Icon));
    curSelectObj->SetActive(avatar->Id == inUse);
    // With avatar 7 in use, a selectedId of 0 frames 7, while 12 frames 12.
    selectImg->GetObject()->SetActive(avatar->Id == (selectedId < 1 ? inUse : selectedId));
    notOpenObj->SetActive(!unlocked);
}

void AvatarIconController::OnFrameClick() {
    if (OnAvatarClick) OnAvatarClick(avartPropt, this);
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::UnLockAvatar);
    // Shown after the callback, which may hide the frame of another cell.
    selectImg->GetObject()->SetActive(true);
}

} // namespace Client::UI::GrowthRoad
