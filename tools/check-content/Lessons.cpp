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
// Pieces are given theirs under names of their own.
void AddTargets(const Json& json, std::set<std::string>& targets) {
    for (const Json& item : json.Items()) AddTargets(item, targets);
    for (const auto& member : json.Members()) AddTargets(member.value, targets);
    if (ParseEnumStrictly<TutorialTarget>(json.AsText())) targets.emplace(json.AsText());
}

void CheckStep(std::string_view step, std::string_view fields, const std::set<std::string>& targets) {
    const auto expect = [](bool holds, std::string_view what) {
        if (!holds) throw std::runtime_error(std::string(what));
    };
    if (step == "Message") expect(fields.ends_with('/'), "the last field of a message is read only when '/' follows");
    if (step == "Message") {
        const std::string speaker = Text::Split(fields, "/").at(1);
        expect(speaker.empty() || Content::Exists<Template>("Character/" + speaker), "there is no " + speaker);
    }
    if (step == "WaitScene") {
        const auto scene = ParseEnumStrictly<SceneType>(Text::Split(fields, "/").front());
        expect(scene && *scene != SceneType::Title && *scene != SceneType::Lobby && *scene != SceneType::Ingame,
               "it ends with the main screen");
    }
    for (const std::string& field : Text::Split(fields, "/")) {
        if (IsTextKey(field)) expect(Table::Locale.TryGetLocaleByAliasId(field), "there is no text " + field);
        const bool isTarget = field.find('_') != field.npos && ParseEnumStrictly<TutorialTarget>(field);
        expect(!isTarget || targets.contains(field), "no template has " + field);
    }
}

void CheckScript(std::string_view name, const std::set<std::string>& targets) {
    const auto script = Content::Load<TextAsset>("Tutorial/" + std::string(name));
    if (!script) return Log::Error("Tutorial {}: there is no such script", name);
    try {
        TutorialScript::Read(script->Text());
    } catch (const std::exception& fault) {
        Log::Error("Tutorial {}, {}", name, fault.what());
    }
    std::string_view rest = script->Text();
    TakeCsvRow(rest);
    for (int line = 2; !rest.empty(); ++line) {
        const auto fields = TakeCsvRow(rest);
        try {
            CheckStep(fields.at(0), fields.at(1), targets);
        } catch (const std::exception& fault) {
            Log::Error("Tutorial {}, line {}, {}: {}", name, line, fields.at(0), fault.what());
        }
    }
}
}

void CheckLessons() {
    std::set<std::string> targets;
    for (const auto& file : PackFiles("", ".template")) AddTargets(ReadJson(file), targets);
    std::set<std::pair<TutorialTrigger, std::string>> occasions;
    for (const auto& [id, row] : Table::Tutorial.GetRows()) {
        CheckScript(row.ScriptName, targets);
        if (!occasions.emplace(row.TriggerType, row.ConnectId).second)
            Log::Error("Tutorial {}: another comes at the same moment", id);
    }
}
