/*
 * Turns the CSV script of a lesson into steps that TutorialManager can run. Load fetches the
 * asset, Read takes its rows, and ReadStep finds the kind of each row, lets it read the fields and
 * notes what the manager must know beforehand, such as the popups the step opens. Fields stand in
 * one text, divided by '/', and ToTable and ToText convert between that form and a described
 * record. Faults travel up as exceptions until Load logs them and gives up the whole script.
 */
#include "tutorial/TutorialScript.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "util/AssetManager.h"
#include "util/PopupId.h"
#include <fmt/ranges.h>

namespace TutorialScript {
namespace {
struct TutorialNode {
    std::string TutorialType, Script;
    DESCRIBE_RECORD(TutorialNode, void, TutorialType, Script)
};

// An unknown name matches no kind, because the parsed type is then empty, and ends in the
// exception.
const StepKind& KindOf(std::string_view name) {
    const auto type = ParseEnum<Type>(name);
    for (const auto* kinds : {&GeneralSteps, &ScreenSteps, &StageSteps})
        for (const StepKind& kind : *kinds)
            if (kind.type == type) return kind;
    throw std::runtime_error(fmt::format("there is no step {}", name));
}

// Lessons that follow a purchase come with the popup that asks for it.
std::vector<PopupId> OpenedBy(PopupId popup) {
    if (popup != PopupId::PurchaseConfirm) return {popup};
    return {popup, PopupId::PurchaseComplete, PopupId::PurchasePackage, PopupId::PurchaseSkinInfo,
            PopupId::RewardResult};
}

PopupId GuideOf(TutorialHelpPopupType help) {
    switch (help) {
    case TutorialHelpPopupType::GuildTower: return PopupId::GuildTowerGuide;
    case TutorialHelpPopupType::GuildOccupy: return PopupId::GuildOccupyInfo;
    case TutorialHelpPopupType::League: return PopupId::LeagueGuide;
    default: return PopupId::None;
    }
}

std::vector<PopupId> OpenedBy(Type step, const std::string& first) {
    switch (step) {
    case Type::WaitPopup: {
        const auto popup = ParseEnum<PopupId>(first);
        // A misspelt popup makes the whole script fail when it is loaded, not in the middle of the
        // lesson.
        if (!popup) throw std::runtime_error(fmt::format("there is no popup {}", first));
        return OpenedBy(*popup);
    }
    case Type::StarAdventureReward: return {PopupId::RewardResult, PopupId::RewardCharacter};
    case Type::TutorialPushPermission: return {PopupId::Authority};
    case Type::OpenHelpPopup:
        // An unknown word leads to PopupId::None here instead of a fault.
        return {GuideOf(ParseEnum<TutorialHelpPopupType>(first).value_or(TutorialHelpPopupType::None))};
    default: return {};
    }
}

bool OnlyWaits(Type step) {
    return step == Type::WaitSecond || step == Type::WaitPopup || step == Type::WaitScene ||
           step == Type::WaitZoneLoading || step == Type::IngameWaitReadyToPlay;
}

// For messages everything from the last '/' on is dropped. "Hello/Cat/" leaves "Hello/Cat", but
// "Hello/Cat" leaves only "Hello", and a text without '/' leaves nothing.
std::string_view FieldsOf(Type step, std::string_view text) {
    if (step != Type::Message) return text;
    const size_t end = text.rfind('/'); // In messages the last field needs its '/' too.
    return text.substr(0, end == std::string_view::npos ? 0 : end);
}

std::string SideOf(const std::string& side) { // Arrows have other words for some sides.
    if (side == "Down" || side == "Below") return "Bottom";
    return side == "Top" || side == "Above" ? "Up" : side;
}

Step ReadStep(const TutorialNode& node) {
    const StepKind& kind = KindOf(node.TutorialType);
    const std::string first = Text::Split(node.Script, "/").front();
    Step step{kind.read(FieldsOf(kind.type, node.Script)), OpenedBy(kind.type, first)};
    step.onlyWaits = OnlyWaits(kind.type);
    // Relies on the order of the enum: each kind from IngameWaitReadyToPlay on needs the stage. A
    // new kind must be put on the right side of it.
    step.needsStage = kind.type >= Type::IngameWaitReadyToPlay;
    // A text that is no number gives 0, which FinishTutorial takes as no lesson to close.
    if (kind.type == Type::TutorialSkip) step.closedTutorial = Text::ParseInt(first).value_or(0);
    return step;
}
}

// Builds a CSV text of two lines, the field names and then the values. Fields are matched by
// position alone. For a number, a text and a bool, "5//1" becomes "5,,False". Too few values
// throw, and optional ones at the end are left out of both lines.
std::string ToTable(const TypeInfo& fields, size_t needed, std::string_view text) {
    auto values = Text::Split(text, "/");
    if (values.size() < needed) throw std::runtime_error(fmt::format("'{}' has {} fields", text, values.size()));
    values.resize(std::min(values.size(), fields.AllFields().size())); // Older scripts have more fields.
    std::vector<std::string_view> names;
    for (std::string& value : values) {
        // The number of names so far is also the index of the current field, so it must be read
        // before the name is added.
        const FieldInfo& field = fields.AllFields()[names.size()];
        names.push_back(field.name);
        if (field.value->kind == ValueKind::Bool && value == "1") value = "False"; // Only words count here.
        if (field.value->kind != ValueKind::Text && value.empty()) value = "0";
        if (field.name == "ArrowDirection") value = SideOf(value);
    }
    return fmt::format("{}\n{}\n", fmt::join(names, ","), fmt::join(values, ","));
}

// Writes a '/' after every field, the last one included. Enums and kinds without a case of their
// own are read as int, so such fields must have its size and layout.
std::string ToText(const TypeInfo& fields, const void* record) {
    std::string text;
    for (const FieldInfo& field : fields.AllFields()) {
        const void* value = field.In(record);
        switch (field.value->kind) {
        case ValueKind::Text: text += *static_cast<const std::string*>(value); break;
        case ValueKind::Enum: text += field.value->names->Write(*static_cast<const int*>(value)); break;
        case ValueKind::Float: text += fmt::format("{}", *static_cast<const float*>(value)); break;
        case ValueKind::Bool: text += *static_cast<const bool*>(value) ? "True" : "False"; break;
        default: text += std::to_string(*static_cast<const int*>(value));
        }
        text += '/';
    }
    return text;
}

// Reads the fields of a step and writes them again in the form its kind gives them. The kinds
// listed lose their last character. Message isn't among them, since FieldsOf needs its closing
// '/'.
std::string Rewrite(std::string_view step, std::string_view fields) {
    constexpr Type withoutLastMark[] = {Type::WaitSecond,    Type::WaitPopup,    Type::WaitScene,
                                        Type::OpenHelpPopup, Type::TutorialSkip, Type::FocusZone};
    const StepKind& kind = KindOf(step);
    std::string text = kind.rewrite(FieldsOf(kind.type, fields));
    if (std::ranges::count(withoutLastMark, kind.type)) text.pop_back();
    return text;
}

std::vector<Step> Read(std::string_view csv) {
    std::vector<TutorialNode> nodes;
    Table::ReadRows(csv, ValueInfoOf<std::vector<TutorialNode>>(), &nodes);
    std::vector<Step> steps;
    for (const TutorialNode& node : nodes) {
        try {
            steps.push_back(ReadStep(node));
        } catch (const std::exception& fault) {
            throw std::runtime_error(fmt::format("line {}, {}: {}", steps.size() + 2, node.TutorialType, fault.what()));
        }
    }
    return steps;
}

// No value means that the script is missing or faulty, and the manager then tries another lesson.
// An empty list is a valid script without steps.
std::optional<std::vector<Step>> Load(std::string_view name) {
    const auto script = AssetManager::LoadAsset<TextAsset>(AssetCategory::Tutorial, name);
    if (!script) return {};
    try {
        return Read(script->Text());
    } catch (const std::exception& fault) {
        Log::Error("tutorial {}, {}", name, fault.what());
        return {};
    }
}
}
