/*
 * Draws one view into a sheet. Prepare fills the uniform buffer, looks up the copies of meshes and
 * textures, and sorts the models; Draw then goes through shadows, solid models from near to far,
 * sky, transparent things from far to near, and outlines. The order matters: shadows have to be
 * there before they are read, and what is blended needs its background finished. Depth test,
 * culling, blending and depth writing are switched on the way, and later steps count on the state
 * that earlier ones leave.
 */
#include "engine/gpu/ViewDrawer.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

#include "engine/draw/Pixels.h"

namespace Engine {

namespace {

// The projection, with y negated so that the rows of a sheet come from the top.
glm::mat4 CameraToClip(const Lens& lens) {
    // Focus is the number of pixels to a unit, with perspective at distance 1. For 1920 x 1080 and
    // a Focus of 960, half is 1, -0.5625.
    const Vector2 half = Vector2(1, -1) * lens.size / (2 * lens.Focus());
    if (lens.orthographic) return glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, lens.near, lens.far);
    const Vector2 edge = half * lens.near;
    return glm::frustumLH_NO(-edge.x, edge.x, -edge.y, edge.y, lens.near, lens.far);
}

glm::mat4 CameraToWorld(const Lens& lens) {
    return glm::translate(glm::mat4(1), lens.position) * glm::mat4_cast(lens.rotation);
}

SceneValues ValuesOf(const View& view) {
    const Lighting& light = view.GetLighting();
    const auto rgb = [](const Color& color) { return Vector4(color.r, color.g, color.b, 1); };
    SceneValues scene{.cameraToClip = CameraToClip(view.GetLens()),
                      .cameraToWorld = CameraToWorld(view.GetLens()),
                      .sky = rgb(light.sky),
                      .equator = rgb(light.equator),
                      .ground = rgb(light.ground),
                      .sunlight = rgb(light.light) * light.intensity,
                      .towardsSun = {-Normalized(light.direction), 0},
                      .zenith = rgb(light.zenith),
                      .horizon = rgb(light.horizon)};
    const glm::mat4 worldToCamera = glm::inverse(scene.cameraToWorld);
    scene.worldToClip = scene.cameraToClip * worldToCamera;
    if (light.hazeEnd > light.hazeStart) {
        // With haze from 100 to 300, a place 200 in front of the camera gets (200 - 100) / 200 =
        // 0.5. Without a range both vectors stay 0, and so does the haze.
        scene.hazeByCamera = Vector4(0, 0, 1, -light.hazeStart) / (light.hazeEnd - light.hazeStart);
        // With the vector on the left of the matrix, its dot product with a place in the world
        // equals that of the same place in camera space.
        scene.hazeByWorld = scene.hazeByCamera * worldToCamera;
    }
    if (light.HasShadows()) {
        scene.worldToShadow = CameraToClip(view.SunLens()) * glm::inverse(CameraToWorld(view.SunLens()));
        // The model shader moves places by this much along the normal before it looks into the
        // shadow map.
        scene.towardsSun.w = 1 / view.SunLens().Focus();
    }
    return scene;
}

// Scaling by -1 along one side gives a determinant below 0; along two sides it is a mere turn, and
// above 0.
bool IsMirrored(const View::Model& model) { return glm::determinant(glm::mat3(model.toWorld)) < 0; }

// The inverse of the transpose but for its length, and also good where a side is scaled to nothing.
glm::mat3 NormalMatrix(const View::Model& model) {
    const glm::mat3 m(model.toWorld);
    // A model scaled by 2, 1, 0 is flat: the first two products are 0 and the third is 0, 0, 2, so
    // its normals still point along z, and the shader brings them to length 1. Mirroring reverses
    // the products, which the sign undoes.
    return glm::mat3(glm::cross(m[1], m[2]), glm::cross(m[2], m[0]), glm::cross(m[0], m[1])) *
           (IsMirrored(model) ? -1.0f : 1.0f);
}

void ShowSide(const View::Model& model, bool outer) {
    // Mirroring reverses the order of a triangle's corners on the sheet, so the side to leave out
    // changes as well.
    glCullFace(outer != IsMirrored(model) ? GL_BACK : GL_FRONT);
}

void SetColor(GLint uniform, const Vector4& color) { glUniform4fv(uniform, 1, glm::value_ptr(color)); }

} // namespace

