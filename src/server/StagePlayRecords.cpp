#include "server/StagePlayRecords.h"
#include "engine/base/Log.h"

namespace ServerData {
void EnqueueStagePlayRecord(ingamePlayStateType /*state*/) {
    NOT_BUILT();
}
void ClosePlayRecord() {
    NOT_BUILT();
}
}
