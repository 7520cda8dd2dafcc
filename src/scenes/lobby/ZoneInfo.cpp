/*
 * Makes the template of a zone from the zone's JSON data, and runs the zone that is built from it.
 * MakeTemplate answers requests for addresses under "Zone/" and lets TemplateText write the
 * template, with one object for each stage. On the finished object, Setup has to find the zone's
 * row first: it collects the stage buttons by number, and ShowState, the arrows and the lookups of
 * places all work with what it stored. Places are given in the zone's own space.
 */
#include "scenes/lobby/ZoneInfo.h"
#include "core/SoundManager.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/content/AssetKind.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/PlayState.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/ZoneScenery.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/PopupTextureGuide.h"
#include "userdata/UserData.h"
#include "util/Parsing.h"

DESCRIBED(ZoneInfo)

namespace {
constexpr std::string_view Picture = "picture", Arrow = "arrow",
                           DefaultFocus = "focus"; // Names of the template's objects.
constexpr float StageHeight = 14; // A stage's object is this far above the road, and its pictures are lower.

// ---- Every zone has a template of its own name ----

std::string TemplateText(std::string_view name, const Json& zone) {
    const Vector2 middle = Vector2(zone["size"][0].AsFloat(), zone["size"][1].AsFloat()) / 2;
    // The data counts from the top left corner with y downwards, objects from the middle with y
    // upwards. In a zone of 1000 by 600 the point [200, 100] becomes [-300, 200].
    const auto place = [&](const Json& at, float above = 0) {
        return fmt::format("[{}, {}]", at[0].AsFloat() - middle.x, middle.y - at[1].AsFloat() + above);
    };
    std::vector<std::string> road, stages;
    for (const Json& point : zone["road"].Items()) road.push_back(place(point));
    for (const Json& stage : zone["stages"].Items()) {
        const float scale = stage["scale"].AsFloat(1);
        constexpr std::string_view text =
            R"({{"use": "UI/StageButton", "name": "Stage_{}", "position": {}, "scale": {}, "placeBeside": {}}})";
        // The name takes the number of stages made so far, so the first is Stage_0, and the order
        // in the data is the order of play. Setup reads this number back. The height above the
        // road grows with the scale, and GetRoad takes the same amount off again.
        stages.push_back(
            fmt::format(text, stages.size(), place(stage["at"], StageHeight * scale), scale, place(stage["figure"])));
    }
    const Json focus = zone["focus"]["start"];
    constexpr std::string_view text = R"({{"use": "UI/ZoneMap", "name": "{0}", "atlas": "{1}", "map": "zone_{0}",
        "road": [{2}], "children": [{3}], "set": {{"picture/day.size": [{4}, {5}], "objNightModeEff.size": [{4}, {5}],
        "prev.position": {6}, "prev.active": {7}, "next.position": {8}, "focus.position": {9},
        "focus.scale": {10}, "next/arrow.sprite": "{11}", "next/arrow:Button.normalSprite": "{11}"}}}})";
    // The arrow's picture depends on which side of the last stage the way out lies: with the exit
    // at x = 50 and the last stage at x = 300 it points left. The zone has to list at least one
    // stage, because the last one is read without a check.
    const bool leadsLeft = zone["next"][0].AsFloat() < zone["stages"].Items().back()["at"][0].AsFloat();
    return fmt::format(text, name, zone["atlas"].AsText(), Text::Join(road, ","), Text::Join(stages, ","), 2 * middle.x,
                       2 * middle.y, place(zone["prev"]), zone["prev"] ? "true" : "false", place(zone["next"]),
                       place(focus["at"]), focus["scale"].AsFloat(1),
                       leadsLeft ? "ZoneRoad/Arrow_Prev" : "ZoneRoad/Arrow_Next");
}

std::shared_ptr<Asset> MakeTemplate(const std::string& address) {
    constexpr std::string_view folder = "Zone/";
    // Kept, because pools know their objects by the template.
    static std::map<std::string, std::shared_ptr<Asset>> made;
    if (!address.starts_with(folder)) return nullptr;
    // "Zone/Rose" gives the name "Rose" and the source "Zone/zone_Rose".
    const std::string name = address.substr(folder.size()), source = fmt::format("Zone/zone_{}", name);
    // References into a std::map survive insertions, so this one stays valid even if other
    // templates are made while this one is read.
    auto& found = made[name];
    // Without a source the entry stays empty and null is returned, so the next request looks for
    // the source again.
    if (found || !Content::Exists<TextAsset>(source)) return found;
    const auto text = Content::Load<TextAsset>(source);
    found = Template::Read(TemplateText(name, Json::Parse(text->Text())), address);
    found->Name = name, found->Address = address;
    return found;
}
// Built at start-up, it links MakeTemplate with the template type; no other code here calls the
// function.
const AssetKind templates(Template::StaticType(), MakeTemplate);
}

