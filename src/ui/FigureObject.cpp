/*
 * Shows an animal figure: it maps the figure's animations to states, plays them with sounds, and
 * controls skin, draw order, outline, grey and fading. Figures::Spawn takes an object from the
 * pool, whose template is built here from the skin's name, and Setup brings it back to a known
 * state. When a single animation ends, its callback runs and then an idle follows, unless the
 * callback started something else. The random cycle and the fade are sequences that are stopped
 * before a new one starts. Outline and grey share one private copy of the material.
 */
#include "ui/FigureObject.h"
#include "core/SoundManager.h"
#include "engine/animation/FigureData.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/render/Material.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "util/PoolManager.h"

DESCRIBED(FigureObject)

using State = CharacterAniState;

namespace {
// Numbers above this pick the second idle, so it comes about three times in ten.
constexpr float SecondIdleFrom = 0.7f;                // Compared with a random number from 0 to 1.
constexpr float ShortestPause = 5, LongestPause = 10; // Seconds of the random cycle.

// Right-facing states and their left twins. MapAnimations stores the same animation under both,
// and SetFlipByState mirrors it for the left one.
constexpr std::pair<State, State> LeftTwins[] = {
    {State::Side_Idle, State::Side_Idle_L},   {State::Side_Idle_1, State::Side_Idle_L_1},
    {State::Side_Walk, State::Side_Walk_L},   {State::Side_Hello, State::Side_Hello_L},
    {State::Side_Happy, State::Side_Happy_L}, {State::Side_Sad, State::Side_Sad_L},
};

bool Contains(const std::vector<std::string>& names, std::string_view name) {
    return std::ranges::find(names, name) != names.end();
}

// Which animal has which of the five voices; all others speak like a fox.
constexpr std::pair<std::string_view, std::string_view> Voices[] = {
    {"mouse", "Clover Bluebell Thistle Hazel Daisy Lunaria"},
    {"bird", "Sunny Poppy Iris Larkspur Saffron Laurel"},
    {"frog", "Lily Fern Orchid Snapdragon"},
    {"bear", "Sloe Acorn Ginger Bamboo Dandelion"},
};
std::string_view VoiceOf(std::string_view skin) {
    // Only the part before the underscore counts, so a skin "Clover_Red" is looked up as "Clover"
    // and gets the mouse's voice. The lists are searched as plain text, so a new name should not
    // be contained in another one.
    const std::string_view animal = Text::Cut(skin, "_").first;
    for (const auto& [voice, animals] : Voices)
        if (animals.find(animal) != std::string_view::npos) return voice;
    return "fox";
}

// Every skin has a template of its own name.
std::shared_ptr<Asset> MakeTemplate(const std::string& address) {
    constexpr std::string_view folder = "Character/";
    // Keeps each template once made, so the same skin gives the same object every time and its
    // pool recognizes it.
    static std::map<std::string, std::shared_ptr<Asset>> made; // Pools know their objects by the template.
    if (!address.starts_with(folder)) return nullptr;
    const std::string skin = address.substr(folder.size());
    // Creates an empty entry for a new skin. If the figure data is not there or lacks the skin,
    // the entry stays empty, null is returned and the next request tries again.
    auto& found = made[skin];
    const auto animals = found ? nullptr : FigureData::Animals();
    if (!animals || !Contains(animals->SkinNames(), skin)) return found;
    // Doubled braces come out as single ones in fmt. {0} is the skin, used as both name and skin,
    // and {1} is its voice: "Lily" gives the voice "frog".
    constexpr std::string_view text =
        R"({{"name": "{0}", "Figure": {{"skin": "{0}"}}, "FigureObject": {{"figureAni": "", "voice": "{1}"}}}})";
    found = Template::Read(fmt::format(text, skin, VoiceOf(skin)), address);
    found->Name = skin, found->Address = address;
    return found;
}
const AssetKind templates(Template::StaticType(), MakeTemplate);
}