ViewDrawer::ViewDrawer(Shaders& shaders, bool inSoftware)
    : shaders(shaders),
      shadowed(Shaders::Shadowed | (inSoftware ? 0 : Shaders::Soft)),
      uploads(!inSoftware) {
    // The layout is set up once. Prepare replaces what the buffer holds, which leaves the layout's
    // link to it intact.
    glBindVertexArray(cornerLayout);
    glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer);
    Feed(Input::Place, 3, sizeof(View::Corner), offsetof(View::Corner, place));
    Feed(Input::Uv, 2, sizeof(View::Corner), offsetof(View::Corner, uv));
    Feed(Input::Color, 4, sizeof(View::Corner), offsetof(View::Corner, color));
    // The buffer has to be there even for shaders that read nothing of it.
    Fill<SceneValues>(GL_UNIFORM_BUFFER, sceneBuffer, {&scene, 1});
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, sceneBuffer);
}

void ViewDrawer::Prepare(const View& view) {
    // Has to come before the first Of, because it may drop copies, and models holds pointers to
    // them while the view is drawn.
    uploads.NextRound();
    scene = ValuesOf(view);
    Fill<SceneValues>(GL_UNIFORM_BUFFER, sceneBuffer, {&scene, 1});
    Fill<View::Corner>(GL_ARRAY_BUFFER, cornerBuffer, view.Corners());
    models.clear();
    // Models that aren't seen are taken too, as they may still cast shadows into view.
    for (const View::Model& model : view.Models()) {
        const View::Surface& surface = model.surface;
        const Uploads::MeshCopy& mesh = uploads.Of(*model.mesh);
        Uploads::TextureCopy* const texture =
            surface.texture && mesh.hasUvs ? &uploads.Of(*surface.texture) : nullptr;
        const bool opaque = mesh.opaque && (!texture || texture->opaque);
        models.push_back({&model, &mesh, texture, opaque && surface.color.a >= 1 && surface.glow == 0});
    }
    // Sorted by their far sides, so that the ground comes after what stands on it and hides it.
    std::ranges::stable_sort(models, {}, [](const Ready& ready) { return ready.model->distance; });
}

void ViewDrawer::Draw(const View& view, const Sheet& sheet) {
    Prepare(view);
    glEnable(GL_DEPTH_TEST);
    // GL_LESS would reject the sky, whose depth of 1 equals the cleared one.
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
    if (view.GetLighting().HasShadows()) DrawShadows(view);

    sheet.Bind();
    const Lens& lens = view.GetLens();
    // Both edges are rounded, not the width, so that neighbours meet without a gap: a view that
    // ends at 100.7 and one that begins there both take 101.
    const auto pixel = [](float place) { return ToInteger(std::round(std::clamp(place, -1e4f, 1e4f))); };
    const int left = pixel(lens.corner.x), right = pixel(lens.corner.x + lens.size.x);
    const int bottom = pixel(lens.corner.y), top = pixel(lens.corner.y + lens.size.y);
    // The lens counts from the bottom, the rows of a sheet from the top. In a sheet 1080 high, a
    // view from 540 to 1080 starts at row 0.
    glViewport(left, sheet.Height() - top, right - left, top - bottom);
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    if (view.background) {
        // Clearing ignores the viewport but keeps to the scissor.
        glEnable(GL_SCISSOR_TEST);
        glScissor(left, sheet.Height() - top, right - left, top - bottom);
        glClearBufferfv(GL_COLOR, 0, glm::value_ptr(Premultiplied(*view.background)));
        glDisable(GL_SCISSOR_TEST);
    }

    for (const Ready& ready : models)
        if (ready.solid && ready.model->seen) DrawModel(ready);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    if (view.showsSky) {
        shaders.Use(Shaders::Kind::Sky);
        glBindVertexArray(noLayout);
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    }
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    DrawTransparent(view);
    // Clearing the depth obeys this mask, so the next view needs it on.
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    DrawOutlines(lens);
    glDisable(GL_BLEND);
}

void ViewDrawer::DrawShadows(const View& view) {
    const int size = view.GetLighting().shadowSize;
    if (!shadows || shadows->Width() != size) {
        // The map stays bound to its own unit from one view to the next, until a new size needs a
        // new map. Unit 0 has to be active again afterwards, as the other bindings count on it.
        shadows.emplace(size, size, Sheet::Kind::Shadows);
        glActiveTexture(GL_TEXTURE0 + Shaders::kShadowUnit);
        glBindTexture(GL_TEXTURE_2D, shadows->Picture());
        glActiveTexture(GL_TEXTURE0);
    }
    shadows->Bind();
    glClear(GL_DEPTH_BUFFER_BIT);
    for (const Ready& ready : models) {
        const View::Model& model = *ready.model;
        if (!ready.solid || !model.inSunsView || !model.surface.castsShadow) continue;
        // Only the sides that are turned from the sun cast shadows: they are dark anyway, and level ground
        // costs nothing.
        ShowSide(model, false);
        DrawShape(ready, scene.worldToShadow);
        if (!model.surface.bothSides) continue;
        ShowSide(model, true);
        DrawShape(ready, scene.worldToShadow);
    }
}

