#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "proto/notice.pb.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Notice {

class NoticeCellItemPresenter : public PanelPresenter {
public:
    void SetData(const Pb::NoticeData& notice);
    void OnHrefClick(const std::string& page); // a link in its text

private:
    void ShowNew(std::int64_t noticeId);
    static void AddToRedList(std::int64_t noticeId);
    void ShowPicture(const std::string& address);
    Engine::Routine LoadImage(std::string address);
    void ShowAge(std::int64_t createAt);
    void DownTime(std::int64_t createAt);
    void WaitFitSize();

    Engine::Ref<Engine::Text> title, from, content, remainTime;
    Engine::Ref<Engine::Object> isNew;
    Engine::Ref<Engine::RawImage> img;
    Engine::Ref<Engine::Object> objSpace;   // between the text and the picture
    Engine::Ref<Engine::Rectangle> fitSize; // the part whose height depends on the notice
    std::int32_t totalSecound = 0;          // the notice's age in seconds
    Engine::RoutineHandle loading;
};

} // namespace Client::UI::Notice
