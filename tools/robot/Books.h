// What the player has and has bought, noted after each frame: after a sudden death the next start finds all of it, and
// of what was going on all or nothing.
#pragma once

namespace Table {
struct tb_Item;
}

namespace Books {
bool IsCounted(const Table::tb_Item& item); // others come by themselves, or run out
void Keep();                                // from now on
void Note();
void Forget(); // what is changed by hand from here to the next note
}
