/*
 * Draws small scenes through the whole engine and checks single pixels of the frames. Most tests
 * place squares of 100 pixels with AddSquare, call Draw, which runs one frame and returns it, and
 * compare places that ColorAt finds by their offset from the middle. The scene is new for each
 * test, but the application, the graphics, the content folders and the log sink are shared, so a
 * test that changes one of these puts it back before its last checks.
 */
#include "engine/render/DrawPass.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/AtlasFile.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteMask.h"
#include "engine/render/TrailRenderer.h"
#include "tests/engine/render/Screen.h"
#include "tests/OwnFolder.h"

namespace {
class DrawPassTest : public DrawnTest {};

// The usual tolerance is about 5 steps of 255, enough for rounding in blending and in the bytes of
// the frame.
void ExpectColor(Color found, Color expected, float tolerance = 0.02f) {
    EXPECT_TRUE(found.IsNear(expected, tolerance))
        << fmt::format("expected {:.2f} {:.2f} {:.2f}, found {:.2f} {:.2f} {:.2f}", expected.r, expected.g, expected.b,
                       found.r, found.g, found.b);
}
}

TEST_F(DrawPassTest, SortsByLayerThenOrderThenQueueThenDistanceThenCreation) {
    // The defaults are equal for all, so a case names just the values up to the one that has to
    // decide.
    struct Place {
        const char* layer = "Default";
        int order = 0, queue = 3000;
        float z = 0;
    };
    // Each case also sets a later key the other way round where it can: in the first one, order
    // 9999 would win if the layer did not count before it.
    const struct {
        const char* what;
        Place below, above;
    } cases[] = {
        {"layer before order", {"IngameChip", 9999}, {"UI", -5}},
        {"order before queue", {"Default", 1, 4000}, {"Default", 2, 3000}},
        {"negative orders", {"Default", -3}, {"Default", -2}},
        {"queue before distance", {"Default", 0, 3000, -500}, {"Default", 0, 3001, 500}},
        {"distance", {"Default", 0, 3000, 1}, {"Default", 0, 3000, -500}},
        {"near the eye and behind it", {"Default", 0, 3000, 0.001f}, {"Default", 0, 3000, -0.001f}},
    };
    int column = 0;
    // Columns are 100 pixels apart, the width of a square, so neighbors touch without covering
    // each other. Each square has a material of its own, as the queue belongs to the material and
    // would otherwise be shared.
    const auto add = [&](Color color, const Place& place) {
        SpriteRenderer* square = AddSquare(color, {float(column * 100 - 400), 0});
        square->SetSortingLayer(place.layer);
        square->sortingOrder = place.order;
        square->material = std::make_shared<Material>();
        square->material->renderQueue = place.queue;
        const Vector3 position = square->GetObject()->LocalPosition();
        square->GetObject()->SetLocalPosition({position.x, position.y, place.z});
    };
    for (const auto& one : cases) {
        add(Green, one.above); // Made first, to be covered if the order were wrong.
        add(Red, one.below);
        ++column;
    }
    AddSquare(Red, {float(column * 100 - 400), 0});
    AddSquare(Green, {float(column * 100 - 400), 0}); // Equal in all: the later one.

    const Image picture = Draw("order");
    for (int i = 0; i <= column; ++i) {
        SCOPED_TRACE(i < column ? cases[i].what : "creation");
        ExpectColor(ColorAt(picture, i * 100 - 400, 0), Green);
    }
}

TEST_F(DrawPassTest, UnknownSortingLayersChangeNothing) {
    SpriteRenderer* square = AddSquare(Red);
    square->SetSortingLayer("UIFx");
    // The name is not known, so the layer set just before stays.
    square->SetSortingLayer("Nowhere");
    EXPECT_EQ(square->sortingLayer, SortingLayer::UIFx);
}

