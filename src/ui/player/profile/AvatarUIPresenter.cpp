/*
 * Draws the type buttons and the details of the selected avatar, and turns a click on a type
 * button into a command carrying its type. Buttons are kept and reused: ClearTypes hides them and
 * empties typeDic, then each AddType takes the next one. Thus the first typeDic.size() entries of
 * btnTypeObjs are those in use, and SetBtnsSelect must run after the last AddType to style them
 * all.
 */
#include "ui/player/profile/AvatarUIPresenter.h"

#include <algorithm>
#include <array>

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Engine::Phrases;
using Engine::Ref;
using Engine::Text;

namespace Client::UI::GrowthRoad {

void AvatarUIPresenter::ClearTypes() {
    typeDic.clear();
    for (const Node& button : btnTypeObjs)
        button->SetActive(false);
}

void AvatarUIPresenter::AddType(AvatarType type, std::ptrdiff_t unlocked, std::ptrdiff_t all) {
    // The size of typeDic is the index of the next button: with 4 made and 2 shown, button 2 is
    // reused; with 4 shown, a fifth is copied.
    if (typeDic.size() == btnTypeObjs.size()) {
        btnTypeObjs.push_back(Engine::Instantiate(typeObj, typeBtnParentTran));
        ClientExtensions::ResetUI(btnTypeObjs.back());
    }
    const Node& button = btnTypeObjs[typeDic.size()];
    button->SetActive(true);
    SetAvatarTypeBtnData(button, type, unlocked, all);
    typeDic.push_back({button, type});
}

void AvatarUIPresenter::SetAvatarTypeBtnData(const Node& button, AvatarType type, std::ptrdiff_t unlocked,
                                             std::ptrdiff_t all) const {
    // Indexed by the value of the type, so the order must follow the enum; kKeys.at throws for a
    // value beyond the last key.
    static constexpr std::array kKeys{"AvatarTypeNone", "AvatarTypeBasic", "AvatarTypeSpecial",
                                      "AvatarTypeAchievement"};
    const Ref<Text> count = button->ChildByName("TypeNum")->Get<Text>();
    button->ChildByName("TypeName")
        ->Get<Text>()
        ->SetText(Phrases::Get(kKeys.at(static_cast<std::size_t>(type))));
    count->SetText(Engine::Format("{0}/{1}", unlocked, all));
    // With 3 of 5 unlocked the count is white, with 5 of 5 it takes greenColor.
    count->SetColor(unlocked < all ? Engine::Color(1, 1, 1, 1) : greenColor);
}

void AvatarUIPresenter::SetBtnsSelect(AvatarType type) {
    for (const TypeButton& entry : typeDic) {
        const bool chosen = entry.type == type;
        entry.button->ChildByName("SelectImg")->SetActive(chosen);
        const Ref<Text> name = entry.button->ChildByName("TypeName")->Get<Text>();
        name->SetFontSize(chosen ? 50 : 35);
        name->SetColor(chosen ? yellowColor : grayColor);
        entry.button->ChildByName("TypeNum")->Get<Text>()->SetFontSize(chosen ? 45 : 35);
    }
}

void AvatarUIPresenter::OnTypeClick(const Node& button) {
    const auto entry = std::ranges::find(typeDic, button, &TypeButton::button);
    // A button that is not among the shown ones is ignored.
    if (entry == typeDic.end()) return;
    SetBtnsSelect(entry->type);
    Send("avatarType", entry->type);
}

void AvatarUIPresenter::FlushSelectHeadData(const AvatarPrototype& avatar, bool unlocked) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const bool inUse = avatar.Id == PlayerData::Instance().Info()->avatar();
    headImg->SetSprite(ClientUtil::GetSprite("avatar", avatar.Icon));
    headNameTxt->SetText(tables.GetLocalization(avatar.I18NName));
    headNameTxt->SetColor(ClientUtil::GetBgColor(avatar.Quality));
    headDesTxt->SetText(tables.GetLocalization(avatar.I18NDetail));
    getPathTxt->SetText(ClientUtil::GetOriginDescription(avatar.Origin, avatar.OriginValue));
    useObj->SetActive(unlocked);
    getAwardObj->SetActive(!unlocked);
    maskObj->SetActive(inUse);
    // For the avatar in use the object stays visible but turns grey if unlocked; for a locked one
    // it is hidden, and useTxt is left alone.
    ClientExtensions::ChangeImageGray(useObj->Get<Engine::Image>(), inUse);
    if (unlocked) useTxt->SetText(Phrases::Get(inUse ? "L443-BtnTitle" : "L442-BtnTitle"));
}

} // namespace Client::UI::GrowthRoad
