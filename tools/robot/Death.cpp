// Sudden ends, and devices that fail.
#include "engine/base/Text.h"
#include "tests/engine/records/Device.h"
#include "tests/userdata/Commits.h"
#include "tools/robot/Commands.h"
#include <csignal>
#include <unistd.h>

static bool isDeadly = false;

bool IsDeadly() {
    return isDeadly;
}

static const Command device("device", [](std::string_view state) {
    if (state == "sound") Device::Work();
    if (state == "full") Device::Fail(ENOSPC);
    if (state == "unreadable") Device::FailToRead(EIO);
});

static const Command deadly("deadly", [](std::string_view commits) {
    // Nothing here sets it back: it holds until the process ends.
    isDeadly = true;
    // With "deadly 3" the third commit ends the process, without a number the first. SIGKILL can't
    // be caught, so no handler or destructor gets to run.
    Commits::Hear([left = Text::ParseInt(commits).value_or(1)](sqlite3*) mutable {
        if (--left == 0) kill(getpid(), SIGKILL);
    });
});