void ZoneInfo::OnCreated() {
    // TemplateText has set this object's place and scale from the data. Without the object, the
    // defaults of the header remain.
    const SceneObject* focus = GetObject()->FindChild(DefaultFocus);
    if (!focus) return;
    defaultPosition = focus->LocalPosition();
    defaultScale = focus->LocalScale();
}

void ZoneInfo::Setup(int zoneId) {
    RefreshTexts();
    this->zoneId = zoneId;
    const auto* row = Table::Zone.TryGetZoneById(zoneId);
    if (!row) return Log::Error("zone {}: there is no such row", zoneId);
    row_ = row;
    startStage = row->StartStage;
    lastStage = row->LastStage;

    buttons_.clear();
    for (StageButtonInfo* button : GetObject()->GetAllBelow<StageButtonInfo>()) {
        const auto parts = Text::Split(button->GetObject()->Name, "_");
        if (parts.size() != 2) continue;
        // With a startStage of 21, "Stage_4" becomes stage 25. Names that don't split into two
        // parts are skipped, and if two objects give the same stage, the first one stays in
        // buttons_.
        const int stageId = startStage + Parsing::ParseIntOrZero(parts[1]);
        buttons_.emplace(stageId, button);
        button->Setup(stageId);
    }
    MeasureZone();
    // ShowState doesn't pass the mode on to the scenery, so after a change of mode it is Setup
    // that brings the scenery up to date.
    for (ZoneScenery* scenery : GetObject()->GetAllBelow<ZoneScenery>()) scenery->isNight = UserData::IsNightMode();
}

// Reads row_ without a check, so a Setup that found its row has to come before.
void ZoneInfo::ShowState() {
    RefreshZoneArrows();
    const bool isNight = UserData::IsNightMode();
    SetShown(objNightModeEff, isNight);
    const auto openNight = Stages::FindOpenNight(*row_);
    for (const auto& [stageId, button] : buttons_) {
        button->ShowState();
        // Called for every button, so that a glow from before goes out. At most one stage matches,
        // and by day none does.
        button->ShowNightGlow(isNight && stageId == openNight);
    }
}

void ZoneInfo::MeasureZone() {
    SceneObject* picture = GetObject()->FindBelow(Picture);
    if (!picture) return;
    Bounds box;
    for (const Widget* widget : picture->GetAllBelow<Widget>()) {
        const TypeInfo& type = widget->GetType();
        // Only pictures count towards the size; other widgets, such as labels, would distort it.
        if (!type.Is(SpriteWidget::StaticType()) && !type.Is(TextureWidget::StaticType())) continue;
        for (const Vector3& corner : widget->WorldCorners()) box.Include(GetObject()->ToLocal(corner));
    }
    // Measuring misses the last digits of a float.
    const auto even = [](float length) { return Maths::Floor(Maths::RoundToDecimals(length, 2)) / 2 * 2; };
    // 1079.9999 is first rounded to 1080 and stays 1080, where plain flooring would give 1079 and
    // then 1078. An odd 1081.3 becomes 1080.
    width = even(box.Size().x);
    height = even(box.Size().y);
    const Vector3 center = box.Center();
    // Moves the zone so that the middle of its picture lies where its origin was.
    GetObject()->SetLocalPosition(GetObject()->LocalPosition() - Vector3(center.x, center.y, 0));
}

void ZoneInfo::RefreshZoneArrows() {
    const auto enableArrow = [](const Label& label, bool isEnabled) {
        // The label and its arrow are children of the same group, so the arrow is found through
        // the label's parent.
        const SceneObject* group = label.GetObject()->Parent();
        const SceneObject* arrow = group->FindChild(Arrow);
        if (Button* button = arrow ? arrow->Get<Button>() : nullptr) button->SetEnabled(isEnabled);
    };
    if (labelPrevMsg) enableArrow(*labelPrevMsg, row_->PrevZoneId != 0);
    if (!labelNextMsg) return;
    const auto* last = Table::Zone.GetLastOpenZone();
    // Normally the way on opens once the highest stage lies beyond this zone: with a lastStage of
    // 20, stage 20 hides it and 21 shows it. A player who is past the last open stage sees it in
    // every zone but the last open one.
    const bool isOpen =
        PlayState::IsPastLastOpenStage() ? !last || last->Id != zoneId : lastStage < UserData::GetMaxStageId();
    labelNextMsg->GetObject()->Parent()->SetActive(isOpen);
    if (isOpen) enableArrow(*labelNextMsg, row_->NextZoneId != 0);
}

