// The lessons: their scripts can be played, and all that they name is there.
#include "engine/base/Csv.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "engine/scene/Template.h"
#include "tables/Locale.h"
#include "tables/Tutorial.h"
#include "tools/check-content/Checks.h"
#include "tutorial/TutorialData.h"
#include "tutorial/TutorialScript.h"
#include "util/SceneType.h"

namespace {
using Targets = std::map<std::string, int>; // And how many templates have them.

// Pieces are given theirs under names of their own.
void AddTargets(const Json& json, Targets& targets) {
    for (const Json& item : json.Items()) AddTargets(item, targets);
    for (const auto& member : json.Members()) AddTargets(member.value, targets);
    const std::string text(json.AsText());
    // The underscore keeps a plain word that happens to be a target's name from being counted.
    // CheckStep tests its fields in the same way, so the two must change together.
    if (text.find('_') != text.npos && ParseEnumStrictly<TutorialTarget>(text)) ++targets[text];
}

void Expect(bool holds, std::string_view what) {
    // This throws rather than logs, so that CheckScript can put the script, line and step before
    // the words. The first fault ends the check of its step.
    if (!holds) throw std::runtime_error(std::string(what));
}

void CheckFlags(std::string_view step, const std::vector<std::string>& fields) {
    // The numbers are places of fields, counted from 0: FocusTarget has its flag in the fifth. A
    // step with too few fields fails as well, since at() throws.
    static const std::map<std::string_view, std::vector<size_t>> flags{
        {"ActiveDim", {0}}, {"FocusTarget", {4}}, {"IngameControlLock", {0, 1, 2, 3}}, {"Message", {5}}};
    const auto found = flags.find(step);
    for (const size_t flag : found == flags.end() ? std::vector<size_t>() : found->second)
        Expect(fields.at(flag) == "0" || fields.at(flag) == "1", "a flag is 1 or 0");
    if (step == "Message")
        Expect(fields.at(2) == "True" || fields.at(2) == "False", "it waits for a tap: True or False");
}

void CheckStep(std::string_view step, std::string_view text, const Targets& targets) {
    const auto fields = Text::Split(text, "/");
    CheckFlags(step, fields);
    // What the reader made of the step must begin with what was written. If it gives back A/1,
    // both A/1 and A/1/ pass, but A/1/2 doesn't, as a field got lost.
    const std::string read = TutorialScript::Rewrite(step, text) + '/'; // Some are written without the last one.
    Expect(read.starts_with(text), "it reads as " + read);
    if (step == "Message") {
        Expect(text.ends_with('/'), "the last field of a message is read only when '/' follows");
        const std::string& speaker = fields.at(1);
        Expect(speaker.empty() || Content::Exists<Template>("Character/" + speaker), "there is no " + speaker);
    }
    if (step == "WaitScene") {
        // A name that is no scene parses to nothing and fails here too.
        const auto scene = ParseEnumStrictly<SceneType>(fields.front());
        Expect(scene && *scene != SceneType::Title && *scene != SceneType::Lobby && *scene != SceneType::Ingame,
               "it ends with the main screen");
    }
    // The fields of all steps are tried, whatever they mean; one that looks like neither a text
    // key nor a target passes.
    for (const std::string& field : fields) {
        if (IsTextKey(field)) Expect(Table::Locale.TryGetLocaleByAliasId(field), "there is no text " + field);
        const bool isTarget = field.find('_') != field.npos && ParseEnumStrictly<TutorialTarget>(field);
        Expect(!isTarget || targets.contains(field), "no template has " + field);
    }
}

// ---- What a press leads to ----

std::string PressedBy(std::string_view step, const std::vector<std::string>& fields) {
    // A focus counts as a press only when its flag is 1. Other steps stand under their own name,
    // so that the table of popups can list steps and targets alike.
    if (step.ends_with("TargetClick")) return fields.front();
    if (step == "FocusTarget") return fields.at(4) == "1" ? fields.at(1) : "";
    return std::string(step);
}

// A popup opens only when its lesson waits for it, and a lesson ends with its main screen.
class Ways {
public:
    // Pressing Lobby_QuickStart makes StageStart awaited, and WaitPopup with StageStart clears it.
    // Pressing Popup_Stage_Start then ends the lesson, and a further step is a fault.
    void Take(std::string_view step, const std::vector<std::string>& fields) {
        static const std::map<std::string_view, std::string_view> popups{
            {"FocusZone", "StageStart"},    {"Lobby_QuickStart", "StageStart"},
            {"Lobby_WorldMap", "Worldmap"}, {"WishLamp_WorldMap", "Worldmap"},
            {"ShopBuy", "PurchaseConfirm"}, {"Popup_Purchase_PurchaseConfirm_Buy", "PurchaseComplete"}};
        Expect(!isOver_, "the stage has begun");
        // The wait is settled before the press of this step is looked at, so a popup that the step
        // itself opens stays awaited.
        if (step == "WaitPopup" && fields.front() == awaited_) awaited_.clear();
        const std::string pressed = PressedBy(step, fields);
        isOver_ = pressed == "Popup_Stage_Start";
        if (const auto popup = popups.find(pressed); popup != popups.end()) awaited_ = popup->second;
    }
    void End() const { Expect(awaited_.empty(), "nothing waits for the popup " + awaited_); }

private:
    std::string awaited_;
    bool isOver_ = false;
};

void CheckScript(std::string_view name, const Targets& targets) {
    const auto script = Content::Load<TextAsset>("Tutorial/" + std::string(name));
    if (!script) return Log::Error("Tutorial {}: there is no such script", name);
    try {
        // The whole script is read once by the real reader. If that fails, the rows are still
        // checked one by one, which can show the line at fault.
        TutorialScript::Read(script->Text());
    } catch (const std::exception& fault) {
        Log::Error("Tutorial {}, {}", name, fault.what());
    }
    Ways ways;
    std::string_view rest = script->Text();
    TakeCsvRow(rest);
    for (int line = 2; !rest.empty(); ++line) {
        const auto fields = TakeCsvRow(rest);
        // Each row has its own try, so a bad one doesn't hide those after it.
        try {
            CheckStep(fields.at(0), fields.at(1), targets);
            ways.Take(fields.at(0), Text::Split(fields.at(1), "/"));
            // This is asked after the last step has been taken, when no later row can wait for the
            // popup any more.
            if (rest.empty()) ways.End();
        } catch (const std::exception& fault) {
            Log::Error("Tutorial {}, line {}, {}: {}", name, line, fields.at(0), fault.what());
        }
    }
}
}

void CheckLessons() {
    Targets targets;
    // The targets of all templates are gathered first, since a script may name any of them.
    for (const auto& file : PackFiles("", ".template")) AddTargets(ReadJson(file), targets);
    // A script names a target without saying which widget it means, so two with the same one are a
    // fault.
    for (const auto& [target, count] : targets)
        if (count > 1) Log::Error("{} is the target of {} widgets", target, count);
    std::set<std::pair<TutorialTrigger, std::string>> occasions;
    for (const auto& [id, row] : Table::Tutorial.GetRows()) {
        CheckScript(row.ScriptName, targets);
        // The set refuses a pair that it already holds. The same trigger with another ConnectId is
        // a different moment; the row named is the later of the two.
        if (!occasions.emplace(row.TriggerType, row.ConnectId).second)
            Log::Error("Tutorial {}: another comes at the same moment", id);
    }
}
