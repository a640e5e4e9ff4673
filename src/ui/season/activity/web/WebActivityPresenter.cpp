/*
 * Starts loading an activity's background picture into an image that the panel may lack, in which
 * case nothing is requested.
 */
#include "ui/season/activity/web/WebActivityPresenter.h"

#include "program/GameImageLoaderManager.h"

namespace Client::UI::Activity {

void WebActivityPresenter::SetActivityBgImg(const ActivityPrototype& activity) {
    if (bgImg)
        GameImageLoaderManager::instance->LoaderSpriteByPath(bgImg, activity.Id, activity.PicUrl,
                                                             LoaderType::Activity);
}

} // namespace Client::UI::Activity
