/*
 * Shows a new name at once and takes it back when the server refuses it. Send keeps the agreed
 * name and counts the request, and the two observers count the answers down. An answer that comes
 * while nothing is open is ignored.
 */
#include "ui/match/tutorial/NickNameRequest.h"

#include "data/records/Enumerations.h"
#include "foundation/events/NotificationCenter.h"
#include "proto/player.pb.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"

namespace Client::UI::Newbie {

NickNameRequest::NickNameRequest(std::function<void(const std::string&)> show) : show(std::move(show)) {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "PickUpNameSuccess", &NickNameRequest::OnAccepted);
    center.AddObserver(this, "NewbieStepRefused", &NickNameRequest::OnRefused);
}

NickNameRequest::~NickNameRequest() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void NickNameRequest::Send(const std::string& name) {
    if (OnlineManager::IsConnected()) { // otherwise the request only tells the player so
        // Only the first open request saves the agreed name, as the record holds an unconfirmed
        // one afterwards. If B and C are sent after A, two refusals bring back A.
        if (unanswered++ == 0) agreed = PlayerData::Instance().Info()->name();
        Hold(name);
    }
    const Ptr<Pb::NameNation> record = MakePtr<Pb::NameNation>();
    record->set_name(name);
    record->set_nation("CN");
    ServiceUtil::DoNewbieStep(static_cast<std::int32_t>(ClientNewbieStep::PickNickName), record);
}

void NickNameRequest::Hold(const std::string& name) const {
    PlayerData::Instance().Info()->set_name(name);
    if (show) show(name);
}

// The session has already written the name into the player's record.
void NickNameRequest::OnAccepted() {
    if (unanswered == 0) return;
    --unanswered;
    agreed = PlayerData::Instance().Info()->name();
}

void NickNameRequest::OnRefused() {
    if (unanswered == 0) return;
    --unanswered;
    // An earlier refusal must not replace a newer name that still waits for its answer.
    if (unanswered == 0) Hold(agreed);
}

} // namespace Client::UI::Newbie
