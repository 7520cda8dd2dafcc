// How music and effects are played.
#pragma once
#include "tables/Table.h"

namespace Table {
struct tb_Sound {
    std::string Id; // Also the clip's name.
    int Volume = 0; // Percent; 0: as loud as it is.
    bool IsBgm = false, IsLoop = false;
    float GetVolumeFactor() const { return Volume < 1 ? 1 : std::min(Volume * 0.01f, 1.f); }
    COLUMNS(tb_Sound, Id, Volume, IsBgm, IsLoop)
};

struct SoundTable : TableOf<&tb_Sound::Id> {
    const tb_Sound* TryGetSoundById(std::string_view id) const { return Find(id); }
};
extern SoundTable Sound;
}
