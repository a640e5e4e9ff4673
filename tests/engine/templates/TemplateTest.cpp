/*
 * Checks how layouts in XML become live objects: their components, fields, references, events,
 * styles and nested files. Template reads a text and collects what can't be placed as faults, and
 * Instantiate makes objects from what is left, so most tests read first, look at the faults and
 * then at the objects. Templates are remembered between calls, so the fixture makes them forgotten
 * whenever files or folders change. The same Instantiate also copies live objects, and the pools
 * and scenes are built from layout files as well.
 */
#include "engine/templates/Template.h"

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/RandomSource.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/physics/Layers.h"
#include "engine/scene/World.h"
#include "engine/templates/ObjectPool.h"
#include "engine/templates/fixture/MenuPresenter.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "fixtures/Paths.h"

namespace Engine {
namespace {

using Client::UI::Common::MenuPresenter;
using testing::ElementsAre;
using testing::HasSubstr;

class TemplateTest : public testing::Test {
protected:
    TemplateTest() {
        // At first the assets are those of the project, whose styles the layouts here use. A call
        // of Write exchanges them for the test's own.
        Folders::Install({ProjectDir() / "assets", folder / "data", folder / "scratch"});
        Template::ForgetAll();
    }
    // What was read from the temporary folder must not reach the next test.
    ~TemplateTest() override { Template::ForgetAll(); }

    void Write(const std::string& name, std::string_view text) {
        std::filesystem::create_directories((folder / "assets" / name).parent_path());
        Files::Write(folder / "assets" / name, text);
        // A template read earlier would hide the new text.
        Template::ForgetAll();
        // From here on the assets are just what the test has written, so the project's styles are
        // no longer found there.
        Folders::Install({folder / "assets", folder / "data", folder / "scratch"});
    }