TEST_F(DrawPassTest, CamerasDrawTheirLayersInTheOrderOfTheirDepth) {
    // This camera sees objects on layers 0 and 10, the early one those on layer 5. The blue square
    // on layer 7 is seen by neither and must not appear.
    camera->layers = 1u << 0 | 1u << 10;
    camera->depth = 5;
    auto* early = SceneObject::Create("early", root)->Add<Camera>();
    early->layers = 1u << 5;
    SpriteRenderer* hud = AddSquare(Red);
    hud->GetObject()->SetLayer(5);
    hud->SetSortingLayer("Top");
    // Covers 0 to 100 while the red one covers -50 to 50, so at 20 both are present and at -20
    // just the red one.
    AddSquare(Green, {50, 0});
    AddSquare(Blue, {200, 0})->GetObject()->SetLayer(7);

    const Image picture = Draw("cameras");
    ExpectColor(ColorAt(picture, -20, 0), Red);
    ExpectColor(ColorAt(picture, 20, 0), Green); // Drawn by the later camera, whatever its sorting layer.
    ExpectColor(ColorAt(picture, 200, 0), Color::Black);

    // Now the other camera draws last, and the red square wins at the same pixel.
    camera->depth = -5;
    ExpectColor(ColorAt(Draw("cameras"), 20, 0), Red);
}

TEST_F(DrawPassTest, CamerasThatGoTogetherFadeAsTheyWereSeen) {
    camera->layers = 1u << 0;
    // The layer number serves as depth too, so the camera for layer 6 draws over the one for layer
    // 5.
    const auto addCamera = [&](Color color, float right, int layer) {
        auto* added = SceneObject::Create("popup", root)->Add<Camera>();
        added->depth = float(layer);
        added->layers = 1u << layer;
        AddSquare(color, {right, 0})->GetObject()->SetLayer(layer);
        return added;
    };
    Camera *lower = addCamera(Red, 50, 5), *upper = addCamera(Green, 0, 6);
    Draw("together");
    // The upper camera goes first, so the order of the calls is the reverse of the order of
    // drawing. The picture must still follow the depths. FadeOut comes before SetActive, while the
    // camera can still be seen.
    for (Camera* gone : {upper, lower}) {
        DrawPass::FadeOut(*gone, nullptr, 1);
        gone->GetObject()->SetActive(false);
    }
    // Taken right after the start, when the fade has hardly begun, so the full colors are
    // expected: at 20 green over red, at 80 red alone. The loop at the end lets the fades run out,
    // so that none reaches into the next test.
    const Image picture = Draw("together");
    ExpectColor(ColorAt(picture, -20, 0), Green);
    ExpectColor(ColorAt(picture, 20, 0), Green);
    ExpectColor(ColorAt(picture, 80, 0), Red);
    while (DrawPass::IsFading()) Application::Turn();
}

TEST_F(DrawPassTest, MasksLetShowInsideOrOutside) {
    AddSquare(Red, {-200, 0})->mask = MaskMode::Inside;
    AddSquare(Green, {0, 0})->mask = MaskMode::Outside;
    AddSquare(Blue, {200, 0});
    SpriteRenderer* small = AddSquare(Red, {400, 0});
    // Now 20 pixels wide and high, so it lies wholly within the mask.
    small->GetObject()->SetLocalScale(small->GetObject()->LocalScale() * 0.2f);
    small->mask = MaskMode::Inside;
    SceneObject* object = SceneObject::Create("mask", root);
    // A band from -500 to 500 across and from -20 to 20 upwards. Height 0 is thus within it and
    // height 30 outside, though still on the large squares.
    object->SetLocalScale({1000 * Pixel, 40 * Pixel, 0});
    auto* mask = object->Add<SpriteMask>();
    mask->sprite = Square();

    const Image picture = Draw("masks");
    ExpectColor(ColorAt(picture, -200, 0), Red);
    ExpectColor(ColorAt(picture, -200, 30), Color::Black);
    ExpectColor(ColorAt(picture, 0, 0), Color::Black);
    ExpectColor(ColorAt(picture, 0, 30), Green);
    ExpectColor(ColorAt(picture, 200, 30), Blue);
    ExpectColor(ColorAt(picture, 400, 0), Red);

    mask->isSolid = true; // Which shows nowhere.
    EXPECT_EQ(Draw("masks").pixels, picture.pixels);

    // The mask now applies to no sprite. What shows only inside a mask vanishes altogether, and
    // what shows outside appears whole.
    mask->renderingLayers = 0;
    const Image unmasked = Draw("masks");
    ExpectColor(ColorAt(unmasked, -200, 0), Color::Black);
    ExpectColor(ColorAt(unmasked, 0, 0), Green);
}

