/*
 * Turns marked text into the text that is laid out, with a list of picture places and one of
 * links, both counted at four to a character. Changed() rebuilds all three and puts placedFor at
 * -1. OnPopulateMesh() then turns the counts into positions and boxes, once a late frame or
 * Links() finds that placedFor differs from the rectangle's size, so a resize has the same effect.
 * Entry i of m_ImagesVertexIndex belongs to image i of m_ImagesPool, which may be longer.
 */
#include "ui/framework/widgets/RichText.h"

#include "engine/core/NumberFromText.h"
#include "engine/core/Text.h"
#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "ui/framework/widgets/ImageAnimation.h"
#include "ui/helpers/ClientPictures.h"
#include "ui/helpers/PlakTools.h"

using Client::ClientPictures;
using Engine::Image;
using Engine::Rect;
using Engine::Rectangle;
using Engine::Ref;
using Engine::Vector2;

namespace {

// Takes the text before the mark away from the front, and the mark with it. False when there is no mark.
bool TakeUpTo(std::string_view& text, std::string_view mark, std::string_view& before) {
    const std::size_t at = text.find(mark);
    // Without the mark, both text and before stay as they were.
    if (at == std::string_view::npos) return false;
    before = text.substr(0, at);
    text.remove_prefix(at + mark.size());
    return true;
}

int Characters(std::string_view text) { return static_cast<int>(Engine::CountCharacters(text)); }

bool IsTarget(std::string_view text) {
    return !text.empty() && text.find_first_of(" \t\r\n\v\f") == std::string_view::npos;
}

} // namespace

std::string RichText::GetOutputText() {
    m_HrefInfos.clear();
    std::string output;
    const std::string& text = GetText();
    std::string_view rest = text, before;
    while (TakeUpTo(rest, "<a href=", before)) {
        output += before;
        // Reads ahead on a copy, so a broken tag can be given up: its opening is written out as
        // plain text and the search goes on right behind it.
        std::string_view behind = rest, target, label;
        if (!TakeUpTo(behind, ">", target) || !IsTarget(target) || !TakeUpTo(behind, "</a>", label)) {
            output += "<a href=";
            continue;
        }
        output += "<color=blue>";
        // Counted after the colour tag, so this is the label's first character. "Hi <a
        // href=x>go</a>" has 15 characters before the label, which gives places 60 to 67.
        const int start = Characters(output);
        m_HrefInfos.push_back({4 * start, 4 * (start + Characters(label)) - 1, std::string(target), {}});
        output.append(label).append("</color>");
        rest = behind;
    }
    return output += rest;
}

std::vector<RichText::ImageTag> RichText::FindImages(const std::string& text) {
    std::vector<ImageTag> found;
    std::string_view rest = text, before;
    while (TakeUpTo(rest, "<quad name=", before)) {
        // Runs from the start of the whole text to the tag, so its length in characters is the
        // tag's place.
        const std::string_view upToTag(text.data(), before.data() + before.size());
        std::string_view tag, name, size;
        std::string_view behind = rest;
        // Cuts "a#b size=48 width=1" into the name "a#b" and the size "48". After a failure, rest
        // already stands behind the opening, so the loop moves on.
        if (!TakeUpTo(behind, "/>", tag) || !TakeUpTo(tag, " size=", name) ||
            !TakeUpTo(tag, " width=", size) || name.find_first_of("<>\n") != std::string_view::npos)
            continue;
        const float units = Engine::NumberFromText<float>(size).value_or(0);
        // Put this way round, the test also turns away a size that is not a number.
        if (!(units > 0)) continue;
        const std::size_t mark = name.find('#');
        const bool named = mark != std::string_view::npos;
        found.push_back({Characters(upToTag), std::string(named ? name.substr(0, mark) : ""),
                         std::string(named ? name.substr(mark + 1) : ""), units});
        rest = behind;
    }
    return found;
}

void RichText::Changed() {
    // Comes before the base class hears of the change, because ShownText() hands out m_OutputText.
    if (GetObject()) UpdateQuadImage();
    Text::Changed();
}

void RichText::UpdateQuadImage() {
    m_OutputText = GetOutputText();
    SetTouchable(!m_HrefInfos.empty());
    placedFor = Vector2(-1);
    m_ImagesVertexIndex.clear();

    const std::vector<ImageTag> tags = FindImages(m_OutputText);
    FillImagesPool();
    for (std::size_t i = 0; i < tags.size(); ++i) {
        // Division by 4 brings the character back: a tag at character 5 is kept as 23, and 23 / 4
        // is 5.
        m_ImagesVertexIndex.push_back(4 * tags[i].character + 3);
        if (i == m_ImagesPool.size()) {
            m_ImagesPool.push_back(Client::UI::PlakTools::AddWidget<Image>(GetObject()));
            m_ImagesPool.back()->SetTouchable(false);
        }
        ShowImage(m_ImagesPool[i], tags[i]);
    }
    // Images left over from a text with more pictures are hidden and stay in the pool for later.
    for (std::size_t i = tags.size(); i < m_ImagesPool.size(); ++i)
        m_ImagesPool[i]->GetObject()->SetActive(false);
}

