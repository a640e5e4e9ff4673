#include "ui/framework/tips/TipsUIPresenter.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI {

void TipsUIPresenter::ShowTips(std::string_view text) {
    tipsObj->SetActive(true);
    tipsTxt->SetText(text);
    constexpr float kShortest = 1.5f, kLongest = 4, kPerLetter = 0.06f;
    const auto letters = static_cast<float>(ClientUtil::GetCharacterLength(text));
    CancelCalls("Hide");
    CallLater("Hide", std::clamp(letters * kPerLetter, kShortest, kLongest), [this] { Send("close"); });
}

} // namespace Client::UI
