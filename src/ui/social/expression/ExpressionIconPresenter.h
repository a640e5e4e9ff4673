#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Expression {

enum class ExpressionStatus : std::int32_t {
    Normal = 0,
    Select = 1, // taken into battle
    Unlock = 2  // not owned yet
};

class ExpressionIconPresenter : public PanelPresenter {
public:
    void ShowExpression(std::int32_t itemId);
    // The source tells where a locked expression comes from.
    void ShowStatus(ExpressionStatus status, const std::string& source = "");
    void StartCd();

    std::int32_t ExpressionId() const { return expressionId; }
    ExpressionStatus Status() const { return myStatus; }
    bool IsInCd() const { return imgCd->GetObject()->IsActive(); }

    void OnIconClick() { Send("icon"); }

private:
    Engine::Ref<Engine::Object> objLock, objSelect;
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<Engine::Image> imgCd; // over the icon while it can't be sent again
    Engine::Ref<Engine::Text> txtSourceCome;
    ExpressionStatus myStatus = ExpressionStatus::Normal;
    std::int32_t expressionId = 0;
};

} // namespace Client::UI::Expression
