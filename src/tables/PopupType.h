// Popups by their kind, and the notices: short messages that are opened by number.
#pragma once
#include "tables/Table.h"
#include "util/PopupId.h"

namespace Table {
struct tb_PopupType {
    PopupId Id = PopupId::None;
    std::string Prefab;     // The name of its template.
    bool PreCreate = false; // Made before it is first opened.
    COLUMNS(tb_PopupType, Id, Prefab, PreCreate)
};

struct PopupTypeTable : TableOf<&tb_PopupType::Id> {
    const tb_PopupType* TryGetPopupTypeById(PopupId id) const { return Find(id); }
    std::string GetPrefabByPopupId(PopupId id) const { // Empty: the kind has no template.
        const tb_PopupType* row = Find(id);
        return row ? row->Prefab : "";
    }
};
extern PopupTypeTable PopupType;

struct tb_PopupNotice {
    int Id = 0; // A NoticeId.
    std::string Titlelocale, DescLocale;
    bool ViewCancel = false; // Else it has one button.
    COLUMNS(tb_PopupNotice, Id, Titlelocale, DescLocale, ViewCancel)
};

struct PopupNoticeTable : TableOf<&tb_PopupNotice::Id> {
    const tb_PopupNotice* TryGetPopupNoticeById(int id) const { return Find(id); }
};
extern PopupNoticeTable PopupNotice;
}