    // Declared before the world, so the files are still there while its objects go.
    TemporaryFolder folder;
    World world;
    LogCapture log;
};

// Has one example of each kind of value: "#" leads to an object by its id, "." means the object
// itself, commas part a list, and an element inside the component fills one entry of the list of
// its name.
constexpr std::string_view kMenu = R"xml(
<object name="Menu" anchor="fill">
  <component class="Client.UI.Common.MenuPresenter" costTxt="#price" iconImg="#icon" limit="7"
             rows="#first, #second" colors="accent, #ff000080" sprite="property/medal">
    <entries title="One, two" price="3" label="#price"/>
    <entries title="Three"/>
  </component>
  <image id="icon" at="0 80" size="160 160"/>
  <text id="price" text="120"/>
  <button id="first" text="Buy" anchor="top left" at="10 -20" size="200 90"
          click="MenuPresenter.OnBuyClick; MenuPresenter.OnTabClick(#second, 2)"/>
  <button id="second" text="Sell" click="MenuPresenter.OnTabClick(., 5)"/>
  <slider id="amount" changed="MenuPresenter.OnAmountChanged"/>
</object>)xml";

TEST_F(TemplateTest, PlacesComponentsFieldsReferencesAndEvents) {
    const Ptr<Template> made = Template::Read(kMenu, "UI/Menu.xml");
    // Compared with an empty list rather than counted, so that a failure prints the faults.
    ASSERT_THAT(made->Faults(), ElementsAre());
    EXPECT_EQ(made->Name(), "Menu");
    const Ref<Object> menu = Instantiate(made);
    const Ref<MenuPresenter> presenter = menu->Get<MenuPresenter>();
    EXPECT_EQ(presenter->limit, 7);
    EXPECT_EQ(presenter->iconImg->GetObject()->Name(), "icon");
    EXPECT_EQ(presenter->rows, (std::vector{menu->ChildByName("first"), menu->ChildByName("second")}));
    ASSERT_EQ(presenter->colors.size(), 2u);
    EXPECT_EQ(presenter->colors[1].r, 1);
    // The last two digits are the alpha: 0x80 is 128 of 255, about 0.502.
    EXPECT_NEAR(presenter->colors[1].a, 0.5f, 0.01f);
    EXPECT_EQ(presenter->sprite->name, "medal");
    ASSERT_EQ(presenter->entries.size(), 2u);
    // The comma stays, because this field is one text and no list.
    EXPECT_EQ(presenter->entries[0].title, "One, two");
    // A reference inside an entry leads to the same text as the one on the component itself.
    EXPECT_EQ(presenter->entries[0].label, presenter->costTxt);

    const Ref<Button> first = menu->ChildByName("first")->Get<Button>();
    // Its click names two calls, and both are made in the order they are written.
    first->OnPointerClick({});
    // The dot in its call stands for the button itself, so the presenter is told "second".
    menu->ChildByName("second")->Get<Button>()->OnPointerClick({});
    menu->ChildByName("amount")->Get<Slider>()->SetValue(0.25f);
    // The presenter already saw the text 120 when it was created, so fields and references are
    // filled in before that.
    EXPECT_THAT(presenter->calls,
                ElementsAre("created with 120", "buy", "tab second 2", "tab second 5", "amount 0.25"));

    // An anchored corner also takes the pivot there, so "at" goes from corner to corner.
    const Rectangle& place = *Rectangle::Of(*first->GetObject());
    EXPECT_EQ(place.Pivot(), Vector2(0, 1));
    // The right edge is 10 + 200 = 210, and the top stays at -20.
    EXPECT_EQ(place.OffsetMax(), Vector2(210, -20));
}

TEST_F(TemplateTest, NamesFileObjectComponentAndMemberOfWhatCantBePlaced) {
    // Each layout holds one mistake, beside the part of the message that has to tell where it is.
    struct Case {
        const char *layout, *fault;
    };
    const Case cases[] = {
        {"<object><component class='Client.UI.Nobody'/></object>",
         "/object, Client.UI.Nobody: there is no such class"},
        {"<object><component class='Engine.Object'/></object>", "Engine.Object: this class is no component"},
        {"<object name='A'><component class='Client.UI.Common.MenuPresenter' cost='3'/></object>",
         "Menu.xml:1: /A (Client.UI.Common.MenuPresenter), cost: there is no such field"},
        {"<object name='A'><component class='Client.UI.Common.MenuPresenter' limit='many'/></object>",
         "/A (Client.UI.Common.MenuPresenter), limit: "},
        {"<object><component class='Client.UI.Common.MenuPresenter' costTxt='#price'/></object>",
         "costTxt: \"#price\" leads to no object"},
        {"<object><component class='Client.UI.Common.MenuPresenter' costTxt='#a'/><image id='a'/></object>",
         "costTxt: /object/a has no Engine.Text"},
        {"<object>\n<text id='a'/>\n<text id='a'/></object>",
         "Menu.xml:3: /object/a, id: there are two objects"},
        {"<object><button click='MenuPresenter.OnBuyClick'/></object>",
         "/object/button (Engine.Button), click: neither this object nor one above it has a MenuPresenter"},
        {"<object><component class='Client.UI.Common.MenuPresenter'/><button "
         "click='MenuPresenter.OnSell'/></object>",
         "click: Client.UI.Common.MenuPresenter has no method OnSell"},
        {"<object><component class='Client.UI.Common.MenuPresenter'/><button "
         "click='MenuPresenter.OnBuyClick(1)'/></object>",
         "takes another number of arguments"},
        {"<object><image colour='#fff'/></object>", "/object/image, colour: there is no such attribute"},
        {"<object><image color='#fff'/></object>", "(Engine.Image), color: no colour is called"},
        {"<object><image sprite='UI/nowhere.png'/></object>", "sprite: there is no picture UI/nowhere.png"},
        {"<object><picture/></object>", "<picture>: there is no style picture"},
        {"<object><image at='1'/></object>", "/object/image, at: it takes 2 numbers"},
        {"<object><image size='1 inf'/></object>", "size: \"inf\" is no number"},
        {"<object><use template='UI/Nowhere'/></object>", "there is no template UI/Nowhere"},
        {"<object>\n<image></object>", "Menu.xml:2: "},
        {"", "Menu.xml"},
    };
    for (const Case& c : cases) {
        const Ptr<Template> made = Template::Read(c.layout, "UI/Menu.xml");
        // Exactly one: a mistake must not bring others after it. The layout is printed, since the
        // cases share this line.
        ASSERT_EQ(made->Faults().size(), 1u) << c.layout << testing::PrintToString(made->Faults());
        EXPECT_THAT(made->Faults()[0], HasSubstr(c.fault));
        // The faults also go to the log, where they are seen without asking the template.
        EXPECT_TRUE(log.Contains(made->Faults()[0]));
        Instantiate(made); // whatever can be placed
    }
    // An empty attribute counts as given on purpose. Just iconImg, which the layout doesn't
    // mention, is reported as unset.
    const Ptr<Template> made = Template::Read(
        "<object><component class='Client.UI.Common.MenuPresenter' costTxt='' rows=''/></object>",
        "UI/Menu.xml");
    ASSERT_EQ(made->Unset().size(), 1u);
    EXPECT_THAT(made->Unset()[0], HasSubstr("(Client.UI.Common.MenuPresenter), iconImg"));
}

TEST_F(TemplateTest, GivesUpOnWhatNeverEnds) {
    std::string deep;
    // The text is well formed and merely far too deep, so the depth itself has to be refused
    // before it uses up the stack.
    for (int i = 0; i < 100000; ++i)
        deep += "<object>";
    for (int i = 0; i < 100000; ++i)
        deep += "</object>";
    const Ptr<Template> nested = Template::Read(deep, "Deep.xml");
    ASSERT_EQ(nested->Faults().size(), 1u);
    // Nothing of it is built, so there is no object to return.
    EXPECT_FALSE(Instantiate(nested));

    // Each file is fine alone, and the circle shows only when one is opened inside the other.
    Write("A.xml", "<object><use template='B'/></object>");
    Write("B.xml", "<object><use template='A'/></object>");
    EXPECT_THAT(Template::Load("A")->Faults()[0], HasSubstr("A.xml contains itself"));

    // Each level doubles the objects of the one below.
    Write("L0.xml", "<object/>");
    // A level has one object more than twice the one below: 1, 3, 7 and so on. Level 14 has 32767
    // and is already above the limit, while level 40 would have some two million million, so the
    // counting must stop early.
    for (int i = 1; i <= 40; ++i) {
        const std::string below = "<use template='L" + std::to_string(i - 1) + "'/>";
        Write("L" + std::to_string(i) + ".xml", "<object>" + below + below + "</object>");
    }
    EXPECT_THAT(Template::Load("L40")->Faults()[0], HasSubstr("more than 20000 objects"));

    // The styles a and b are built on each other, while c holds itself as its content. These are
    // two different ways of never ending.
    Write("Styles/Own.xml", "<styles><style name='a' style='b'/><style name='b' style='a'/><style "
                            "name='c'><c/></style></styles>");
    EXPECT_THAT(Template::Read("<a/>", "Menu.xml")->Faults()[0], HasSubstr("builds on itself"));
    EXPECT_THAT(Template::Read("<c/>", "Menu.xml")->Faults()[0], HasSubstr("deep"));
}

TEST_F(TemplateTest, SurvivesDamagedFiles) {
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    SeededRandom random(7);
    const auto place = [&](std::size_t end) {
        return static_cast<std::size_t>(random.Integer(0, static_cast<std::int64_t>(end)));
    };
    for (int i = 0; i < 300; ++i) {
        std::string xml(kMenu);
        // The even rounds are cut at a random length, and up to six bytes are overwritten in any
        // round. Some rounds, such as the seventh, leave the text whole.
        if (i % 2 == 0) xml.resize(place(xml.size()));
        for (int n = 0; n < i % 7 && !xml.empty(); ++n)
            xml[place(xml.size())] = static_cast<char>(place(256));
        // No result is checked: what counts is that reading and building come to an end. Too
        // little may be left for an object, hence the question below.
        const Ref<Object> made = Instantiate(Template::Read(xml, "UI/Menu.xml"));
        if (made) made->DestroyNow();
    }
    // The world has to go on after all the broken objects have come and gone.
    world.Step();
}

TEST_F(TemplateTest, StylesAndOtherTemplatesTakeAttributesAndContents) {
    // A style is a small template. Words in braces are filled from the attributes of the element
    // that uses it, with those on the style as defaults, and <children/> marks where the contents
    // of that element go.
    Write("Styles/Own.xml", R"(<styles>
      <style name="text"><component class="Text"/></style>
      <style name="box" size="300 200" title="None">
        <component class="Client.UI.Common.MenuPresenter" costTxt="#inner"/>
        <text id="inner" text="{title}!"/>
        <text if="{note}" text="{note}"/>
        <object id="body"><children/></object>
      </style>
      <style name="wide" size="900 200"/>
    </styles>)");
    // The text inside has the same id as the one in the style, so the test can tell which of the
    // two a reference finds.
    Write("Cell.xml", "<box id='cell' title='Cell'><text id='inner' text='own'/></box>");
    const Ptr<Template> made = Template::Read(R"(
      <object>
        <box id="a" style="wide" title="First"><text id="inner" text="mine"/></box>
        <use template="Cell" id="b" size="50 60" title="Second"/>
        <component class="Client.UI.Common.MenuPresenter" costTxt="#inner" rows="#b/body/inner, #a"/>
      </object>)",
                                              "UI/Menu.xml");
    ASSERT_THAT(made->Faults(), ElementsAre());
    const Ptr<Template> box = Template::Read(
        "<box><component class='Client.UI.Common.MenuPresenter' costTxt='#inner'/></box>", "UI/Menu.xml");
    EXPECT_THAT(box->Faults(), ElementsAre()) << "what the root's style has is the file's own";

