// Shows an idle player a move: it comes and goes until something happens.
#pragma once
#include "board/chips/ChipEventSet.h"
#include "engine/scene/Sequence.h"
#include "util/ChipElement.h"

class AreaInfo;
class FxInstance;

enum class HintKind { Invalid, Fixed, InGame }; // The stage recommends fixed ones.

// A possible move.
struct HintInfo {
    HintKind kind = HintKind::Invalid;
    std::vector<Ref<AreaInfo>> cells; // The cells of the match that it makes.
    UseRef<Chip> movingChip;
    Ref<AreaInfo> targetCell;                          // Null if the chip is tapped, not swapped.
    ChipElement createdElement = ChipElement::Invalid; // The special chip that it makes.

    void AddCell(AreaInfo* cell); // Does nothing if it is known already.
    bool ContainsChip(const Chip* chip) const;
    int GetRank() const; // The higher, the better.
    void Show();
    void Hide();

private:
    void ShowOutline(AreaInfo& cell);

    ChipList shownChips_;
    std::vector<UseRef<FxInstance>> outline_; // Drawn round the cells of a recommended move.
};

class HintManager {
public:
    static constexpr size_t MaxHints = 20;

    HintManager();
    HintManager(const HintManager&) = delete;
    ~HintManager() { Clear(); }

    void SetHints(std::vector<HintInfo> hints); // Keeps only the best, the best first.
    void SelectTimings(bool isRecommended) { timings_ = isRecommended ? recommendTimings_ : normalTimings_; }
    void StartShowing();
    void Stop();
    void Clear();
    void ClearKinds(); // None is recommended any more, so none has an outline.
    bool IsShown() const { return isShown_; }
    bool IsChipInShownHint(const Chip* chip) const;
    float GetStartDelay() const { return normalTimings_.startDelay; }
    float GetRecommendStartDelay() const { return recommendTimings_.startDelay; }
    int GetCount() const { return int(hints_.size()); }
    const std::vector<HintInfo>& GetHints() const { return hints_; }

    bool isActive = false;

private:
    struct Timings {
        float startDelay = 0;             // Seconds.
        float interval = 0, showTime = 0; // Counted at a sixth of real speed: one frame every tenth of a second.
    };
    Sequence HintTimer();
    void SetShown(bool isShown);

    Timings normalTimings_, recommendTimings_, timings_;
    std::vector<HintInfo> hints_;
    bool isShown_ = false; // True while the first hint is shown.
    float elapsed_ = 0;
    SequenceRef timerRoutine_;
};
