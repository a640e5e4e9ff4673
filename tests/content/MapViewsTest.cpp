// What cameras of a battle have to see on every map.

#include <cmath>

#include <pugixml.hpp>

#include "data/config/BaseConfigManager.h"
#include "engine/draw/Light.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/templates/Template.h"
#include "fixtures/GameTables.h"

namespace {

using namespace Engine;

TEST(MapViews, ReachTheMountainsAndShowTheWinnersInTheSun) {
    constexpr float kField = 250; // from the middle to its border
    pugi::xml_document battle;
    ASSERT_TRUE(battle.load_file((ProjectDir() / "assets/Scenes/GameScene.xml").c_str()));
    // The camera's far plane comes from the scene file itself; 1000 stands in if the attribute
    // isn't there.
    const float seen = battle.select_node("//node[@name='Rig']//component[@class='Camera']")
                           .node()
                           .attribute("farClip")
                           .as_float(1000);
    GameTables tables;
    tables.Load();
    for (const Ptr<BattleScenePrototype>& scene :
         BaseConfigManager::Instance()->BattleConfigMgr->BattleScenes) {
        SCOPED_TRACE(scene->Map);
        // A new world for each map, so that no mesh of the previous one is measured.
        World world;
        ReadScenesFromFiles(world);
        world.GetScenes().Load(scene->Map);
        world.Step();

        float farthest = 0;
        for (const Ref<Object>& root : world.Roots())
            for (const Ref<MeshRenderer>& part : root->GetAllInChildren<MeshRenderer>())
                for (const Vector3& point : part->mesh->vertices) {
                    // The offset from the middle at (300, 300), without its sign, since the field
                    // is the same on all sides.
                    const Vector3 off =
                        glm::abs(part->GetObject()->ToWorldPoint(point) - Vector3(300, 0, 300));
                    // The worst viewer stands in the opposite corner of the field, which adds 250
                    // on both axes. A point 300 east of the middle gives hypot(550, 250), about
                    // 604. Height is left out.
                    farthest = std::max(farthest, std::hypot(off.x + kField, off.z + kField));
                }
        EXPECT_LT(farthest, seen) << "what lies beyond vanishes as the view turns to it";

        const Vector3 sun = world.Find("/Sun")->Get<Light>()->GetObject()->Forward();
        const auto& angles = scene->Camera->rotation();
        const Vector3 view = FromEuler({angles.x(), angles.y(), angles.z()}) * kForward;
        // Only the horizontal directions count. A positive product means that the light travels
        // the way the camera looks, and so falls on the side of the winners that it sees.
        EXPECT_GT(glm::dot(Vector2(sun.x, sun.z), Vector2(view.x, view.z)), 0.3f);
    }
}

} // namespace
