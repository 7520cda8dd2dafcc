// Where a friend or a costume can be got right now: in the shop, at an event, with a pass …
#pragma once
#include <string>

namespace Table {
struct tb_Character;
struct tb_Shop;
}

struct ObtainState {
    std::string text;                        // A locale key.
    const Table::tb_Shop* product = nullptr; // The product that sells it alone.
    int end = 0;                             // The end of the offer; 0: never.
    bool isOver = false;
    bool isAway = false; // The text says where, but not in the game, or not now.
};

namespace Characters {
ObtainState GetObtainState(const Table::tb_Character& row);
std::string GetObtainText(int id); // A locale key that says how to get it now.
}
