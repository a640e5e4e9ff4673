/*
 * Writes a prepared view into the hall's widgets and sends the name of a tapped menu to the
 * controller. A menu button carries that name as its object's name, so renaming the object changes
 * what it opens.
 */
#include "ui/hall/MainPresenter.h"

#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::MainScene {

void MainPresenter::ShowPlayer(const PlayerView& view) {
    nameTxt->SetText(view.name);
    rankTxt->SetText(view.rank);
    avatarImg->SetSprite(ClientUtil::GetAvatarSprite(view.avatar));
    experience->SetValue(view.progress);
    goldTxt->SetText(std::to_string(view.golds));
    creditsTxt->SetText(std::to_string(view.credits));
    honorTxt->SetText(std::to_string(view.honor));
    honorObj->SetActive(view.honor > 0);
}

// Copies the template button beside itself and switches each copy on, whatever the template's
// state. Nothing here removes earlier copies, so a second call would add another set.
void MainPresenter::CreateMenuButtons(const std::vector<std::string>& menus) {
    for (const std::string& menu : menus) {
        const Ref<Object> button = Instantiate(menuButton, menuButton->Parent());
        button->SetName(menu);
        button->GetInChildren<Text>(true)->SetText(Phrases::Get("LocalizedString" + menu));
        button->SetActive(true);
    }
}

void MainPresenter::ShowAllMenus(bool on) { allMenus->SetActive(on); }

void MainPresenter::SetClick() {
    // Only raises the flag; whoever wants taps ignored has to lower it first.
    CallLater("SetClick", 1, [this] { CanClickTank = true; });
}

void MainPresenter::OnMenuClick(std::string menu) { Send("menu", std::move(menu)); }

void MainPresenter::OnMenuButtonClick(const Ref<Object>& button) { Send("menu", button->Name()); }

} // namespace Client::UI::MainScene
