/*
 * Bodies of the reporting functions. Each consists of NOT_BUILT() and returns nothing, so a caller
 * has no result to check.
 */
#include "server/AnalyticsEvents.h"
#include "engine/base/Log.h"

namespace AnalyticsEvents {
void RaiseInstall() {
    NOT_BUILT();
}
void RaiseStageStart(int /*stageId*/) {
    NOT_BUILT();
}
void RaiseStageClear(int /*stageId*/) {
    NOT_BUILT();
}
void RaiseStageScreen() {
    NOT_BUILT();
}
void AddCount(const std::string& /*key*/, int /*amount*/) {
    NOT_BUILT();
}
void SetCount(const std::string& /*key*/, int /*value*/) {
    NOT_BUILT();
}
void SetValue(const std::string& /*key*/, const std::string& /*value*/) {
    NOT_BUILT();
}
}
