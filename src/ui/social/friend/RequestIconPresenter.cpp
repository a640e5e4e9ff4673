/*
 * Displays one player in a list, with either a request button or a pair of buttons to accept and
 * refuse.
 */
#include "ui/social/friend/RequestIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Friend {

// Sets every widget anew, including the cover and the button's text, so an entry that ShowAsked
// has changed can be used for another player.
void RequestIconPresenter::Show(const Pb::PlayerInfo& player, const std::string& description, bool isToAsk) {
    headIconImg->SetSprite(ClientUtil::GetAvatarSprite(player.avatar()));
    lvTxt->SetText(std::to_string(ConfigManager::Instance()->GetPlayerRank(player.experience())));
    nameTxt->SetText(player.name());
    tokenNumTxt->SetText(std::to_string(player.cups()));
    dexTxt->SetText(description);
    dexTxt->GetObject()->SetActive(!description.empty()); // without it the name stands in the middle
    requestTxt->SetText(Engine::Phrases::Get("L159-SendFriendRequest"));
    blackObj->SetActive(false);
    RequestObj->SetActive(isToAsk);
    AcceptObj->SetActive(!isToAsk);
    RefuseObj->SetActive(!isToAsk);
}

// Call it after Show, which would undo it.
void RequestIconPresenter::ShowAsked() {
    requestTxt->SetText(Engine::Phrases::Get("L160-RendyFriendRequest"));
    blackObj->SetActive(true);
}

} // namespace Client::UI::Friend
