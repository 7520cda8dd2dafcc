// The gift of a zone with the animals that are sent for it, as far as that can be told before.
#pragma once
#include "protocol/Enums.h"
#include <string>
#include <vector>

struct CharacterAbilityInfo;

struct WishPreview {
    int amount = 0;
    bool isMinutes = false; // The amount of a buff is its length.
    bool isRaised = false;  // Friends make it more than the zone gives.
    bool hasBonus = false;  // Friends make it more, or may do so with luck.
    std::string GetText() const;

    static WishPreview Of(DataGroupType type, int id, int count, const std::vector<CharacterAbilityInfo>& abilities);
};
