// A game without a window whose frames are drawn, for tests that look at pictures. They lie in build/pictures
// afterwards.
#pragma once
#include "engine/device/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "tests/OwnFolder.h"
#include <filesystem>
#include <gtest/gtest.h>

// Draws what a function adds.
struct Painted : Drawable {
    std::function<void(DrawList&)> add;
    // Drawing starts once the function is in place. What the function refers to has to outlive
    // this object, as it is called again for each frame.
    Painted(const SceneObject& object, std::function<void(DrawList&)> add) : add(std::move(add)) {
        StartDrawing(object);
    }
    // Runs before the function is destroyed, so no frame can call it afterwards.
    ~Painted() override { StopDrawing(); }
    void Draw(DrawList& list) override { add(list); }
};

// Starts the application and the graphics once for all tests of a suite and gives each test a
// scene of its own, with a root and one camera below it. Tests hang their objects below the root,
// so that destroying it removes them all.
class DrawnTest : public testing::Test {
protected:
    static constexpr int Width = 1280, Height = 720;

    static void SetUpTestSuite() {
        Application::Start({.width = Width, .height = Height, .dataFolder = OwnFolder("drawn"), .isHeadless = true});
        Graphics::Start();
    }
    static void TearDownTestSuite() {
        // In the reverse order of the start.
        Graphics::Stop();
        Application::Stop();
    }
    void SetUp() override {
        root = SceneObject::Create("root");
        camera = SceneObject::Create("camera", root)->Add<Camera>();
    }
    // At once and not at the end of a frame, so nothing of this test is left when the next one
    // begins.
    void TearDown() override { DestroyNow(root); }

    // The world is 2 units high, so one pixel is 2 / Height of them.
    static constexpr float Pixel = 2.0f / Height;

    // Asks for a frame, runs the turn that draws it and only then reads it back. Each call is thus
    // one turn of the game, which matters to tests that count frames. A name used twice keeps the
    // later picture.
    Image Draw(const std::string& name) {
        Application::DrawNextFrame();
        Application::Turn();
        Image picture = Graphics::ReadFrame();
        std::filesystem::create_directories("build/pictures");
        WritePng(picture, "build/pictures/" + name + ".png");
        return picture;
    }
    // Of a pixel so far right of and above the middle.
    static Color ColorAt(const Image& picture, int right, int up) {
        // Rows count from the top, so up is subtracted. The offsets 0, 0 mean column 640 and row
        // 359, the pixel whose lower left corner is the middle. A square of 100 pixels in the
        // middle therefore covers -50 to 49 both ways.
        const uint8_t* pixel = picture.At(Width / 2 + right, Height / 2 - 1 - up);
        return Color::FromBytes(pixel[0], pixel[1], pixel[2]);
    }

    // Compares a picture, made smaller, with one that was looked at. UPDATE_PICTURES=1 writes those again.
    static void ExpectLooksLike(const Image& picture, const std::string& file) {
        const Image small = Shrunk(picture, 8);
        // Any value of the variable counts, even 0.
        if (std::getenv("UPDATE_PICTURES")) WritePng(small, file);
        const Image reference = ReadPng(file).value_or(Image());
        // A file that cannot be read gives an empty image and ends the check here, before its
        // pixels are touched.
        ASSERT_EQ(reference.width, small.width) << file;
        int different = 0;
        for (size_t i = 0; i < small.pixels.size(); ++i)
            different += std::abs(small.pixels[i] - reference.pixels[i]) > 24;
        // A full frame shrinks to 160 x 90 pixels of 4 bytes, 57600 in all, so fewer than 288 of
        // them may be off by more than 24.
        EXPECT_LT(different, int(small.pixels.size()) / 200) << "other than " << file << ": look at build/pictures";
    }
    // Averages blocks of factor x factor pixels, each channel by itself. What does not fill a
    // whole block at the right or lower border is dropped.
    static Image Shrunk(const Image& picture, int factor) {
        Image small(picture.width / factor, picture.height / factor);
        for (int y = 0; y < small.height; ++y)
            for (int x = 0; x < small.width * 4; ++x) {
                // Here x counts bytes: x / 4 is the pixel and x % 4 its channel. With a factor of
                // 8, byte 5 is channel 1 of pixel 1 and gathers the columns 8 to 15.
                int sum = 0;
                for (int i = 0; i < factor * factor; ++i)
                    sum += picture.At(x / 4 * factor + i % factor, y * factor + i / factor)[x % 4];
                small.pixels[size_t(y * small.width * 4 + x)] = uint8_t(sum / (factor * factor));
            }
        return small;
    }

    // Makes a new texture on each call, so two squares never share one unless a test gives them
    // the same sprite.
    static AssetRef<Sprite> Square(int side = 1) {
        Image white(side, side);
        std::ranges::fill(white.pixels, uint8_t(255));
        const Rect all{0, 0, float(side), float(side)};
        return Sprite::Cut(std::make_shared<Texture>(std::move(white)), all, {0.5f, 0.5f}, 1);
    }
    // A square of 100 pixels.
    SpriteRenderer* AddSquare(Color color, Vector2 pixels = {}) {
        // The offset counts from the root, so moving the root moves all squares together.
        SceneObject* object = SceneObject::Create("square", root);
        object->SetLocalPosition(Vector3(pixels * Pixel));
        object->SetLocalScale({100 * Pixel, 100 * Pixel, 1});
        auto* renderer = object->Add<SpriteRenderer>();
        renderer->sprite = Square();
        renderer->color = color;
        return renderer;
    }

    SceneObject* root = nullptr;
    Camera* camera = nullptr;
};

inline constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};
