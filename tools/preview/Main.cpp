// Draws one template, to see a piece or a page while it is being written:
//
//     build/preview content/Popup/PopupGift.json gift.png [1600x900] [de] [BACKDROP.png] [plain] [12]
//
// "plain" leaves the backdrop out, which hides the layers of the board; a number is the frame to draw.
// The template's pieces must have been packed: ninja -C build content
#include "core/LabelLanguage.h"
#include "engine/base/Files.h"
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/SpriteMask.h"
#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include "tables/TableManager.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"

namespace {
struct Options {
    std::string source, picture, backdrop, language = "en";
    int width = 1280, height = 720;
    int frame = 60; // By then all rests.
    bool isPlain = false;
};

// The template and the picture come first. The words after them may stand in any order, as each is
// known by its form, and of two of the same kind the last one counts. The count includes the
// program's name, hence 3.
Options Read(int count, char** words) {
    if (count < 3)
        throw std::runtime_error(
            "expected: preview TEMPLATE.json PICTURE.png [WIDTHxHEIGHT] [LANGUAGE] [BACKDROP.png] [plain] [FRAME]");
    // What isn't named here keeps the defaults of Options.
    Options options{.source = words[1], .picture = words[2]};
    for (int i = 3; i < count; ++i) {
        const std::string word = words[i];
        if (word.ends_with(".png"))
            options.backdrop = word;
        else if (word == "plain")
            options.isPlain = true;
        else if (word.find_first_not_of("0123456789") == std::string::npos)
            options.frame = std::stoi(word);
        else if (Language::GetLanguageType(word) != LanguageType::Max)
            options.language = word;
        else if (std::sscanf(words[i], "%dx%d", &options.width, &options.height) != 2)
            throw std::runtime_error(word + ": expected a language, as de, or a size, as 1600x900");
    }
    return options;
}

void ShowBackdrop(SceneObject* view, const std::string& file) {
    // The width follows the shape of the screen. It multiplies before it divides, as these are
    // whole numbers: at 1600x900, a height of 720 gives 720 * 1600 / 900 = 1280, where 1600 / 900
    // alone would be cut to 1.
    const int height = WidgetRoot::ActiveHeight(), width = height * Screen::Width() / Screen::Height();
    auto* backdrop = SceneObject::Create("backdrop", view)->Add<TextureWidget>();
    backdrop->SetTexture(file.empty() ? Content::Load<Texture>("Tex_Scene/Scene_Meadow")
                                      : std::make_shared<Texture>(ReadPng(file).value()));
    backdrop->SetSize(width, height);
    // Only the usual meadow is dimmed; a backdrop of one's own is shown as it is.
    if (!file.empty()) return;
    auto* dim = SceneObject::Create("dim", view)->Add<SpriteWidget>();
    dim->SetSpriteName("Ui/Dim");
    dim->SetSize(width, height);
}

// Chips show only where there is a cell.
void ShowAllOfTheBoard(SceneObject* view) {
    // A white sprite, 1000 times as large, serves as the mask and stands in for the cells of a
    // board.
    SceneObject* mask = SceneObject::Create("mask", view);
    mask->Add<SpriteMask>()->sprite = FindSprite("Ui/White");
    mask->SetLocalScale({1000, 1000, 1});
}

// Builds what the template needs around it: a root with its panel, a main camera, and behind the
// template either the backdrop or the mask. The root is returned as the parent for the template.
SceneObject* MakeView(const Options& options) {
    SceneObject* root = SceneObject::Create("root");
    root->Add<WidgetRoot>();
    root->Add<Panel>();
    SceneObject::Create("camera")->Add<Camera>()->isMain = true;
    if (options.isPlain)
        ShowAllOfTheBoard(root);
    else
        ShowBackdrop(root, options.backdrop);
    return root;
}

// The language is set first, because the texts at the end are looked up in it.
void Show(const Options& options) {
    LocalPrefs::SetLanguageCode(options.language);
    LabelLanguage::Apply();
    SceneObject* view = MakeView(options);
    Application::Turn();
    const auto read = Template::Read(Files::Read(options.source).Text(), options.source);
    Instantiate(read->Root(), view);
    // Comes after Instantiate, since before it the template has no labels in the view. Each
    // label's key is replaced by its text.
    for (Label* label : view->GetAllBelow<Label>(true)) label->SetText(TableManager::GetLocaleText(label->KeyText()));
}

void Draw(const std::string& picture, int frame) {
    // These frames let animations run before the picture. The frame that is drawn is one more:
    // with 60, it is the 61st turn of this function.
    for (int i = 0; i < frame; ++i) Application::Turn();
    // Asked for before the turn that draws it, and ReadFrame comes only after that turn.
    Application::DrawNextFrame();
    Application::Turn();
    if (!WritePng(Graphics::ReadFrame(), picture)) throw std::runtime_error("no picture was made");
    fmt::print("{}: {} draw calls\n", picture, Graphics::DrawCalls());
}
}

// The definition below takes over the C linkage of this declaration. Without it the name would be
// mangled and the sanitizer wouldn't find the function.
extern "C" const char* __asan_default_options(); // The sanitizer of the check build calls it.
const char* __asan_default_options() {
    return "detect_leaks=0"; // The graphics driver keeps some memory to the end.
}

// Graphics start after the application and stop before it. An error anywhere, from a wrong
// argument to a picture that can't be written, ends in the handler with its message and exit code
// 1; otherwise main returns 0 by itself.
int main(int count, char** words) try {
    const Options options = Read(count, words);
    Application::Start({.width = options.width,
                        .height = options.height,
                        .dataFolder = std::filesystem::temp_directory_path() / "petalkin-preview",
                        .isHeadless = true});
    Graphics::Start();
    Show(options);
    Draw(options.picture, options.frame);
    Graphics::Stop();
    Application::Stop();
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
