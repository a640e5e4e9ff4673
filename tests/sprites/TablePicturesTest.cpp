/*
 * Checks the game's tables against its pictures. SQL questions collect sprite names, and each must
 * lead to a readable picture that differs from the others of its question. The loaded
 * configuration then serves to check the chosen look of weapon skills and the size of item icons.
 * The last test also saves a picture with one frame for each kind of item, for people to look at.
 */
#include <map>
#include <set>

#include "data/db/DB.h"
#include "engine/draw/PictureCache.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;
using Client::ClientUtil;

namespace {

// The game's own tables and atlases.
class TablePictures : public testing::Test {
protected:
    GameTables files;
    // Load is called on the member above, so the two have to stay in this order.
    ConfigManager& tables = files.Load();
    InterfaceStage stage;
};

TEST_F(TablePictures, EveryNameHasAPictureOfItsOwn) {
    // Each query gives "ATLAS/SPRITE".
    const char* const questions[] = {
        "SELECT family.keyname || '/' || icon FROM items JOIN item_sub_families kind ON kind.id = "
        "sub_family_id "
        "JOIN item_families family ON family.id = family_id WHERE family.keyname <> 'material'",
        "SELECT 'property/' || icon || '_coin' FROM items WHERE sub_family_id <= 3",
        "SELECT 'chest/' || icon || '_open' FROM items WHERE sub_family_id BETWEEN 80 AND 82",
        "SELECT 'Hall/' || icon FROM items WHERE sub_family_id = 130",
        "SELECT 'tanktype/' || keyname FROM item_sub_families WHERE family_id = 2",
        "SELECT 'crewcareer/' || i18n_name FROM item_sub_families WHERE family_id = 7",
        "SELECT family.keyname || '/' || kind.keyname FROM item_sub_families kind "
        "JOIN item_families family ON family.id = family_id WHERE family_id IN (3, 4, 10)",
        "SELECT 'tank/' || icon FROM sub_tanks",
        "SELECT 'decoration/' || defualt_decoration FROM tanks",
        "SELECT 'propertyicon/' || icon FROM tank_components",
        "SELECT 'crew/' || icon FROM sub_crews UNION SELECT 'crew/' || speaker_icon FROM unlock_item_prompts",
        "SELECT 'LittleCrewIcon/' || icon FROM sub_crews",
        "SELECT 'skill/' || icon FROM skills",
        "SELECT 'buff/' || icon FROM buffs WHERE icon <> ''",
        "SELECT 'militaryrank/' || i18n_name FROM military_ranks",
        "SELECT 'modelSelect/' || icon FROM battle_modes UNION SELECT 'modelSelect/' || icon FROM "
        "battle_mode_slots",
        "SELECT 'modelSelect/' || icon_background FROM battle_modes",
        "SELECT 'modelSelect/' || background FROM battles",
        "SELECT 'Scene/' || icon FROM battle_scenes",
        "SELECT 'shopicon/' || icon FROM shops",
        "SELECT 'rankicon/' || icon FROM rank_categories",
        "SELECT icon FROM goods UNION SELECT 'ActivityBg/' || pic_url FROM activities "
        "WHERE pic_url <> '' AND pic_url NOT LIKE 'http%' "
        "UNION SELECT 'ActivityBg/' || background FROM popup_properties WHERE background <> ''",
        "SELECT 'shopiconbg/' || background || '_01' FROM goods",
        "SELECT 'shopiconbg/' || background || '_03' FROM goods",
        "SELECT 'shopiconbg/' || background || '_04' FROM goods",
    };
    // Pictures are compared only within one question, so the same picture may serve in two of
    // them. Names that have to differ from each other therefore belong in one question, joined by
    // UNION where they come from several tables.
    for (const char* question : questions) {
        // Many rows may share an icon. The set keeps each name once, so a shared icon is read a
        // single time.
        std::set<std::string> names;
        for (auto rows = DB::Get()->Read(question); rows.Read();)
            names.insert(rows.GetString(0));
        // A question that finds no rows would otherwise pass without having checked anything.
        EXPECT_FALSE(names.empty()) << question;
        std::map<std::string, std::string> byPixels;
        for (const std::string& name : names) {
            // The first slash parts atlas from sprite: "Hall/x" gives "Hall" and "x". The goods
            // table has to hold the slash in its icon itself, as its question adds none.
            const std::size_t slash = name.find('/');
            const Ptr<Sprite> sprite = ClientUtil::GetSprite(name.substr(0, slash), name.substr(slash + 1));
            // The sprite is used in the next step, so a missing one ends the test here; so does a
            // picture that cannot be read.
            ASSERT_TRUE(sprite) << name;
            const Ptr<Texture> read = PictureCache::Current().Read(*sprite);
            ASSERT_TRUE(read) << name;
            const Texture& picture = *read;
            // The raw bytes of all pixels serve as the key, so a difference in a single pixel is
            // enough to tell two pictures apart.
            const std::string pixels(reinterpret_cast<const char*>(picture.Pixels()),
                                     sizeof(std::uint32_t) * picture.Width() * picture.Height());
            // If the pixels are already known, emplace keeps the old entry and returns it. Its
            // name then differs from this one, and the failure shows both names.
            EXPECT_EQ(byPixels.emplace(pixels, name).first->second, name) << "look the same";
        }
    }
}

// The button shows it while the weapon is aimed.
TEST_F(TablePictures, EveryWeaponOfASkillCanLookChosen) {
    const auto& effects = *tables.BattleConfigMgr->EffectDict;
    // One launching effect at level 1 is enough to make the skill need the second picture, whose
    // name is the icon with "_selected" behind it. Effects of higher levels are not looked at.
    for (const auto& [id, skill] : *tables.BattleConfigMgr->SkillDict)
        for (const std::int32_t effect : skill->GetLevelEffect(1)->EffectIds)
            if (const EffectType type = effects.At(effect)->Type;
                type == EffectType::LaunchWeapon || type == EffectType::LaunchSmokeBomb)
                EXPECT_TRUE(ClientUtil::GetSprite("skill", skill->Icon + "_selected")) << id;
}

TEST_F(TablePictures, EveryItemFitsItsFrame) {
    const Ref<Object> ground = stage.Show("<image anchor='fill' color='ground'/>");
    std::set<std::int32_t> kinds;
    // Every item is measured, but only the first of each sub-family stays visible for the saved
    // picture.
    for (const Ptr<ItemPrototype>& item : tables.ItemConfigMgr->Items) {
        const Ref<Object> frame = ClientUtil::CreateCommonIcon(ground, item, 120);
        const Ref<Object> icon = frame->Descendant("icon");
        ASSERT_TRUE(icon->Get<Image>()->GetSprite()) << item->Id;
        // The size of the rectangle leaves out the icon's own scale, so it is multiplied in. The
        // longer side counts: 100 by 80 at scale 1.5 gives 150, which lies within 110 to 184.
        const Vector2 size = Rectangle::Of(*icon)->Size() * icon->LocalScale().x;
        EXPECT_THAT(std::max(size.x, size.y), testing::AllOf(testing::Ge(110), testing::Le(184))) << item->Id;
        // The place is the number of kinds seen before this item, in rows of eight that are 240
        // apart. Place 9 is the second of the second row: x = 1 * 240 - 840 = -600 and y = 480 -
        // 240 = 240.
        const auto place = static_cast<int>(kinds.size());
        Rectangle::Of(*frame)->SetAnchoredPosition(Vector2(place % 8 * 240 - 840, 480 - place / 8 * 240));
        // The insertion succeeds only for a new sub-family. A repeated one gets the next free
        // place too, but is hidden, so it does not cover the frame that comes there.
        frame->SetActive(kinds.insert(item->SubFamily->Id).second);
    }
    // The stage takes a step with all frames in place before the picture is saved.
    stage.Step();
    stage.world.Part<Screen>().SavePicture(PanelPicture("CommonIcon-kinds"));
}

} // namespace