void FigureObject::OnCreated() {
    // Remembered before anyone can change the skin, so that Setup can return to it.
    if (figureAni) ownSkin_ = figureAni->skin;
    if (skinFx)
        for (Renderer* renderer : skinFx->GetAllBelow<Renderer>(true)) skinFxRenderers_.push_back(renderer);
}

void FigureObject::Setup(const FigureLook& look) {
    if (!figureAni) return;
    facesLeft = look.facesLeft;
    facesFront = look.facesFront;
    GetObject()->SetLocalScale({look.scale, look.scale, 1});
    hasSounds_ = look.hasSounds;
    // Must come before SetSkin, which accepts only names in skinNames_, and that list is filled
    // here. Pooled figures keep their map, so it is built once per object.
    if (animations_.empty()) MapAnimations();
    SetSkin(ownSkin_); // It may have worn a costume when it went back to its pool.

    // From here on, settings that an earlier user of the pooled figure may have changed go back to
    // their defaults. The idle comes after the facing is set, because it chooses its animation by
    // it.
    isRandomAni = true;
    SetSortingLayer(EnumText(SortingLayer::UIFigure));
    SetSortingOrder(0);
    figureAni->loop = false;
    SetOutline(false);
    SetMaskInteraction(MaskMode::None);
    PlayRandomIdle();
    figureAni->timeScale = 1;
}

// The first animation of a name wins, whatever its case.
void FigureObject::MapAnimations() {
    for (const Figure::Animation& animation : figureAni->Animations()) {
        const auto state = EnumTableOf(State{}).FindIgnoringCase(animation.name);
        // Names unknown to the enum are skipped, and so are those from Side_Idle_L on: left states
        // are filled only from their right twins below. emplace keeps an entry that already
        // exists.
        if (!state || State(*state) >= State::Side_Idle_L) continue;
        animations_.emplace(State(*state), animation);
        for (const auto& [right, left] : LeftTwins)
            if (right == State(*state)) animations_.emplace(left, animation);
    }
    skinNames_ = figureAni->SkinNames();
    slotNames_ = figureAni->SlotNames();
}

// ---- Animations ----

const Figure::Animation* FigureObject::GetAnimation(State state) const {
    // The pointer leads into the map, whose entries stay in place when others are added.
    const auto found = animations_.find(state);
    return found == animations_.end() ? nullptr : &found->second;
}

float FigureObject::GetAnimationDuration(State state) const {
    const Figure::Animation* animation = GetAnimation(state);
    return animation ? animation->duration : 0;
}

void FigureObject::Play(State state, const Action& onComplete) {
    PlaySound(state);
    PlaySilently(state, onComplete);
}

void FigureObject::PlaySilently(State state, const Action& onComplete) {
    const Figure::Animation* animation = GetAnimation(state);
    if (!animation) return;
    SetFlipByState(state);
    ++plays_;
    // Once the animation ends, plays_ is noted before the callback. If it was 4 and the callback
    // plays something, it becomes 5 and no idle is started over the new animation. If it is still
    // 4, the next idle follows, and that one ends the same way.
    figureAni->SetAnimation(0, animation->name, false, {this, [this, onComplete] {
                                                            const int plays = plays_;
                                                            onComplete();
                                                            if (isRandomAni && plays == plays_) PlayRandomIdle();
                                                        }});
}

void FigureObject::PlayLooping(State state) {
    const Figure::Animation* animation = GetAnimation(state);
    if (!animation) return;
    PlaySound(state);
    SetFlipByState(state);
    // Counted as well, so that a loop started from an onComplete is not replaced by an idle.
    ++plays_;
    figureAni->SetAnimation(0, animation->name, true);
}

