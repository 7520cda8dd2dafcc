// What a player has and what is open to him, told in words: a line for each theme of a day. The parts of a line stand
// between semicolons.
#pragma once
#include "engine/base/Text.h"
#include "engine/render/Atlas.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/SavedProfile.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SavedPhotoAlbum.h"
#include "rules/passes/WishLamps.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/SavedQuest.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedZone.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "tables/Item.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include <fstream>

namespace DiaryParts {
using Parts = std::vector<std::string>;

// An empty list still gives a word, so a theme without parts reads "nothing" in the file.
inline std::string Join(const Parts& parts) {
    return parts.empty() ? "nothing" : Text::Join(parts, "; ");
}
inline std::string Name(DataGroupType type, int id) {
    return SayInOneLine(RewardTexts::GetNameKey(type, id));
}

inline std::string TellWay() {
    int gifts = 0;
    for (const auto* zone : UserData::SavedZone::GetAllZoneInfo())
        gifts += zone->GetClearRewarded() == RewardStateType::Received;
    return Join({fmt::format("stage {}", UserData::GetMaxStageId()),
                 fmt::format("{} stages by night", UserData::GetNightClearCount()),
                 fmt::format("{} of {} stars left", PlayState::GetAvailableStarCount(), UserData::GetStarCount()),
                 fmt::format("{} gifts of zones", gifts), fmt::format("{} wins in a row", UserData::GetContinueClear()),
                 fmt::format("{} losses", UserData::GetContinueFailure())});
}

inline std::string TellGoods() {
    Parts parts{fmt::format("hearts {}/{}", RewardManager::GetHeart(), RewardManager::GetMaxHeart()),
                fmt::format("by night {}", RewardManager::GetNHeart())};
    for (const auto& [id, item] : Table::Item.GetRows()) {
        const bool isHeart = id == FixedItemId::Heart || id == FixedItemId::NHeart;
        // Hearts of both kinds stand at the head of the line already, and ids from FreeGold
        // upwards are not counted here. Such rows get 0 and drop out together with the goods that
        // he has none of.
        const int count = id < FixedItemId::FreeGold && !isHeart ? RewardManager::GetCount(id) : 0;
        if (count > 0) parts.push_back(fmt::format("{} {}", Name(DataGroupType::Item, id), count));
    }
    return Join(parts);
}

inline std::string TellFriends() { // "Clover 3+12 in 2" has 12 charms and two costumes.
    Parts parts{Name(DataGroupType::Character, UserData::GetMainCharacterId()) + " comes along"};
    for (const int id : Characters::GetOwnedIds()) {
        const auto& block = *UserData::SavedCharacter::GetSavedCharacter(id);
        const size_t costumes = UserData::SavedCharacter::GetCharacterSkins(id).size();
        parts.push_back(fmt::format("{} {}+{}", Name(DataGroupType::Character, id), block.level, block.partCount));
        if (costumes > 0) parts.back() += fmt::format(" in {}", costumes);
    }
    return Join(parts);
}

inline std::string TellCollections() {
    Parts parts{fmt::format("{} collections", UserData::SavedBaseData::GetCollectionRewardedCount())};
    for (const auto* album : UserData::SavedPhotoAlbum::GetAllPhotoAlbumInfo())
        parts.push_back(fmt::format("album {} {}/{}", album->id, album->count, album->goalCcount));
    // The first entry spells out std::pair because the type of the list is deduced from it alone;
    // the bare braces after it are converted to that type.
    for (const auto& [type, name] : {std::pair(ProfileType::Image, "pictures"),
                                     {ProfileType::Frame, "frames"},
                                     {ProfileType::Background, "backgrounds"}})
        if (const auto* looks = UserData::SavedProfile::GetSavedProfileData().GetProfileList(type))
            parts.push_back(fmt::format("{} {}", looks->size(), name));
    return Join(parts);
}

// Behind the count stand the quests whose goal is reached and whose reward still waits. Once it is
// taken the state is Received, and the quest leaves the line.
inline std::string TellQuests() {
    Parts parts{fmt::format("{} achievements", QuestManager::GetTotalClearedStepCount())};
    for (const auto* quest : UserData::SavedQuest::GetAllQuestInfo())
        if (quest->state == RewardStateType::Achieved)
            parts.push_back(QuestManager::GetQuestDescription(quest->questId));
    return Join(parts);
}

inline std::string TellPass() {
    const auto* pass = Passes::GetSaved();
    if (!pass) return Join({});
    Parts parts{fmt::format("pass {}{}", pass->eventGroup, Passes::IsHeldPurchased() ? " is bought" : ""),
                fmt::format("{} medals", RewardManager::GetPassCoin()), fmt::format("{} gifts", pass->rewards.size())};
    for (const auto* quest : UserData::SavedQuest::GetAllQuestInfo()) {
        const auto* row = Table::Quest.TryGetActiveQuestById(quest->questId);
        // Left out are quests without an active row, achievements, and those still at 0. A quest
        // at 40 whose reward is taken ends in "40 paid".
        if (!row || row->QuestCategoryType == QuestCategoryType::Achieve || quest->value == 0) continue;
        parts.push_back(fmt::format("{} {}{}", QuestManager::GetQuestDescription(row->Id), quest->value,
                                    quest->state == RewardStateType::Received ? " paid" : ""));
    }
    return Join(parts);
}

inline std::string TellWish() {
    const WishLamp* lamp = WishLamps::TryGetByTeamId(1);
    return Join({fmt::format("{} wishes", UserData::GetWishCount()),
                 lamp ? fmt::format("{} friends in zone {} for {} min", lamp->characters.size(), lamp->zoneId,
                                    lamp->GetRemainingMinutes())
                      : "no lamp burns"});
}

inline std::string TellShop() { // The packages on offer, by their ids.
    Parts parts;
    for (const auto* row : ShopManager::GetProducts(ShopTab::Package))
        if (UserData::SavedShopBuyRecord::CanBuy(*row)) parts.push_back(std::to_string(row->Id));
    return Join(parts);
}

// ---- What the screen shows ----

template <class F> void ForEachShown(SceneObject& object, const F& visit) {
    // The parent is visited before its children, and a hidden or nearly clear object ends the walk
    // for its whole branch. An alpha of 0.04 is skipped and 0.06 is seen; an object without a
    // widget only needs to be active.
    constexpr float faintest = 0.05f;
    const Widget* widget = object.Get<Widget>();
    if (!object.IsActive() || (widget && widget->FinalAlpha() < faintest)) return;
    visit(object);
    for (SceneObject* child : object.Children()) ForEachShown(*child, visit);
}

inline std::string TellDots(SceneObject& screen) { // The buttons with a red dot.
    Parts parts;
    ForEachShown(screen, [&](const SceneObject& object) {
        // The dot is known by the end of its name, in upper or lower case. Its parent is the one
        // told, so a dot needs a parent.
        if (Text::ToLower(object.Name).ends_with("reddot")) parts.push_back(object.Parent()->Name);
    });
    // Sorted, so the line stays the same when the tree holds the same dots in another order.
    std::ranges::sort(parts);
    return Join(parts);
}

// Without texts that the template has already. Pictures stand in brackets, those of goods without their atlas.
inline Parts ListTexts(SceneObject& screen) {
    // Only sprites of these atlases are told; one from elsewhere is passed over. A sprite "Gold"
    // would give [Gold] from Items and [Chips/Gold] from Chips.
    static const std::set<std::string> told = {"Items", "Portraits", "Profile", "ZoneCards",
                                               "Chips", "Blocks",    "Covers"};
    Parts parts;
    ForEachShown(screen, [&](const SceneObject& object) {
        if (const auto* sprite = object.Get<SpriteWidget>())
            if (const auto atlas = sprite->GetAtlas(); atlas && told.contains(atlas->Name))
                parts.push_back(
                    fmt::format("[{}{}]", atlas->Name == "Items" ? "" : atlas->Name + "/", sprite->SpriteName()));
        const Label* label = object.Get<Label>();
        if (!label || label->Text().empty() || label->Text() == Say(label->KeyText())) return;
        std::string text = label->Layout().PlainText();
        // A line break would cut the entry in two, since CompareWith reads its file line by line.
        std::ranges::replace(text, '\n', ' ');
        parts.push_back(text);
    });
    return parts;
}
}

