/*
 * Draws an expression's icon, its lock or selection mark, and the cooldown over it. The controller
 * reads the id and status back from here, so these calls change state as well as looks.
 */
#include "ui/social/expression/ExpressionIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/tween/Tweens.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Expression {

void ExpressionIconPresenter::ShowExpression(std::int32_t itemId) {
    expressionId = itemId;
    imgIcon->SetSprite(ClientExtensions::GetSprite(*ConfigManager::Instance()->GetItem(itemId)));
    // Comes after the sprite is set, because the size is taken from that sprite.
    imgIcon->SetNativeSize();
}

void ExpressionIconPresenter::ShowStatus(ExpressionStatus status, const std::string& source) {
    myStatus = status;
    const bool isLocked = status == ExpressionStatus::Unlock;
    objLock->SetActive(isLocked);
    objSelect->SetActive(status == ExpressionStatus::Select);
    ClientExtensions::ChangeImageGray(imgIcon, isLocked);
    txtSourceCome->SetText(source);
}

void ExpressionIconPresenter::StartCd() {
    // An earlier run must not go on, or its end would hide the overlay in the middle of the new
    // cooldown.
    Engine::Tweens::Stop(imgCd);
    // The overlay's active flag is the cooldown itself: IsInCd reads nothing else.
    imgCd->GetObject()->SetActive(true);
    Engine::Tweens::Fill(imgCd, 0, {.seconds = 2, .ease = Engine::Ease::Linear, .atEnd = [this] {
                                        // Refilled at the end, so that the next run starts from a
                                        // full overlay. From 1, the fill is at a half after one
                                        // second.
                                        imgCd->SetFill(1);
                                        imgCd->GetObject()->SetActive(false);
                                    }});
}

} // namespace Client::UI::Expression
