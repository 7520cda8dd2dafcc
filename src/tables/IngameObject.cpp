/*
 * Completes the rows of board objects after a load and indexes them by element. PostLoad fills
 * empty lists and icons from other fields of the row and unfolds the generated elements; the Has
 * methods then test the finished lists, and the lookup by element and grade uses the index.
 */
#include "tables/IngameObject.h"
#include "engine/base/Log.h"
#include "util/Parsing.h"

Table::IngameObjectTable Table::IngameObject;

namespace Table {
namespace {
// All in the list matches any wanted element, but wanting All matches only All itself. An empty
// list matches nothing, which is why Complete fills the group and mission lists.
bool HoldsOrAll(const std::vector<ChipElement>& elements, ChipElement wanted) {
    return std::ranges::any_of(elements,
                               [&](ChipElement element) { return element == wanted || element == ChipElement::All; });
}

// "Red:2" → Red, Red
void AppendGenerated(const std::string& entry, std::vector<ChipElement>& elements) {
    const auto words = Parsing::SplitOnChar(entry, ':');
    if (words.size() != 2) return Log::Error("expected an element and a count like Red:2, found \"{}\"", entry);
    const int count = Parsing::ParseIntOrZero(words[1]);
    // A count of 0 or less adds nothing; without this check, a negative one would become a huge
    // size.
    if (count > 0) elements.insert(elements.end(), size_t(count), Parsing::ParseEnum<ChipElement>(words[0]));
}

// Changes the row in place. An empty RecvSplashDamageType is left as it is, so no element's splash
// matches it.
void Complete(tb_IngameObject& row) {
    if (row.GroupElements.empty()) row.GroupElements = {row.Element};
    if (row.MissionElements.empty()) row.MissionElements = {row.Element};
    if (row.MissionPlyIcon.empty()) row.MissionPlyIcon = row.MissionIcon;
    // This list is no column but is derived from GenerateElement. Without the clearing, a second
    // run over the same row would double it.
    row.GenerateElementList.clear();
    for (const std::string& entry : row.GenerateElement) AppendGenerated(entry, row.GenerateElementList);
}
}

bool tb_IngameObject::HasGroupElement(ChipElement element) const {
    return HoldsOrAll(GroupElements, element);
}

bool tb_IngameObject::HasMissionElement(ChipElement element) const {
    return HoldsOrAll(MissionElements, element);
}

bool tb_IngameObject::HasRecvSplashDamageType(ChipElement element) const {
    return HoldsOrAll(RecvSplashDamageType, element);
}

Vector3 tb_IngameObject::GetViewSizeScale() const {
    // Falls back to the plain scale unless both sizes have two numbers, and keeps zeros out of the
    // divisions below. An original of 100 by 50 with a view of 50 by 50 gives 0.5, 1, 1.
    if (OriginalSize.size() != 2 || ViewSize.size() != 2 || !OriginalSize[0] || !OriginalSize[1]) return Vector3::One;
    return {float(ViewSize[0]) / float(OriginalSize[0]), float(ViewSize[1]) / float(OriginalSize[1]), 1};
}

const tb_IngameObject* IngameObjectTable::TryGetIngameObjectByElementAndGrade(ChipElement element, int grade) const {
    const auto rows = byElement_.find(element);
    // Rows with an Invalid element are in the index too, but are not handed out here.
    if (element == ChipElement::Invalid || rows == byElement_.end()) return nullptr;
    for (const tb_IngameObject* row : rows->second)
        if (row->Grade == grade) return row;
    // An element enters the index together with its first row, so the list is not empty.
    return rows->second.front();
}

void IngameObjectTable::PostLoad() {
    byElement_.clear();
    // Takes Rows() rather than GetRows(), because Complete needs rows that it can change.
    for (auto& [name, row] : Rows()) {
        Complete(row);
        byElement_[row.Element].push_back(&row);
    }
}
}
