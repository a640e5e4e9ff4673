/*
 * Moves pictures between sheets, textures and the window, and keeps track of which Gpu is in
 * charge. Each Gpu remembers the one before it and its destructor brings that one back, so they
 * have to go in the reverse order of their making. Copy draws the rectangles, and Stretch picks
 * the target and the filter for it. Show first lets Update bring the layer's copy up to date, as
 * the sizes it uses are set there.
 */
#include "engine/gpu/Gpu.h"

#include <algorithm>
#include <string_view>

#include <GLES2/gl2ext.h>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <malloc.h>

#include "engine/draw/PaintedLayer.h"
#include "engine/draw/Texture.h"
#include "engine/gpu/Windowless.h"

namespace Engine {

namespace {

constexpr Vector4 kWhole{0, 0, 1, 1};

Gpu* newest = nullptr;
Gpu* windowless = nullptr; // never destroyed: at the exit the driver may be gone first

bool IsSoftwareDriver() {
    const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos;
}

} // namespace

Gpu& Gpu::Current() {
    if (newest && newest != windowless) return *newest;
    // Needed at each such call, as a window's context may have been current since the last one.
    Windowless::MakeCurrent();
    if (!windowless) windowless = new Gpu;
    return *windowless;
}

bool Gpu::HasCard() { return newest && newest != windowless && !newest->inSoftware; }

Gpu::Gpu() : before(newest), inSoftware(IsSoftwareDriver()), drawer(shaders, inSoftware) {
    newest = this;
    // This conversion is on at first, and with some drivers it brightens all that comes into a window.
    glDisable(GL_FRAMEBUFFER_SRGB_EXT);
    if (!inSoftware) return;
    // A software driver frees and takes many megabytes in each frame. If they went back to the system, each
    // page would cost a fault. The second setting is needed because the first one alone makes every large
    // block come from the system.
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
}

Gpu::~Gpu() { newest = before; }

RenderSettings Gpu::Limited(RenderSettings wanted) const {
    if (!inSoftware) return wanted;
    return {std::min(wanted.mostHeight, 720), std::min(wanted.shadowSize, 1024), wanted.smoothEdges};
}

Ptr<Sheet> Gpu::SheetOf(int width, int height, Sheet::Kind kind) {
    constexpr std::size_t kMostSheets = 8;
    const auto found = std::ranges::find_if(sheets, [&](const Ptr<Sheet>& sheet) {
        return sheet->Width() == width && sheet->Height() == height && sheet->GetKind() == kind;
    });
    // The sheet asked for moves to the end: with A, B, C in the list, asking for A leaves B, C, A.
    // So the first is the one unused for longest, and it goes when there are nine.
    if (found != sheets.end())
        std::rotate(found, found + 1, sheets.end());
    else
        sheets.push_back(MakePtr<Sheet>(width, height, kind));
    if (sheets.size() > kMostSheets) sheets.erase(sheets.begin());
    return sheets.back();
}

void Gpu::Copy(GLuint picture, const Vector4& part, bool toWindow, unsigned options) {
    const Shaders::Program& program = shaders.Use(Shaders::Kind::Copy, options);
    // Sheets have their first row at the top, while a window's rows count from the bottom, so a
    // copy into the window is turned over.
    const glm::mat4 matrix = glm::scale(glm::mat4(1), {1, toWindow ? -1 : 1, 1});
    glUniformMatrix4fv(program.matrix, 1, GL_FALSE, glm::value_ptr(matrix));
    glUniform4fv(program.part, 1, glm::value_ptr(part));
    glBindTexture(GL_TEXTURE_2D, picture);
    glBindVertexArray(noLayout);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

void Gpu::Stretch(const Sheet& from, const Sheet* to, int width, int height, unsigned options) {
    const bool sameSize = from.Width() == width && from.Height() == height;
    if (options & Shaders::Smoothed && !sameSize) {
        // The picture is smoothed first, while it has fewer pixels.
        const Ptr<Sheet> between = SheetOf(from.Width(), from.Height(), Sheet::Kind::Flat);
        Stretch(from, between.Get(), from.Width(), from.Height(), Shaders::Smoothed);
        // Smoothed is taken out here, so the second call goes straight on. BlueFirst stays and is
        // applied once, in this last pass.
        return Stretch(*between, to, width, height, options & ~Shaders::Smoothed);
    }
    if (to) {
        to->Bind();
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, 0, width, height);
    }
    // Equal sizes need no blending of pixels. Smoothing does, as it reads at the pixels' corners.
    const GLint reading = sameSize && !(options & Shaders::Smoothed) ? GL_NEAREST : GL_LINEAR;
    SetUpTexture(from.Picture(), reading, reading);
    Copy(from.Picture(), kWhole, !to, options);
}

void Gpu::Read(const Sheet& sheet, Texture& picture, bool smoothEdges) {
    const int width = picture.Width(), height = picture.Height();
    const Ptr<Sheet> result = SheetOf(width, height, Sheet::Kind::Flat);
    Stretch(sheet, result.Get(), width, height, Shaders::BlueFirst | (smoothEdges ? Shaders::Smoothed : 0));
    // Stretch has left the result bound, and the pixels are read from there.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels());
    picture.Changed();
}

void Gpu::Write(const Texture& picture, const Sheet& sheet) {
    SetUpTexture(written, GL_NEAREST, GL_NEAREST);
    Uploads::Send(picture);
    sheet.Bind();
    Copy(written, kWhole, false);
}

void Gpu::Update(const PaintedLayer& layer) {
    const Texture& picture = *layer.Picture();
    SetUpTexture(layerCopy, GL_NEAREST, GL_NEAREST);
    // The sizes start at 0, so the first picture goes over whole, as does one of a new size.
    if (layerWidth != picture.Width() || layerHeight != picture.Height()) {
        layerWidth = picture.Width();
        layerHeight = picture.Height();
        return Uploads::Send(picture);
    }
    // A part's rows lie a whole layer's width apart in memory. The setting goes back to 0 below,
    // or later uploads of other widths would be read askew.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, layerWidth);
    for (const PixelRect& part : layer.Repainted())
        glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE,
                        picture.Row(part.y) + part.x);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

void Gpu::Show(const Sheet* scene, bool smoothEdges, const PaintedLayer& layer) {
    Update(layer);
    if (scene) {
        Stretch(*scene, nullptr, layerWidth, layerHeight, smoothEdges ? Shaders::Smoothed : 0);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, 0, layerWidth, layerHeight);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    // In a window of 1920 x 1080, a part at 480, 270 of 960 x 540 becomes 0.25, 0.25, 0.5, 0.5,
    // which Copy uses both for reading and for placing.
    const Vector4 size(layerWidth, layerHeight, layerWidth, layerHeight);
    for (const PixelRect& part : layer.Filled())
        Copy(layerCopy, Vector4(part.x, part.y, part.width, part.height) / size, true);
    glDisable(GL_BLEND);
}

} // namespace Engine