    const Ref<Object> menu = Instantiate(made);
    const Ref<Object> a = menu->ChildByName("a"), b = menu->ChildByName("b");
    // The style named on the element wins over the size in box, which is 300 200.
    EXPECT_EQ(Rectangle::Of(*a)->Size(), Vector2(900, 200));
    // An attribute at the place of use wins over both the file and its style.
    EXPECT_EQ(Rectangle::Of(*b)->Size(), Vector2(50, 60));
    // The reference was written in the style, so it finds the style's own text and not the one put
    // into its contents. The title comes from the element.
    EXPECT_EQ(a->Get<MenuPresenter>()->costTxt->GetText(), "First!");
    // The title at the place of use replaces the one in Cell.xml.
    EXPECT_EQ(b->Get<MenuPresenter>()->costTxt->GetText(), "Second!");
    // The text and the body. The text for a note is left out, because no note is given.
    EXPECT_EQ(a->ChildCount(), 2);
    // The same "#inner" written in the menu's file finds the text written there, even though it
    // ends up inside the box.
    EXPECT_EQ(menu->Get<MenuPresenter>()->costTxt->GetText(), "mine");
    // A path with slashes goes on into the used file, whose inner parts a bare id doesn't reach.
    EXPECT_EQ(menu->Get<MenuPresenter>()->rows[0]->Get<Text>()->GetText(), "own");
}