void FigureObject::PlaySound(State state) const {
    // Silent unless the look asked for sounds, and also for a state that has no animation to go
    // with it.
    if (!hasSounds_ || !GetAnimation(state)) return;
    // Names are made of voice and mood, such as "fox-happy". Only special, happy and sad have a
    // sound; other states play silently.
    const auto say = [&](std::string_view mood) { SoundManager::PlaySound(fmt::format("{}-{}", voice, mood)); };
    switch (state) {
    case State::Front_Special: return say("special");
    case State::Side_Happy:
    case State::Side_Happy_L: return say("happy");
    case State::Side_Sad:
    case State::Side_Sad_L: return say("sad");
    default: return;
    }
}

void FigureObject::PlayImmediately(State state) {
    // Without this the random cycle would go on and clear the loop from the track after its next
    // pause.
    StopSequence(cycle_);
    figureAni->ClearTrack(0);
    PlayLooping(state);
}

void FigureObject::PlayRandomIdle() {
    // While Time::LoopsAreStill is set, the first idle is always chosen, so the result does not
    // depend on chance.
    const bool isSecond = !Time::LoopsAreStill && Random::Range(0.f, 1.f) > SecondIdleFrom;
    // Facing front comes before facing left: facesLeft matters only for a figure seen from the
    // side.
    if (facesFront) return Play(isSecond ? State::Front_Idle_1 : State::Front_Idle);
    if (facesLeft) return Play(isSecond ? State::Side_Idle_L_1 : State::Side_Idle_L);
    Play(isSecond ? State::Side_Idle_1 : State::Side_Idle);
}

void FigureObject::StartRandomCycle() {
    // The old cycle ends first, so two never change the same track in turn. A hidden figure starts
    // none.
    StopSequence(cycle_);
    figureAni->ClearTrack(0);
    if (GetObject()->IsActive()) StartSequence(cycle_, RandomCycle());
}

Sequence FigureObject::RandomCycle() {
    while (true) {
        // Half of the rounds are happy, played without the sound. With isRandomAni on, idles
        // follow the happy animation until the pause is over.
        if (!Time::LoopsAreStill && Random::Range(0.f, 1.f) < 0.5f)
            PlaySilently(facesLeft ? State::Side_Happy_L : State::Side_Happy);
        else
            PlayRandomIdle();
        co_await Seconds(Random::Range(ShortestPause, LongestPause));
        // Cuts off whatever is still playing, so that the next round starts afresh.
        figureAni->ClearTrack(0);
    }
}

// ---- Looks ----

bool FigureObject::SetSkin(std::string_view name) {
    if (!Contains(skinNames_, name) || !figureAni->SetSkin(name)) return false;
    // Puts the slots back to their setup, so that attachments from the previous skin don't stay on
    // the new one.
    figureAni->SetSlotsToSetup();
    return true;
}

void FigureObject::SetAttachment(std::string_view slot, std::string_view attachment) {
    if (Contains(slotNames_, slot)) figureAni->SetAttachment(slot, attachment);
}

void FigureObject::SetFlipX(bool mirrored) {
    // Works from the size without its sign, so repeated calls don't flip back: from -0.5, false
    // gives 0.5 and true stays at -0.5.
    const float scale = std::abs(figureAni->scaleX);
    figureAni->scaleX = mirrored ? -scale : scale;
}

void FigureObject::SetSortingLayer(std::string_view name) {
    figureAni->SetSortingLayer(name);
    for (const auto& effect : skinFxRenderers_)
        if (effect) effect->SetSortingLayer(name);
}

void FigureObject::SetSortingOrder(int order) {
    // Effects move by the difference and keep their distance to the figure: with the figure at 0
    // and an effect at 2, order 10 puts the effect at 12. Setting 0 again brings it back to 2.
    const int change = order - figureAni->sortingOrder;
    figureAni->sortingOrder = order;
    for (const auto& effect : skinFxRenderers_)
        if (effect) effect->sortingOrder += change;
}

void FigureObject::SetMaskInteraction(MaskMode mode) {
    figureAni->mask = mode;
    for (const auto& effect : skinFxRenderers_)
        if (effect) effect->mask = mode;
}

