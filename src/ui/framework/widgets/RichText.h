#pragma once

#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/draw/Rect.h"
#include "engine/ui/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

// A text with pictures in its lines and links to tap:
//   <quad name=ATLAS#SPRITE size=48 width=1/>   a picture 48 units high and wide; "gif1_0" plays gif1_0 to 2
//   <a href=TARGET>label</a>
// Pictures are images below the text. Those that a layout puts there are used first.
class RichText : public Engine::Text, public Engine::ClickHandler {
public:
    // Places count four for each character of the text that is laid out, tags included.
    struct HrefInfo {
        int startIndex = 0;
        int endIndex = 0;
        std::string name;                // the target
        std::vector<Engine::Rect> boxes; // one a line, in coordinates of the text's rectangle
    };

    Engine::Event onHrefClick; // std::string: the target

    // The text that is laid out, with its links in another colour. Also finds the links anew.
    std::string GetOutputText();
    const std::vector<HrefInfo>& Links();

    void Changed() override;
    void OnPointerClick(const Engine::Pointer& pointer) override;

protected:
    std::string ShownText() const override { return m_OutputText; }
    void OnLateFrame() override;

private:
    struct ImageTag {
        int character; // its place in the text
        std::string atlas, sprite;
        float size;
    };
    static std::vector<ImageTag> FindImages(const std::string& text);
    void UpdateQuadImage();
    void FillImagesPool();
    void ShowImage(const Engine::Ref<Engine::Image>& image, const ImageTag& tag);
    // Brings pictures and links to where the lines have room for them.
    void OnPopulateMesh();

    std::vector<Engine::Ref<Engine::Image>> m_ImagesPool;
    std::vector<int> m_ImagesVertexIndex; // the places of the pictures, counted like those of links
    std::string m_OutputText;
    std::vector<HrefInfo> m_HrefInfos;
    Engine::Vector2 placedFor{-1}; // size of the rectangle; below 0 when the places are out of date
};