// Gathers lines of the form "theme: part; part" and compares them with those in a file. Lines are
// matched by theme and not by place, so a new line in the middle does not shift the rest. Write
// keeps the themes unique, on which the matching rests.
class Diary {
public:
    // Day 0 means no day: themes then stand without "day N" in front.
    void Turn(int day) { day_ = day; }
    void Write(std::string_view theme, const std::string& text) {
        const std::string first = day_ > 0 ? fmt::format("day {} {}", day_, theme) : std::string(theme);
        std::string name = first;
        // A theme that was used before gets a number: the second "day 4 sees lobby" becomes "day 4
        // sees lobby 2", and the one after it ends in 3. A theme must hold no colon, as ThemeOf
        // stops at the first.
        for (int count = 2; !themes_.insert(name).second; ++count) name = fmt::format("{} {}", first, count);
        lines_.push_back(fmt::format("{}: {}", name, text));
    }
    void WriteDay(SceneObject& lobby) {
        using namespace DiaryParts;
        Write("way", TellWay());
        Write("goods", TellGoods());
        Write("friends", TellFriends());
        Write("collections", TellCollections());
        Write("quests", TellQuests());
        Write("pass", TellPass());
        Write("wish", TellWish());
        Write("shop", TellShop());
        Write("dots", TellDots(lobby));
    }
    void WriteTexts(std::string_view place, SceneObject& seen) {
        Write(fmt::format("sees {}", place), DiaryParts::Join(DiaryParts::ListTexts(seen)));
    }

