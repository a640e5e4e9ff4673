/*
 * Shows the damage of a hit with a picture for its kind, fades it out and then switches the icon
 * off. SetAngle turns the icon independently of that.
 */
#include "ui/battle/signs/SourceIconPresenter.h"

#include "battle/SideColors.h"
#include "engine/core/Format.h"
#include "engine/tween/Tweens.h"
#include "proto/battle_event.pb.h"

using Engine::Graphic;
using Engine::Ref;
using Engine::Tweens;

namespace Client::UI::Battle {

void SourceIconPresenter::SetDamageNum(std::int32_t damage, float seconds, std::function<void()> atEnd,
                                       std::int32_t breakdown) {
    // An earlier hit's pending end would otherwise switch off the icon in the middle of the new
    // number.
    Tweens::Stop(GetObject());
    damageNumTxt->SetText(Engine::Format("{0}", damage));
    img->SetSprite(GetSpriteByKillType(breakdown));
    for (const Ref<Graphic>& part :
         {Ref<Graphic>(damageNumTxt), Ref<Graphic>(img), Ref<Graphic>(shieldImg)}) {
        Tweens::Stop(part);
        part->SetAlpha(1);
        Tweens::Alpha(part, 0, {.seconds = seconds, .delay = 1});
    }
    // The end waits for the one second of delay plus the fade: with seconds at 0.5 it comes after
    // 1.5.
    Tweens::Later(GetObject(), 1 + seconds, [this, atEnd = std::move(atEnd)] {
        if (atEnd) atEnd();
        GetObject()->SetActive(false);
    });
}

void SourceIconPresenter::HideNumber() {
    // A fade still running would set the alpha again after the next line.
    Tweens::Stop(Ref<Graphic>(damageNumTxt));
    damageNumTxt->SetAlpha(0);
}

const Ptr<Engine::Sprite>& SourceIconPresenter::GetSpriteByKillType(std::int32_t breakdown) {
    switch (breakdown) {
    case Pb::NoBreakdown: shieldImg->SetColor({1, 0.9372549f, 0.52156866f}); return sourceImgArr.at(2);
    case Pb::Breakdwon: shieldImg->SetColor(kEnemyColor); return sourceImgArr.at(1);
    case Pb::JumpBomb: shieldImg->SetColor({0.7529412f, 0.7529412f, 0.7529412f}); return sourceImgArr.at(0);
    // The shield keeps its last colour here.
    default: return sourceImgArr.at(0);
    }
}

void SourceIconPresenter::SetAngle(float degrees) {
    GetObject()->SetLocalEuler({0, 0, degrees});
    // The opposite turn keeps number and shield upright: 30 degrees on the icon and -30 on them
    // add up to 0.
    damageNumTxt->GetObject()->SetLocalEuler({0, 0, -degrees});
    shieldImg->GetObject()->SetLocalEuler({0, 0, -degrees});
}

} // namespace Client::UI::Battle