// Children are gathered only while the pool is empty. Dropping lost images first lets the pool be
// filled anew when all are gone.
void RichText::FillImagesPool() {
    std::erase_if(m_ImagesPool, [](const Ref<Image>& image) { return !image; });
    if (m_ImagesPool.empty()) m_ImagesPool = GetObject()->GetAllInChildren<Image>(true);
}

void RichText::ShowImage(const Ref<Image>& image, const ImageTag& tag) {
    image->GetRectangle().SetSize(Vector2(tag.size));
    image->GetObject()->SetActive(true);
    // A pooled image may still play the frames of an earlier text, which would replace a still
    // picture.
    const Ref<ImageAnimation> animation = image->Get<ImageAnimation>();
    if (animation) animation->SetEnabled(false);
    if (tag.sprite.starts_with("gif")) {
        // "gif1_0" is cut to "gif1", from which the three frame names are made.
        const std::string name = tag.sprite.substr(0, tag.sprite.find('_'));
        std::vector<Ptr<Engine::Sprite>> frames;
        for (const char* number : {"_0", "_1", "_2"})
            frames.push_back(ClientPictures::GetSprite(tag.atlas, name + number));
        ImageAnimation::Begin(image, frames, 0.25f)->SetEnabled(true);
    } else if (!tag.atlas.empty()) {
        image->SetSprite(ClientPictures::GetSprite(tag.atlas, tag.sprite));
    }
    // A tag without "#" has neither atlas nor sprite, so the image keeps the sprite it already
    // had.
    image->SetEnabled(image->GetSprite() != nullptr); // without one it would be a white square
}

void RichText::OnLateFrame() {
    if (placedFor != GetRectangle().Size()) OnPopulateMesh();
}

void RichText::OnPopulateMesh() {
    const std::vector<Rect>& boxes = Lines().Boxes();
    const Vector2 corner = LinesCorner(), middle = GetRectangle().Area().Center();
    // Gives the box of a place in the text's coordinates, or an empty one when the lines have no
    // box for that character.
    const auto boxAt = [&](int vertex) -> Rect {
        const auto place = static_cast<std::size_t>(vertex / 4);
        if (place >= boxes.size()) return {};
        const Rect& box = boxes[place];
        return {corner.x + box.x, corner.y + box.y, box.width, box.height};
    };
    for (std::size_t i = 0; i < m_ImagesVertexIndex.size(); ++i) {
        if (!m_ImagesPool[i]) continue;
        Rectangle& place = m_ImagesPool[i]->GetRectangle();
        const Vector2 size = place.Size();
        // Corner plus half the size is the picture's centre; less the middle, it is the offset
        // from the centre of the text.
        place.SetAnchoredPosition(boxAt(m_ImagesVertexIndex[i]).Corner() + size * 0.5f - middle);
    }
    for (HrefInfo& link : m_HrefInfos) {
        link.boxes.clear();
        for (int vertex = link.startIndex; vertex < link.endIndex; vertex += 4) {
            const Rect box = boxAt(vertex);
            if (box.IsEmpty()) continue;                                      // a mark inside the label
            // With the line's lower edge at 100, a box whose centre is at 90 begins a new one.
            // Smaller differences in height stay in the same line.
            if (link.boxes.empty() || box.Center().y < link.boxes.back().y) { // the next line
                link.boxes.push_back(box);
                continue;
            }
            Rect& line = link.boxes.back();
            // Both edges are taken before y changes, since the line's height is worked out from
            // the old top and the new y.
            const float right = std::max(line.Right(), box.Right()), top = std::max(line.Top(), box.Top());
            line.y = std::min(line.y, box.y);
            line.width = right - line.x;
            line.height = top - line.y;
        }
    }
    placedFor = GetRectangle().Size();
}

const std::vector<RichText::HrefInfo>& RichText::Links() {
    // A tap can come between a change and the next late frame, so the boxes are brought up to date
    // here as well.
    if (placedFor != GetRectangle().Size()) OnPopulateMesh();
    return m_HrefInfos;
}

// Compares in the text's own coordinates, like the boxes. The first box that holds the point ends
// the search, so one tap raises one event.
void RichText::OnPointerClick(const Engine::Pointer& pointer) {
    const Vector2 point = GetRectangle().ScreenToLocal(pointer.position);
    for (const HrefInfo& link : Links())
        for (const Rect& box : link.boxes)
            if (box.Contains(point)) {
                onHrefClick.Raise(*this, link.name);
                return;
            }
}
