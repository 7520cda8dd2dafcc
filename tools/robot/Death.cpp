// Sudden ends.
#include "engine/base/Text.h"
#include "tests/userdata/Commits.h"
#include "tools/robot/Commands.h"
#include <csignal>
#include <unistd.h>

static bool isDeadly = false;

bool IsDeadly() {
    return isDeadly;
}

static const Command deadly("deadly", [](std::string_view commits) {
    isDeadly = true;
    Commits::Hear([left = Text::ParseInt(commits).value_or(1)](sqlite3*) mutable {
        if (--left == 0) kill(getpid(), SIGKILL);
    });
});