void ZoneInfo::RefreshTexts() {
    Texts::LocalizeLabel(labelPrevMsg);
    Texts::LocalizeLabel(labelNextMsg);
}

// ---- Where things are ----

StageButtonInfo* ZoneInfo::GetStageButton(int stageId) const {
    const auto found = buttons_.find(stageId);
    return found == buttons_.end() ? nullptr : found->second.Get();
}

ZoneInfo::Focus ZoneInfo::GetFocusPosition(int stageId) const {
    const bool isNight = UserData::IsNightMode();
    if (stageId < 0) stageId = isNight ? UserData::GetLastClearedStageId() : UserData::GetMaxStageId();
    const bool isAllCleared = isNight ? PlayState::IsAllNightStagesCleared() : PlayState::IsPastLastOpenStage();
    // With stages 11 to 20, stage 5 is shown as 11. Stage 21 is shown as 20 if all is cleared;
    // otherwise it has no button here, and the default place is returned and marked as such.
    const int shown = stageId == lastStage + 1 && isAllCleared ? lastStage : std::max(stageId, startStage);
    const StageButtonInfo* button = GetStageButton(shown);
    return button ? Focus{button->GetObject()->LocalPosition()} : Focus{defaultPosition, true};
}

Bounds ZoneInfo::GetStageButtonBounds() const {
    Bounds box;
    for (const auto& [stageId, button] : buttons_)
        if (const Widget* widget = button ? button->Get<Widget>() : nullptr)
            for (const Vector3& corner : widget->WorldCorners()) box.Include(GetObject()->ToLocal(corner));
    return box;
}

std::vector<Vector2> ZoneInfo::GetRoad(int fromStage, int toStage) const {
    const StageButtonInfo *from = GetStageButton(fromStage), *to = GetStageButton(toStage);
    // Both stages have to belong to this zone, or the way is empty.
    if (!from || !to) return {};
    // The stage's place along the road, counted in the road's points.
    const auto along = [&](const StageButtonInfo& button) {
        const SceneObject& object = *button.GetObject();
        const Vector2 place = object.LocalPosition().XY() - Vector2(0, StageHeight * object.LocalScale().y);
        float nearest = std::numeric_limits<float>::max(), found = 0;
        for (size_t i = 0; i + 1 < road.size(); ++i) {
            const Vector2 way = road[i + 1] - road[i], offset = place - road[i];
            // The nearest point on this piece of the road, as a part of its length. For a piece
            // from (0, 0) to (100, 0) and a place at (30, 4) it is 0.3 at a distance of 4; as
            // piece number 2, that counts as 2.3. The clamp keeps the point between the two ends.
            const float part = Maths::Clamp01((offset.x * way.x + offset.y * way.y) / way.LengthSquared());
            const float distance = (offset - way * part).Length();
            if (distance < nearest) nearest = distance, found = float(i) + part;
        }
        return found;
    };
    constexpr float near = 0.1f; // Leaves out corners just before a stage.
    std::vector<Vector2> way;
    // From 2.3 to 5.05 the loop runs from ceil(2.4) = 3 while i < 4.95, so points 3 and 4 are
    // taken and corner 5, just before the stage, is left out. If the target lies behind the start,
    // only the target itself is returned.
    const float end = along(*to) - near;
    for (float i = std::ceil(along(*from) + near); i < end; ++i)
        way.push_back(road[size_t(i)] + Vector2(0, StageHeight));
    way.push_back(to->GetObject()->LocalPosition().XY());
    return way;
}

// ---- To the neighbours ----

void ZoneInfo::MoveTo(int zoneId) {
    if (auto* lobby = LobbyScene::GetInstance()) lobby->MoveToZone(zoneId);
}

void ZoneInfo::OnClicked_Prev() {
    SoundManager::PlaySound(LobbySound::Arrow);
    if (row_->PrevZoneId != 0) MoveTo(row_->PrevZoneId);
}

void ZoneInfo::OnClicked_Next() {
    SoundManager::PlaySound(LobbySound::Arrow);
    if (row_->NextZoneId == 0) return;
    // By night the next zone may ask for more normal play first; then a guide explains this and
    // the player stays.
    if (!UserData::IsNightMode() || !PlayState::NeedsMoreNormalPlay()) return MoveTo(row_->NextZoneId);
    if (auto* popup = PopupScene::Open<PopupTextureGuide>(PopupId::TextureGuide, {}, true))
        popup->Setup(PopupTextureGuide::GuideType::NormalMorePlay, LobbyText::NightFartherTitle,
                     LobbyText::NightFarther, nullptr);
}