void ViewDrawer::DrawShape(const Ready& ready, const glm::mat4& worldToClip) {
    const glm::mat4 matrix = worldToClip * ready.model->toWorld;
    glUniformMatrix4fv(shaders.Use(Shaders::Kind::Shape).matrix, 1, GL_FALSE, glm::value_ptr(matrix));
    ready.mesh->Draw();
}

void ViewDrawer::DrawModel(const Ready& ready) {
    const View::Model& model = *ready.model;
    const View::Surface& surface = model.surface;
    const Shaders::Program& program =
        shaders.Use(Shaders::Kind::Model, (ready.texture ? Shaders::Textured : 0) |
                                              (surface.lit && model.inSunsView ? shadowed : 0));
    if (ready.texture) ready.texture->Bind(true);
    glUniformMatrix4fv(program.matrix, 1, GL_FALSE, glm::value_ptr(model.toWorld));
    SetColor(program.tint, Premultiplied(surface.color, surface.glow));
    glUniform4fv(program.tiling, 1, glm::value_ptr(surface.tiling));
    glUniform1f(program.lit, surface.lit ? 1 : 0);
    // Inner sides get their normals reversed, so that they are lit from the side they face. They
    // come first, so that the outer sides of a transparent model blend over them.
    const auto draw = [&](bool outer) {
        const glm::mat3 normals = NormalMatrix(model) * (outer ? 1.0f : -1.0f);
        glUniformMatrix3fv(program.normalMatrix, 1, GL_FALSE, glm::value_ptr(normals));
        ShowSide(model, outer);
        ready.mesh->Draw();
    };
    if (surface.bothSides) draw(false);
    draw(true);
}

void ViewDrawer::DrawTransparent(const View& view) {
    struct Turn {
        float distance;
        const Ready* model; // none when it is the patch's turn
        const View::Patch* patch;
    };
    std::vector<Turn> turns;
    for (const Ready& ready : models)
        if (!ready.solid && ready.model->seen) turns.push_back({ready.model->distance, &ready, nullptr});
    for (const View::Patch& patch : view.Patches())
        turns.push_back({patch.distance, nullptr, &patch});
    // The farthest come first, as each is blended over what is already there.
    std::ranges::stable_sort(turns, std::greater(), &Turn::distance);

    for (const auto& [distance, model, patch] : turns) {
        if (model) {
            glEnable(GL_CULL_FACE);
            DrawModel(*model);
            glDisable(GL_CULL_FACE);
            continue;
        }
        shaders.Use(Shaders::Kind::Patch, patch->texture ? Shaders::Textured : 0);
        // This may add a copy in the middle of drawing, which leaves the pointers in models good.
        if (patch->texture) uploads.Of(*patch->texture).Bind(false);
        glBindVertexArray(cornerLayout);
        glDrawArrays(GL_TRIANGLES, patch->first, patch->count);
    }
}

// Each mesh is drawn faintly where it is, and then in full a little to four sides. The stencil lets a pixel
// take only the first of these, so the meshes of a tank share one line around them all.
void ViewDrawer::DrawOutlines(const Lens& lens) {
    constexpr float kFaint = 0.16f;
    // A line has one pixel for each 360 of height, and at least one: 1080 gives 3 pixels, or 3 * 2
    // / 1080 in clip space, which is 2 high.
    const Vector2 width = std::max(std::round(lens.size.y / 360), 1.0f) * 2 / lens.size;
    glEnable(GL_STENCIL_TEST);
    // A pixel passes until it holds 1, and passing writes the 1. The unshifted shapes come first,
    // so the shifted ones fill just the rim around them.
    glStencilFunc(GL_NOTEQUAL, 1, 1);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    for (const Vector2 way : {Vector2(0), Vector2(1, 1), Vector2(1, -1), Vector2(-1, 1), Vector2(-1, -1)}) {
        // The shift comes after the projection, where it is multiplied by w and later divided by
        // it, so the line is equally wide at every distance.
        const glm::mat4 shifted = glm::translate(glm::mat4(1), {way * width, 0}) * scene.worldToClip;
        for (const Ready& ready : models) {
            if (ready.model->outline.a == 0 || !ready.model->seen) continue;
            SetColor(shaders.Use(Shaders::Kind::Shape).tint,
                     Premultiplied(ready.model->outline) * (way == Vector2(0) ? kFaint : 1));
            DrawShape(ready, shifted);
        }
    }
    glDisable(GL_STENCIL_TEST);
}

} // namespace Engine