TEST_F(DrawPassTest, ClipsCutHardOrSoftAndWithinEachOther) {
    const Matrix toWorld = Matrix::From({}, {}, {Pixel, Pixel, 1});
    // Reaches from -400 to 100 across and from -50 to 50 upwards, as the region holds a corner and
    // a size.
    const Clip outer{.toWorld = toWorld, .region = {-400, -50, 500, 100}};
    // Fades over 100 pixels at its left and right and cuts hard above and below. At -150 a point
    // is 50 pixels within the left border, so it has half the light. The right border of this clip
    // is at 200, so at 98 the fade has not begun, and the outer clip cuts hard at 100.
    const Clip soft{.toWorld = toWorld, .region = {-200, -200, 400, 400}, .softness = {100, 0}, .outer = &outer};
    const Vertex corners[] = {{{-500, -300}, {}}, {{500, -300}, {}}, {{500, 300}, {}}, {{-500, 300}, {}}};
    // The function keeps references to the clip and the corners, so both are declared before the
    // object that draws them and outlive it.
    const Painted painted(*root, [&](DrawList& list) { list.AddQuads({}, {.clip = &soft}, toWorld, corners); });

    const Image picture = Draw("clips");
    const auto light = [&](int x, int y) { return ColorAt(picture, x, y).r; };
    EXPECT_EQ(light(0, 0), 1);
    EXPECT_NEAR(light(-150, 0), 0.5f, 0.02f);
    EXPECT_EQ(light(-202, 0), 0);
    EXPECT_EQ(light(0, 48), 1);
    EXPECT_EQ(light(0, 52), 0) << "cut by the outer one";
    EXPECT_EQ(light(98, 0), 1);
    EXPECT_EQ(light(102, 0), 0);
}

TEST_F(DrawPassTest, DrawsFarFromTheOriginWithoutTrembling) {
    // Near 2777 neighboring floats are about 0.00024 apart, almost a tenth of a pixel of 0.0028.
    // Rounding in several steps at such places would shift edges visibly.
    camera->GetObject()->SetPosition({2777.7f, -1000.3f, 0});
    const Vertex corners[] = {{{0, 0}, {}, Vertex::Premultiplied(Green)},
                              {{100, 0}, {}, Vertex::Premultiplied(Green)},
                              {{0, 100}, {}, Vertex::Premultiplied(Green)}};
    const Matrix toWorld = Matrix::From(camera->GetObject()->Position(), {}, {Pixel, Pixel, 1});
    const Matrix left = Matrix::From(camera->GetObject()->Position() - Vector3{300 * Pixel, 0}, {}, {Pixel, Pixel, 1});
    // The last corner is doubled, which turns the quad into a triangle with its right angle at the
    // origin of the matrix. At (60, 60) a point is past the slanted side, as 60 + 60 is more than
    // 100.
    const Vertex quad[] = {corners[0], corners[1], corners[2], corners[2]};
    const Painted painted(*root, [&](DrawList& list) {
        list.AddQuads({}, {}, toWorld, quad);
        // The last argument halves the color, so green over black becomes 0.5.
        list.AddQuads({}, {}, left, quad, 0.5f);
    });
    const Image picture = Draw("far");
    ExpectColor(ColorAt(picture, 0, 0), Green);
    ExpectColor(ColorAt(picture, 97, 0), Green);
    ExpectColor(ColorAt(picture, -290, 10), {0, 0.5f, 0, 1});
    ExpectColor(ColorAt(picture, -1, 0), Color::Black);
    ExpectColor(ColorAt(picture, 60, 60), Color::Black);
}

TEST_F(DrawPassTest, MaterialsAreShared) {
    const AssetRef<Material> material = std::make_shared<Material>("Normal");
    for (const int x : {-100, 100}) AddSquare(Red, {float(x), 0})->material = material;
    // Copied before the tint is set, so the third square has to stay red while the two that share
    // the material change together.
    const AssetRef<Material> copy = material->Copy();
    AddSquare(Red, {300, 0})->material = copy;
    material->SetColor("tint", {0.5f, 1, 1, 1});

    const Image picture = Draw("materials");
    ExpectColor(ColorAt(picture, -100, 0), {0.5f, 0, 0, 1});
    ExpectColor(ColorAt(picture, 100, 0), {0.5f, 0, 0, 1});
    ExpectColor(ColorAt(picture, 300, 0), Red);

    material->SetShader("Glow");
    // Lies beneath the red square. The expected color holds both the full red and this 0.5 of
    // blue: the glow adds to what is there, where a covering square would leave no blue.
    AddSquare({0, 0, 0.5f, 1}, {-100, 0})->sortingOrder = -1;
    ExpectColor(ColorAt(Draw("materials"), -100, 0), {1, 0, 0.5f, 1});
}