    // What is different now, a line for each line of the file; UPDATE_PLAYS=1 writes it again.
    std::string CompareWith(const std::string& file) const {
        std::map<std::string, std::string> told;
        std::ifstream before(file);
        // A file that can't be opened leaves the map empty, and then each line counts as
        // different.
        for (std::string line; std::getline(before, line);) told[ThemeOf(line)] = line;
        // It is enough that the variable exists, whatever its value. The new lines replace the old
        // file, and the empty answer lets the test pass.
        if (std::getenv("UPDATE_PLAYS")) {
            std::ofstream(file) << Text::Join(lines_, "\n") << '\n';
            return {};
        }
        std::string differences;
        int count = 0;
        for (const std::string& line : lines_) {
            // extract takes the line out of the map, so what is left after this loop are the
            // themes that only the file has.
            const auto known = told.extract(ThemeOf(line));
            const std::string expected = known ? known.mapped() : "";
            // Every difference is counted, but only the first 12 are written. The loop below
            // shares the count: after 10 changed lines and 5 lost themes, two of the lost are
            // named and the total says 15.
            if (line != expected && ++count <= MostShown)
                differences += fmt::format("{}:\n    before: {}\n    now:    {}\n", ThemeOf(line),
                                           OnlyIn(expected, line), OnlyIn(line, expected));
        }
        for (const auto& [theme, line] : told)
            if (++count <= MostShown) differences += fmt::format("{} is no longer told\n", theme);
        if (count > 0)
            differences += fmt::format("{} lines are others than {} tells. If that is meant: UPDATE_PLAYS=1 ./test -R "
                                       "life\n",
                                       count, file);
        return differences;
    }

private:
    static constexpr int MostShown = 12; // One difference leads to many more on the days that follow.

    static std::string ThemeOf(const std::string& line) { return line.substr(0, line.find(':')); }
    // Cuts off the theme and strikes one part for each equal part of the other line: "a; b; b"
    // against "a; b" leaves "b". If two lines hold the same parts in another order, both sides say
    // "nothing".
    static std::string OnlyIn(const std::string& line, const std::string& other) {
        const auto partsOf = [](const std::string& text) { return Text::Split(Text::Cut(text, ": ").second, "; "); };
        auto parts = partsOf(line);
        for (const std::string& part : partsOf(other))
            if (const auto same = std::ranges::find(parts, part); same != parts.end()) parts.erase(same);
        return DiaryParts::Join(parts);
    }
    int day_ = 0;
    std::set<std::string> themes_;
    std::vector<std::string> lines_;
};
