/*
 * Stores marks in a ring and draws a strip between each mark and the one it continues. Numbers
 * keep growing while the slot is the number modulo most, so an old number must be checked before
 * use: a newer mark may have its slot.
 */
#include "engine/draw/Skidmarks.h"

#include "engine/scene/Object.h"

namespace Engine {

int Skidmarks::AddMark(const Vector3& point, const Vector3& normal, float intensity, int previous) {
    if (most < 2) return -1;
    marks.resize(most);
    // Mark count - most is left out, as the new mark takes its slot: with most and count both
    // 1024, mark 1024 overwrites mark 0.
    const auto kept = [&](int number) { return number >= 0 && number < count && number >= count - most + 1; };
    Vector3 side(0);
    if (kept(previous)) {
        const Mark& last = marks[previous % most];
        const Vector3 way = point - (last.left + last.right) * 0.5f;
        // A wheel that hardly moved goes on with its last mark.
        if (glm::length(way) < width / 4) return previous;
        side = Normalized(glm::cross(normal, way)) * (width / 2);
    } else {
        // Without a direction side stays zero, so a strip begins at a point, with left and right
        // together.
        previous = -1;
    }
    // Clear of the ground, so that both don't flicker.
    const Vector3 place = point + normal * 0.02f;
    marks[count % most] = {place - side, place + side, intensity, previous};
    return count++;
}

void Skidmarks::Draw(View& view) {
    View::Surface surface = Surface();
    const Color base = surface.color;
    surface.onGround = true;
    for (int number = std::max(count - most + 1, 0); number < count; ++number) {
        const Mark& mark = marks[number % most];
        if (mark.previous < 0 || mark.previous < count - most + 1) continue;
        const Mark& last = marks[mark.previous % most];
        surface.color = {base.r * 0.1f, base.g * 0.09f, base.b * 0.08f, base.a * 0.5f * mark.intensity};
        view.AddPicture({last.left, mark.left, mark.right, last.right}, surface);
    }
}

} // namespace Engine