TEST_F(DrawPassTest, AnOutlineGoesRoundTheWholeAndNotRoundItsParts) {
    const AssetRef<Material> material = std::make_shared<Material>("Outline");
    material->SetFloat("outlineWidth", 10);
    // The two squares meet at 0 and form one shape from -100 to 100. An outline around each would
    // show at the seam, so that pixel must be red. The outline of 10 pixels ends at -110: -105 is
    // white and -115 black.
    for (const int x : {-50, 50}) AddSquare(Red, {float(x), 0})->material = material;
    SpriteRenderer* shadow = AddSquare({0, 0, 1, 0.2f}, {0, -100}); // Too thin to belong to the shape.
    shadow->material = material;

    const Image picture = Draw("outline");
    ExpectColor(ColorAt(picture, 0, 0), Red);
    ExpectColor(ColorAt(picture, 48, 0), Red);
    ExpectColor(ColorAt(picture, -105, 0), Color::White);
    ExpectColor(ColorAt(picture, -115, 0), Color::Black);
    ExpectColor(ColorAt(picture, 0, -155), Color::Black);

    // The camera hangs below the root and would move along, so it is put back to the origin. The
    // shape now begins at -70 and its outline at -80, which leaves -81 empty, where the square was
    // before.
    root->SetLocalPosition({30 * Pixel, 0});
    camera->GetObject()->SetPosition({});
    ExpectColor(ColorAt(Draw("outline-moved"), -81, 0), Color::Black); // Nothing is left of where it was.
}

TEST_F(DrawPassTest, ABlurCoversWhatWasDrawnUpToItsCamera) {
    SpriteRenderer* white = AddSquare(Color::White, {-300, 0});
    auto* later = SceneObject::Create("later", root)->Add<Camera>();
    // Draws after the blurred camera, so its square must keep sharp edges: black at 246 and white
    // at 253, around its border at 250.
    later->depth = 1, later->layers = 1u << 5;
    camera->layers = 1;
    AddSquare(Color::White, {300, 0})->GetObject()->SetLayer(5);
    SceneObject* blur = SceneObject::Create("blur", camera->GetObject());
    blur->Add<CameraBlur>()->radius = 16;

    const Image picture = Draw("blur");
    // The square ends here. A blur spreads the edge to both sides, so the border itself gets about
    // half the light and some reaches 4 pixels beyond.
    const float edge = ColorAt(picture, -350, 0).r;
    EXPECT_NEAR(edge, 0.5f, 0.1f);
    EXPECT_GT(ColorAt(picture, -354, 0).r, 0.1f);
    ExpectColor(ColorAt(picture, -300, 0), Color::White);
    ExpectColor(ColorAt(picture, 246, 0), Color::Black);
    ExpectColor(ColorAt(picture, 253, 0), Color::White);

    // The picture behind it moves at half the rate.
    const auto shift = [&](float pixels) { white->GetObject()->SetLocalPosition({pixels * Pixel, 0}); };
    // The square now begins at -250. The next frame still shows the old blurred picture at -300,
    // and the one after it the new one, so both calls of Draw are needed and their order matters.
    shift(-200);
    ExpectColor(ColorAt(Draw("blur"), -300, 0), Color::White);
    ExpectColor(ColorAt(Draw("blur"), -300, 0), Color::Black);

    blur->SetActive(false);
    // Only 4 pixels outside the square, where the blur would have left some light.
    ExpectColor(ColorAt(Draw("blur"), -254, 0), Color::Black);
}