TEST_F(TemplateTest, CopiesLiveObjectsWithReferencesIntoTheCopy) {
    const Ref<Object> menu = Instantiate(Template::Read(kMenu, "UI/Menu.xml"));
    const Ref<MenuPresenter> original = menu->Get<MenuPresenter>();
    // The original is changed after it was built, so the copy shows whether it is made from the
    // living object or from the layout.
    original->costTxt->SetText("99");
    original->timer = 5;
    bool heard = false;
    // A listener added by code belongs to this one object. The calls from the layout are copied.
    menu->ChildByName("first")->Get<Button>()->click.Add([&] { heard = true; });
    menu->ChildByName("icon")->SetActive(false);

    const Ref<Object> copy = Instantiate(menu);
    const Ref<MenuPresenter> presenter = copy->Get<MenuPresenter>();
    EXPECT_NE(presenter->costTxt, original->costTxt);
    // A reference to something inside the original now leads to its counterpart in the copy.
    EXPECT_EQ(presenter->costTxt, copy->ChildByName("price")->Get<Text>());
    EXPECT_EQ(presenter->entries[0].label, presenter->costTxt);
    EXPECT_EQ(presenter->limit, 7);
    EXPECT_EQ(presenter->timer, 0) << "what a script keeps for itself stays with the original";
    EXPECT_FALSE(copy->ChildByName("icon")->IsActive());
    copy->ChildByName("first")->Get<Button>()->OnPointerClick({});
    EXPECT_FALSE(heard);
    // The copy was created itself, with the text as it was then, and its button calls the copy's
    // presenter.
    EXPECT_THAT(presenter->calls, ElementsAre("created with 99", "buy", "tab second 2"));
    // The click on the copy didn't reach the original.
    EXPECT_THAT(original->calls, ElementsAre("created with 120"));
    EXPECT_EQ(Rectangle::Of(*copy->ChildByName("first"))->Size(), Vector2(200, 90));

    // A part can be copied by itself and put under another parent.
    const Ref<Object> second = Instantiate(copy->ChildByName("price"), menu);
    EXPECT_EQ(second->Parent(), menu);
    EXPECT_EQ(second->Get<Text>()->GetText(), "99");
}

