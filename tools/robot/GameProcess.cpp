/*
 * Runs the game as a child process and talks to it over a pair of connected sockets. Start
 * launches the robot's own program again with "--game" and the number of its socket; Ask then
 * sends one line and waits for one answer. A game that dies or falls silent becomes an exception,
 * with the end of its error output where it died. Whichever way the process ends, it is waited for
 * first and forgotten after.
 */
#include "tools/robot/GameProcess.h"
#include "engine/base/Files.h"
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <fmt/format.h>
#include <fstream>
#include <poll.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr int Patience = 120'000; // Milliseconds without a sign of life: then the game hangs.

// The last lines of what the game wrote before it died, or the first of a sanitizer's report.
std::string LastWords(const std::filesystem::path& file) {
    constexpr size_t most = 3000;
    const std::string text(Files::Read(file).Text());
    // A sanitizer names the error at the head of its report, so the text is cut from there.
    // Otherwise the end tells most.
    if (const size_t report = text.find("ERROR: AddressSanitizer"); report != std::string::npos)
        return text.substr(report, most);
    return text.size() > most ? "…" + text.substr(text.size() - most) : text;
}

bool IsInDebugger(pid_t process) {
    std::ifstream status(fmt::format("/proc/{}/status", process));
    std::string word;
    // The system writes 0 after this word if no debugger is attached. If the file can't be read,
    // the answer is false.
    while (status >> word && word != "TracerPid:") {}
    return status >> word && word != "0";
}
}

void GameProcess::Start(const GameOptions& options) {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) throw std::runtime_error("the robot gets no line to the game");
    clock_ = options.clock;
    errors_ = options.dataFolder;
    // Appends to the name without a slash: "data/a" gives "data/a.errors.txt", beside the folder
    // and not in it.
    errors_ += ".errors.txt";
    const std::vector<std::string> words{"robot",
                                         "--game",
                                         std::to_string(ends[1]),
                                         options.dataFolder,
                                         options.scene,
                                         options.locale,
                                         std::to_string(options.seed),
                                         std::to_string(options.width),
                                         std::to_string(options.height),
                                         std::to_string(options.clock),
                                         options.pages};
    // Closes the robot's end in the game when it is executed; the other end stays open, as its
    // number is passed on.
    fcntl(ends[0], F_SETFD, FD_CLOEXEC);
    pid_ = fork();
    if (pid_ < 0) throw std::runtime_error("the robot can't start another process");
    if (pid_ == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL); // Else it would play on without its robot.
        const int errors = open(errors_.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
        dup2(errors, STDERR_FILENO);
        std::vector<char*> arguments;
        for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
        arguments.push_back(nullptr);
        execv("/proc/self/exe", arguments.data());
        // Reached only if execv fails. It skips the exit handlers that the child has copied from
        // the robot.
        _exit(127);
    }
    // If the robot kept this end open, recv would not notice the death of the game.
    close(ends[1]);
    line_ = ends[0];
}

Answer GameProcess::Ask(const std::string& command) {
    const std::string text = command + "\n";
    // Without MSG_NOSIGNAL, a dead game would end the robot by SIGPIPE before it could report
    // anything.
    if (send(line_, text.data(), text.size(), MSG_NOSIGNAL) < 0) ReportDeath();
    // GOOD CLOCK SIZE SIZE, then the text and what the game has logged
    const std::string head = ReadLine();
    int isGood = 0;
    long long clock = 0;
    size_t size = 0, heard = 0;
    // "1 5000 12 0" means success, a clock of 5000, 12 bytes of text and nothing logged. Both
    // parts must be read in this order, or the next answer starts in the wrong place.
    std::sscanf(head.c_str(), "%d %lld %zu %zu", &isGood, &clock, &size, &heard);
    clock_ = clock;
    Answer answer{.isGood = isGood == 1, .text = Read(size)};
    answer.heard = Read(heard);
    return answer;
}

std::string GameProcess::Read(size_t size) {
    std::string text(size, 0);
    for (size_t done = 0; done < size;) {
        pollfd wait{line_, POLLIN, 0};
        // The time starts again with each piece that arrives, so only silence counts. A game
        // halted in a debugger is waited for without limit.
        if (poll(&wait, 1, Patience) == 0) {
            if (IsInDebugger(pid_)) continue;
            Kill();
            throw std::runtime_error(fmt::format("the game has not answered for {} s", Patience / 1000));
        }
        const ssize_t got = recv(line_, text.data() + done, size - done, 0);
        // Zero means that the game has closed its end. ReportDeath always throws, so the sum below
        // never sees a negative number.
        if (got <= 0) ReportDeath();
        done += size_t(got);
    }
    return text;
}

std::string GameProcess::ReadLine() {
    std::string line;
    // Reads single bytes so as not to swallow the start of the text that follows.
    for (std::string next = Read(1); next != "\n"; next = Read(1)) line += next;
    return line;
}

void GameProcess::ReportDeath() {
    int status = 0;
    // The status must be fetched before Forget clears the process number.
    waitpid(pid_, &status, 0);
    Forget();
    const std::string how = WIFSIGNALED(status) ? fmt::format("died of signal {}", strsignal(WTERMSIG(status)))
                                                : fmt::format("ended with code {}", WEXITSTATUS(status));
    throw std::runtime_error(fmt::format("the game {}. Its last words:\n{}", how, LastWords(errors_)));
}

Answer GameProcess::End() {
    if (!IsRunning()) return {};
    Answer last = Ask("quit");
    waitpid(pid_, nullptr, 0);
    Forget();
    return last;
}

std::string GameProcess::Log() const {
    return std::filesystem::exists(errors_) ? std::string(Files::Read(errors_).Text()) : "";
}

void GameProcess::Kill() {
    // Needed because kill with a process number of 0 would strike the robot's own group.
    if (!IsRunning()) return;
    kill(pid_, SIGKILL);
    // Waiting removes the dead process from the system's table.
    waitpid(pid_, nullptr, 0);
    Forget();
}

void GameProcess::Forget() {
    close(line_);
    pid_ = 0;
    line_ = -1;
}