TEST_F(DrawPassTest, TheFilterMakesChipsDifferToEyesThatMissColors) {
    const Color chips[] = {Color::FromRgb(0xe0223f), Color::FromRgb(0x3fae3f), Color::FromRgb(0x2f77e6),
                           Color::FromRgb(0xffc31a), Color::FromRgb(0x9a45dc)};
    for (int i = 0; i < 5; ++i) AddSquare(chips[i], {float(i * 120 - 240), 0});
    AddSquare(Color{0.5f, 0.5f, 0.5f, 1}, {400, 0});
    auto* filter = SceneObject::Create("filter", root)->Add<ColorBlindFilter>();

    // Goes through every mode in the table, so a mode added there is tested for keeping greys as
    // well.
    for (const auto& [name, mode] : EnumTableOf(ColorBlindMode()).Entries()) {
        SCOPED_TRACE(name);
        filter->mode = ColorBlindMode(mode);
        const Image picture = Draw("colors-" + std::string(name));
        ExpectColor(ColorAt(picture, 400, 0), {0.5f, 0.5f, 0.5f, 1}, 0.03f); // Greys stay.
        if (filter->mode != ColorBlindMode::Achromatopsia) continue;
        std::vector<float> lights;
        for (int i = 0; i < 5; ++i) {
            const Color seen = ColorAt(picture, i * 120 - 240, 0);
            ExpectColor(seen, {seen.r, seen.r, seen.r, 1}, 0.01f); // The settings promise greys.
            // The weights add up to 1, so for a grey this is the value of its channels.
            lights.push_back(0.299f * seen.r + 0.587f * seen.g + 0.114f * seen.b);
        }
        // Once sorted, only neighbors need comparing: if each of them differs by more than 0.06,
        // so does every other pair.
        std::ranges::sort(lights);
        for (size_t i = 1; i < lights.size(); ++i) EXPECT_GT(lights[i] - lights[i - 1], 0.06f);
    }
}

TEST_F(DrawPassTest, ATrailFollowsAndForgets) {
    SceneObject* object = SceneObject::Create("trail", root);
    auto* trail = object->Add<TrailRenderer>();
    trail->startWidth = trail->endWidth = 40 * Pixel;
    // The old end of the trail must stay as bright as the new one, so that the pixel at -200 can
    // be compared with plain white.
    trail->endColor = Color::White;
    const auto moveTo = [&](int pixels) {
        object->SetLocalPosition({float(pixels) * Pixel, 0});
        Application::Turn();
    };
    for (int x = -300; x <= 0; x += 50) moveTo(x);
    ExpectColor(ColorAt(Draw("trail"), -200, 0), Color::White);

    // Moved while inactive, the object must not draw a line from 0 to 300. The pixel at 100 lies
    // on that way and has to be black, while the short move from 300 to 310 leaves a trail again.
    object->SetActive(false); // As a pool does.
    object->SetLocalPosition({300 * Pixel, 0});
    object->SetActive(true);
    moveTo(300);
    moveTo(310);
    const Image picture = Draw("trail");
    ExpectColor(ColorAt(picture, 100, 0), Color::Black);
    ExpectColor(ColorAt(picture, 305, 0), Color::White);

    // The object stands still meanwhile, so no new piece is added and the old ones expire.
    for (int i = 0; i < 30; ++i) Application::Turn();
    ExpectColor(ColorAt(Draw("trail"), 305, 0), Color::Black);
}

TEST_F(DrawPassTest, ManySpritesTakeFewDrawCalls) {
    const AssetRef<Sprite> atlases[] = {Square(), Square(), Square(), Square()};
    for (int i = 0; i < 2000; ++i) {
        SpriteRenderer* chip = AddSquare(Red, {float(i * 37 % 1200 - 600), float(i * 53 % 700 - 350)});
        // Within a sorting layer i grows by 13 from one sprite to the next, and 13 * 7 % 4 is 3,
        // so the texture changes with every sprite. A new call at each change would take nearly
        // 2000 of them.
        chip->sprite = atlases[i * 7 % 4];
        chip->sortingLayer = SortingLayer(i % 13);
    }
    Draw("many");
    EXPECT_LE(Graphics::DrawCalls(), 4);
}

