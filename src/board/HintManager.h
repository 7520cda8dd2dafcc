// Shows the player a move after some idleness: hides it, shows it again, until something happens.
#pragma once
#include "board/ChipEventSet.h"
#include "engine/scene/Sequence.h"
#include "util/ChipElement.h"

class AreaInfo;
class FxInstance;

enum class HintKind { Invalid, Fixed, InGame }; // recommended by the stage, or found on the board

// A possible move.
struct HintInfo {
    HintKind kind = HintKind::Invalid;
    std::vector<Ref<AreaInfo>> cells; // of the match that it makes
    UseRef<Chip> movingChip;
    Ref<AreaInfo> targetCell;                          // none: the chip is used where it stands
    ChipElement createdElement = ChipElement::Invalid; // the special chip that it makes

    void AddCell(AreaInfo* cell); // once each
    bool ContainsChip(const Chip* chip) const;
    int GetRank() const; // the higher, the better
    void Show();
    void Hide();

private:
    void ShowOutline(AreaInfo& cell);

    ChipList shownChips_;
    std::vector<UseRef<FxInstance>> outline_; // round the cells of a recommended move
};

class HintManager {
public:
    static constexpr size_t MaxHints = 20;

    HintManager();
    HintManager(const HintManager&) = delete;
    ~HintManager() { Clear(); }

    void SetHints(std::vector<HintInfo> hints); // keeps the best of them, the best first
    void SelectTimings(bool isRecommended) { timings_ = isRecommended ? recommendTimings_ : normalTimings_; }
    void StartShowing();
    void Stop();
    void Clear();      // all hints
    void ClearKinds(); // the first move was made: nothing is recommended any more
    bool IsShown() const { return isShown_; }
    bool IsChipInShownHint(const Chip* chip) const;
    float GetStartDelay() const { return normalTimings_.startDelay; }
    float GetRecommendStartDelay() const { return recommendTimings_.startDelay; }
    int GetCount() const { return int(hints_.size()); }
    const std::vector<HintInfo>& GetHints() const { return hints_; }

    bool isActive = false;

private:
    struct Timings {
        float startDelay = 0;             // in seconds
        float interval = 0, showTime = 0; // these count one frame for each tenth of a second
    };
    Sequence HintTimer();
    void SetShown(bool isShown);

    Timings normalTimings_, recommendTimings_, timings_;
    std::vector<HintInfo> hints_;
    bool isShown_ = false; // the first of them
    float elapsed_ = 0;
    SequenceRef timerRoutine_;
};
