/*
 * Prepares the event part of the popups that end a stage: it hides every entry and sets the
 * message to the height for its popup.
 */
#include "scenes/stage/PopupExitEventInfo.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/ServerEvents.h"
#include "ui/Icons.h"

DESCRIBED(PopupExitEventInfoMultiItem)
DESCRIBED(PopupExitEventInfo)

void PopupExitEventInfoMultiItem::Show(const Table::tb_Content* row) {
    if (!row) return;
    GetObject()->SetActive(true);
    Icons::Show(sprIcon, "", ""); // No event has an icon for it.
}

void PopupExitEventInfo::Setup(ExitEventInfoKind kind) {
    if (ServerEvents::GetAll().empty()) return;
    objSingle->SetActive(false);
    objMulti->SetActive(true);
    for (const auto& item : multiItem) item->GetObject()->SetActive(false);
    Vector3 place = labelEventMsg->GetObject()->LocalPosition();
    // The kind is the index, Exit 0 and TurnAdd 1, so labelPosY needs an entry for each.
    place.y = labelPosY[size_t(kind)];
    labelEventMsg->GetObject()->SetLocalPosition(place);
}
