// The player's goods and purchases, noted after each frame: after a sudden death the next start finds all of it, and
// of what was going on all or nothing.
#pragma once

namespace Table {
struct tb_Item;
}

namespace Books {
bool IsCounted(const Table::tb_Item& item); // Others come by themselves, or run out.
void Keep();                                // From now on.
void Note();
void Forget(); // Changes by hand from here to the next note.
}