Material& FigureObject::OwnMaterial() {
    // Copied on first need and kept, so that changes don't reach other figures that share the
    // original material.
    if (!materialClone_)
        materialClone_ = figureAni->material ? figureAni->material->Copy() : std::make_shared<Material>();
    return *materialClone_;
}

// Without an outline the shared material serves, so that figures are drawn together.
void FigureObject::SetOutline(bool on) {
    // Remembered so that SetGrey(false) can restore this state.
    isOutlined_ = on;
    if (!on) return ApplyMaterialOverride(nullptr);
    Material& own = OwnMaterial();
    // Set every time, because SetGrey may have given the same copy another shader.
    own.SetShader("Outline");
    own.SetFloat("outlineWidth", outlineSize);
    own.SetColor("outline", outlineColor);
    own.SetFloat("threshold", outlineThreshold);
    ApplyMaterialOverride(materialClone_);
}

void FigureObject::SetGrey(bool on) {
    // Runs SetOutline again, which either puts the outline shader back or drops the private
    // material. isOutlined_ is not changed by turning grey on.
    if (!on) return SetOutline(isOutlined_);
    OwnMaterial().SetShader("Grey");
    ApplyMaterialOverride(materialClone_);
}

void FigureObject::ApplyMaterialOverride(AssetRef<Material> material) {
    figureAni->DrawAs(originalMaterial, std::move(material));
}

void FigureObject::SetAlpha(float alpha) {
    if (figureAni) figureAni->SetAlpha(alpha);
}

void FigureObject::Fade(bool show, float seconds) {
    // An earlier fade must stop first, or both would set the alpha in turn. The object is then
    // activated before the check below, since the sequence starts only on an active one.
    StopSequence(fade_);
    if (show) GetObject()->SetActive(true);
    if (GetObject()->IsActive()) StartSequence(fade_, FadeRoutine(show, seconds));
}

Sequence FigureObject::FadeRoutine(bool show, float seconds) {
    // With zero seconds the loop is skipped, so nothing is divided by zero and the final alpha
    // applies at once. A quarter of the way through, the alpha is 0.25 when showing and 0.75 when
    // hiding.
    for (float time = 0; time < seconds; time += Time::Delta()) {
        SetAlpha(show ? time / seconds : 1 - time / seconds);
        co_await NextFrame();
    }
    // The loop ends without reaching the exact end value, so it is set here. Hiding comes last,
    // once the figure is fully transparent.
    SetAlpha(show ? 1 : 0);
    if (!show) GetObject()->SetActive(false);
}

void FigureObject::SetTrailActive(bool on) {
    if (trailFx) trailFx->SetActive(on);
}

int FigureObject::GetSkeletonHeight() const {
    return figureAni ? int(figureAni->PoseBounds().Size().y) : 0;
}

Vector2 FigureObject::GetBoneLocalPosition(std::string_view bone) const {
    return figureAni ? figureAni->BonePosition(bone) : Vector2();
}

namespace Figures {
static Sequence ShowNextFrame(FigureObject* figure) { // It ends when the figure is hidden.
    co_await NextFrame();
    // Setup leaves the alpha alone, so a figure that had faded out before it was reused becomes
    // visible here.
    figure->SetAlpha(1);
}

FigureObject* Spawn(std::string_view templateName, SceneObject* parent, const FigureLook& look) {
    constexpr int figureLayer = 11;
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::Character, templateName, parent);
    FigureObject* figure = object ? object->Get<FigureObject>() : nullptr;
    if (!figure) {
        // An object without a FigureObject goes back to the pool instead of being left under the
        // parent, and the caller gets null.
        PoolManager::Despawn(object);
        return nullptr;
    }
    object->SetLayerOfAll(figureLayer);
    figure->Setup(look);
    // The sequence belongs to the figure and is started only if it is active, which also depends
    // on the parent it was spawned under.
    if (object->IsActive()) figure->StartSequence(ShowNextFrame(figure));
    return figure;
}

void Despawn(FigureObject* figure) {
    if (figure) PoolManager::Despawn(figure->GetObject());
}
}