TEST_F(DrawPassTest, NoFrameWaitsForAPicture) {
    std::promise<void> disk;
    // The reader waits until the test lets it go, as a slow disk would. The future is shared
    // because that makes the function copyable.
    const auto read = [isRead = disk.get_future().share()] {
        isRead.wait();
        Image white(4, 4);
        std::ranges::fill(white.pixels, uint8_t(255));
        return Texture::MakeLevels(white);
    };
    AddSquare(Green)->sprite = Sprite::Cut(std::make_shared<Texture>(4, 4, read), {0, 0, 4, 4}, {0.5f, 0.5f}, 4);
    AddSquare(Red, {200, 0});

    Content::CompletesAtOnce = false; // As in a window.
    // If drawing waited for the picture, this call would never return, since the promise is kept
    // only after it.
    const Image early = Draw("early");
    EXPECT_FALSE(Texture::WereAllDrawn());
    disk.set_value();
    while (!Texture::WereAllDrawn()) Draw("late");
    // One more frame after the loop, in which the picture is sure to be there. The switch is put
    // back before the colors are checked.
    const Image late = Draw("late");
    Content::CompletesAtOnce = true;
    ExpectColor(ColorAt(early, 0, 0), Color::Black);
    ExpectColor(ColorAt(early, 200, 0), Red);
    ExpectColor(ColorAt(late, 0, 0), Green);
}

TEST_F(DrawPassTest, AMissingPictureIsLoggedAndLeavesItsPlaceEmpty) {
    const std::filesystem::path packs = Content::Folder(), folder = OwnFolder("no-pixels");
    // Only the description with the size is written and no pixels, so the texture can be loaded
    // and the sprite cut, but there is nothing to show.
    Files::Replace(folder / "Tex" / "Lost.texture", R"({ "width": 8, "height": 8 })");
    Content::SetFolder(folder);
    SpriteRenderer* square = AddSquare(Color::White);
    square->sprite = Sprite::Cut(Content::Load<Texture>("Tex/Lost"), {0, 0, 8, 8}, {0.5f, 0.5f}, 8);
    AddSquare(Green, {200, 0});

    std::string logged;
    // The sink writes to a local string, so the former one has to be back before the test ends.
    const Log::Sink before = Log::Redirect([&](Log::Level, std::string_view text) { logged += text; });
    const Image picture = Draw("missing");
    Log::Redirect(before);
    Content::SetFolder(packs);
    // The message must name the file that could not be read, and the square beside it must be
    // drawn all the same.
    EXPECT_NE(logged.find("Lost.pixels"), std::string::npos) << logged;
    ExpectColor(ColorAt(picture, 0, 0), Color::Black);
    ExpectColor(ColorAt(picture, 200, 0), Green);
    EXPECT_EQ(FindSprite("Nowhere/Nothing"), nullptr);
    EXPECT_EQ(FindSprite("Nothing"), nullptr);
}

TEST_F(DrawPassTest, APatchHoldsOnlyWhatChangedOfAPicture) {
    const std::filesystem::path packs = Content::Folder(), folder = OwnFolder("patched");
    Image red(8, 8), green(8, 8);
    // Each step is one pixel of four bytes: red gets its first channel, green its second, and both
    // become opaque.
    for (size_t i = 0; i < red.pixels.size(); i += 4)
        red.pixels[i] = green.pixels[i + 1] = red.pixels[i + 3] = green.pixels[i + 3] = 255;
    const std::string size = R"({ "width": 8, "height": 8 })";
    // The first picture has its size and red pixels in the folder and green pixels in the patch,
    // so green shows that the patch goes first. The second has its size only in the patch and its
    // pixels only in the folder, so each file must be looked for on its own.
    Files::Replace(folder / "Tex" / "Repainted.texture", size);
    WritePixels(folder / "Tex" / "Repainted.pixels", red);
    WritePixels(folder / "patch" / "Tex" / "Repainted.pixels", green);
    Files::Replace(folder / "patch" / "Tex" / "Measured.texture", size);
    WritePixels(folder / "Tex" / "Measured.pixels", green);
    Content::SetFolder(folder);
    Content::SetPatchFolder(folder / "patch");
    float place = 0;
    for (const char* name : {"Tex/Repainted", "Tex/Measured"}) {
        AddSquare(Color::White, {place, 0})->sprite =
            Sprite::Cut(Content::Load<Texture>(name), {0, 0, 8, 8}, {0.5f, 0.5f}, 8);
        place += 200;
    }
    const Image picture = Draw("patched");
    // Both settings outlast the test, so they are put back as soon as the frame is drawn.
    Content::SetPatchFolder({});
    Content::SetFolder(packs);
    ExpectColor(ColorAt(picture, 0, 0), Green);
    ExpectColor(ColorAt(picture, 200, 0), Green);
}