TEST_F(TemplateTest, PoolsUseObjectsAgain) {
    // The folder gives the name of the pool and the file the name to ask for.
    Write("Pools/Projectiles/shell.xml", "<node position='1 2 3' tag='shell'><component "
                                         "class='Client.UI.Common.MenuPresenter' limit='3'/></node>");
    ObjectPool& pool = world.Part<ObjectPools>()["Projectiles"];
    const Ref<Object> first = pool.Spawn("shell"), second = pool.Spawn("shell");
    ASSERT_TRUE(first && second);
    EXPECT_NE(first, second);
    EXPECT_EQ(first->Position(), Vector3(1, 2, 3));
    // The object is set inactive and kept. It isn't destroyed.
    pool.Despawn(first);
    pool.Despawn(first); // twice is no second copy
    EXPECT_FALSE(first->IsActiveInScene());
    EXPECT_EQ(pool.Spawn("shell"), first);
    EXPECT_TRUE(first->IsActiveInScene());
    // If giving it back twice had stored it twice, the same object would now be handed out a
    // second time while in use.
    EXPECT_NE(pool.Spawn("shell"), first);
    // Coming out of the pool again doesn't create the presenter anew, so a script can't count on
    // that to reset itself.
    EXPECT_EQ(first->Get<MenuPresenter>()->calls.size(), 1u) << "created once";
    pool.Despawn(first);
    // An object may be destroyed while it waits in the pool. The next request has to pass over it
    // and still give one.
    first->DestroyNow();
    EXPECT_TRUE(pool.Spawn("shell"));
    // An unknown name gives nothing, and the log names the pool that was asked.
    EXPECT_FALSE(pool.Spawn("nothing"));
    EXPECT_TRUE(log.Contains("Projectiles"));
}

TEST_F(TemplateTest, ScenesComeFromFiles) {
    Write(
        "Scenes/Hall.xml",
        "<scene><node name='Stage' layer='Building'><node name='Lamp'/></node><node name='Second'/></scene>");
    ReadScenesFromFiles(world);
    // The scenes are looked at after the step, and the one that doesn't exist must not keep the
    // other from loading.
    world.GetScenes().Load("Hall");
    world.GetScenes().LoadBeside("Nowhere");
    world.Step();
    EXPECT_EQ(world.GetScenes().ActiveName(), "Hall");
    // The file gives a layer to Stage alone, so the Lamp below it has taken it over.
    EXPECT_EQ(world.Find("Lamp")->Layer(), 3);
    // The leading slash asks for an object at the top of the scene.
    EXPECT_TRUE(world.Find("/Second"));
    EXPECT_TRUE(log.Contains("Nowhere"));
}

TEST_F(TemplateTest, AUsedFileGetsMoreChildrenAndComponents) {
    // Three layers of use: the scene uses Tank.xml, which uses Rig.xml, and each adds something to
    // the same object.
    Write("Rig.xml", "<node name='Rig'><component class='Camera' depth='3' fieldOfView='40' stack='.'/><node "
                     "name='Old'/></node>");
    Write("Tank.xml", "<use template='Rig'><node name='Middle'/></use>");
    const Ptr<Template> scene = Template::Read(R"(<node>
      <use template="Tank" id="tank">
        <component class="Camera" fieldOfView="70" stack="#inner, #outer"/>
        <component class="Light"/>
        <node id="inner"><component class="Camera" layerMask="All, -Volume, -Tank"/></node>
      </use>
      <node id="outer"><component class="Camera" layerMask="Terrain, Bridge" stack="#tank"/></node>
    </node>)",
                                               "Scene.xml");
    ASSERT_THAT(scene->Faults(), testing::IsEmpty());
    const Ref<Object> tank = Instantiate(scene)->Child(0);
    std::vector<std::string> names;
    for (const Ref<Object>& child : tank->Children())
        names.push_back(child->Name());
    // The children of the innermost file come first, then those added by each file that uses it.
    EXPECT_THAT(names, testing::ElementsAre("Old", "Middle", "inner"));
    EXPECT_TRUE(tank->Get<Light>());
    // The Camera written at the place of use changes the one from Rig.xml and adds no second one.
    // Light wasn't there before, so it is added.
    ASSERT_EQ(tank->GetAll<Camera>().size(), 1u);
    const Camera& camera = *tank->Get<Camera>();
    // Rig.xml sets the depth, and the scene doesn't mention it, so it stays. The field of view is
    // given in both, and the scene wins.
    EXPECT_EQ(camera.depth, 3);
    EXPECT_EQ(camera.fieldOfView, 70);
    // The list from the scene takes the place of the one in Rig.xml. Added to it, it would have
    // three entries.
    ASSERT_EQ(camera.stack.size(), 2u);
    // After "All" a minus takes a layer away, so the mask has all bits but those two.
    EXPECT_EQ(camera.stack[0]->layerMask, ~Layers::Mask({"Volume", "Tank"}));
    EXPECT_EQ(camera.stack[1]->layerMask, Layers::Mask({"Terrain", "Bridge"}));

    // A misspelled layer is told as a fault and doesn't quietly become an empty mask.
    EXPECT_THAT(
        Template::Read("<node><component class='Camera' layerMask='Terrane'/></node>", "A.xml")->Faults(),
        testing::ElementsAre(HasSubstr("no layer \"Terrane\"")));
}

} // namespace
} // namespace Engine
