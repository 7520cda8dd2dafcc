// Plays the real game without a screen, by a script with one command a line. The first that fails ends the run. Lines
// that begin with # are comments.
//
// Start and end:
//     seed N, size W H, language CODE      of the next start; the last two also of the running game
//     fresh                      a new player starts the game; the first command does it by itself
//     gallery                    starts the page that shows all of the engine instead
//     lessons                    the player gets them. Otherwise all are known, and the story too
//     restart                    ends the game, and starts it again on the same data
//     kill                       ends it without any hook; the next command starts it again
//     close                      the window, as its button does
//     logout                     the device ends its session, and the game with it
//     allow "TEXT"               the game may log this warning or error (* for any part); any other ends the run
//
// To look:
//     tree, sounds               print what a player sees and hears
//     log                        prints what the game has logged since its start
//     shot FILE.png
//     page NAME                  a picture for the book of this script, which has begun with the command `book`: from
//                                there on the clock stands, and so does all that moves for ever
//     record [FILE.wav]          begins to record what is heard; with a file, ends it
//     expect CONDITION
//     until CONDITION [SECONDS]  30 unless said otherwise
//     wait SECONDS               of the game's time
//     away SECONDS               the player does something else for this long
//     clock +SECONDS             the service's time jumps
//
// To touch:
//     tap TARGET
//     drag X1 Y1 X2 Y2
//     wheel NOTCHES [X,Y]
//     pinch FROM TO              the distance of two fingers, in pixels
//     key NAME                   back, return, backspace, page up, page down, home, end or f12
//     type TEXT
//
// What the player has:
//     scene NAME                 opens a screen as its way in would
//     cleared STAGE STARS        all stages up to it
//     give ITEM COUNT
//     own ID                     a friend or a costume
//     charms FRIEND COUNT
//     level FRIEND LEVEL
//     gather COUNT               so much of all that quests ask for
//
// On the board:
//     stage ID [MODE]            plays it, as the start popup would: Normal, Night, Tower, Occupy or League. Without
//                                one, test stages are Tower, all others Normal
//     calm ID [MODE]             the same, but its fruit is no chance: 2 5 right takes three of the six strawberries
//                                that are the goal
//     board, moves               print the board with what keeps it from resting, and its legal moves
//     swipe X Y left|right|up|down         a cell of the board
//     move                       a legal one, chosen by chance, without waiting for its end
//     play N                     makes so many, one after the other
//     goals                      prints whether they are done, and the play decided
//     turns COUNT                so many are left
//     easy                       the goals ask for little
//     win                        plays on until the goals, which ask for little now, are done
//     lose                       the stage is lost at once
//     dead                       no move is left, and no order of the fruit brings one
//     things                     pages of all that a map may hold, as it stands and as it is hit, with each goal and
//                                each backdrop
//     effects                    a page of each special chip, and of each two, amid their effect
//
// Lessons, by a pupil who does what is shown:
//     lesson ID                  goes where it begins, with all others learned
//     teach STEP [FIELDS]; …     a lesson of these steps, written as scripts are
//     follow [TAPS]              does what it asks for, to its end or so many times
//     order ID                   fails if the lesson has left anything behind
//     album FOLDER [ID …]        follows all lessons, or some, with a picture before each tap, and names the messages
//                                that cover what they speak of or have more than three lines. As FOLDER, `book` makes
//                                pages
//     hour STAGE [FOLDER]        a new player taps whatever leads on, from the title or the present stage to this one's
//                                first move. Tells how many taps and seconds each way took, with the time of each tap
//                                and [screen], and fails if one takes too long. FOLDER gets a picture before each tap
//
// Popups and texts:
//     example NAME               in the gallery: opens that popup
//     examples A-K               a page of the book for each of which the name begins with one of these letters. Or a
//                                choice: examples Stage: play; Notices
//     story NAME                 all later pages of an example that tells one
//     read                       in the gallery: opens all its popups in each language. Texts that are shrunk to
//                                nothing, larger than their boxes or cut by the edge of the screen end the run
//     read COMMAND               the same for all that is seen after that command, as scene Shop
//     readfriends                the same for the page and the wardrobe of each friend, once their screen is open
//
// Pages of the book, as many as the game has:
//     pages [NAME]               the present screen, with each of its tabs, and the beginning and end of its lists
//     friendpages, wardrobes     each friend, and each in its latest costume
//     zones                      the map of each place by day and by night, with stages in all states
//     seasons                    the pass of each, until they begin again. One of each kind has all its pages
//     tour NAME                  all screens, in the present window
//     patch                      the title asks whether to take one
//
// By chance:
//     plays COUNT SEED           whole plays; fails when one hangs, or the player has something else than the log says
//     visits SEED COUNT          to the shop; fails when goods, purchases or what is left behind don't add up
//     school SEED COUNT          lessons, each followed, skipped or left at any moment; the game must go on after it
//     truth SEED [COUNT [NAME]]  opens a screen or popup, lets something change, and compares what is seen with the
//                                same one opened anew; COUNT times. With a NAME, as Shop or Lobby: only those with that
//                                in theirs. Whatever differs ends the run, once all are through
//     lives MINUTES COMMAND      new players, until the time is over. A # in the command is the seed of each: from
//                                `seed` on. All that goes wrong comes at the end, and what is alike only once
//
// Sudden ends, and devices that fail:
//     device full|unreadable     nothing more can be stored, or read; both may be so
//     device sound               everything works again
//     deadly N                   the game dies at its Nth commit to the player's file, which nothing has opened yet
//     lost COMMAND               the game may die of it
//     progress                   fails if a play has left half of what belongs together
//     books                      fails if something was paid without goods, or given without a price, since the last
//                                frame before the death
//
// TARGET: a visible text in quotes, with * for any part of it; the end of an object's path; or X,Y in pixels from the
// upper left.
// CONDITION: a text, a path, scene NAME, popup NAME, sound NAME, rest (of the board), hint, or not and one of these.
#include "engine/base/Text.h"
#include "tools/robot/GameProcess.h"
#include "tools/robot/Pages.h"
#include "tools/robot/Sight.h"
#include <algorithm>
#include <cstring>
#include <fmt/format.h>
#include <fstream>
#include <unistd.h>

namespace {
class Robot {
public:
    explicit Robot(std::filesystem::path script) : script_(std::move(script)) {
        options_.dataFolder = std::filesystem::temp_directory_path() / fmt::format("petalkin-robot-{}", getpid());
        std::filesystem::remove_all(options_.dataFolder); // A killed robot may have had the same number.
    }
    ~Robot() {
        game_.Kill();
        std::error_code ignored;
        std::filesystem::remove_all(options_.dataFolder, ignored);
        std::filesystem::remove(options_.dataFolder.string() + ".errors.txt", ignored);
    }

    void Do(const std::string& line) {
        const auto [word, words] = Text::Cut(line, " ");
        const std::string command(word), rest(words);
        if (command == "kill") return KeepClock(), game_.Kill();
        if (command == "restart") return EndGame(), StartGame();
        if (command == "fresh" || command == "gallery") {
            EndGame();
            std::filesystem::remove_all(options_.dataFolder);
            options_.scene = command == "gallery" ? "Scenes/Gallery" : "Scenes/Launcher";
            return StartGame();
        }
        if (command == "book") return OpenBook();
        if (command == "allow") return allowed_.push_back(rest.substr(1, rest.size() - 2));
        if (IsSetting(command, rest) && !game_.IsRunning()) return;
        if (command == "seed") return;
        if (!game_.IsRunning()) StartGame();
        if (command == "log") return fmt::print("{}", game_.Log());
        if (command == "lost") return LoseGame(rest);
        if (command == "lives") return PlayLives(rest);
        Take(game_.Ask(line));
    }
    void EndGame() {
        KeepClock();
        Take(game_.End());
    }
    void ComparePages() {
        if (options_.pages.empty()) return;
        const std::string different = Pages::Compare(script_.replace_extension(), options_.pages);
        if (!different.empty()) throw std::runtime_error("UPDATE_PICTURES=1 accepts these pages:" + different);
    }

private:
    void Take(const Answer& answer) {
        fmt::print("{}", answer.heard);
        if (!answer.isGood) throw std::runtime_error(answer.text);
        fmt::print("{}", answer.text);
        for (const std::string& line : Text::Split(answer.heard, "\n")) {
            const std::string_view text = Text::Cut(line, ": ").second;
            const auto fits = [&](const std::string& pattern) { return Sight::Fits(text, pattern); };
            if (!text.empty() && std::ranges::none_of(allowed_, fits))
                throw std::runtime_error("the game has logged: " + line);
        }
    }
    void OpenBook() {
        options_.pages = std::filesystem::absolute("build/pictures/book") / script_.stem();
        std::filesystem::remove_all(options_.pages);
        std::filesystem::create_directories(options_.pages);
    }
    void LoseGame(const std::string& line) {
        KeepClock();
        try {
            Take(game_.Ask(line));
        } catch (const std::runtime_error&) {
            if (game_.IsRunning()) throw;
            fmt::print("the game died\n");
        }
    }
    void PlayLives(const std::string& words) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(std::stoi(words));
        const std::string_view command = Text::Cut(words, " ").second;
        std::map<std::string, std::string> faults; // By what stands before their colon, without numbers.
        int lives = 0;
        for (; std::chrono::steady_clock::now() < end; ++options_.seed, ++lives) {
            try {
                EndGame();
                options_.clock = 0; // Each begins on the same day, so that its seed alone repeats it.
                Do("fresh");
                Do(Text::Replace(command, "#", std::to_string(options_.seed)));
            } catch (const std::runtime_error& error) {
                const std::string text = error.what();
                for (const std::string& line : Text::Split(text.substr(0, text.find("\nOn the screen: ")), "\n")) {
                    std::string kind = line.substr(0, line.find(": "));
                    std::erase_if(kind, [](unsigned char letter) { return std::isdigit(letter); });
                    if (!kind.empty()) faults.try_emplace(kind, fmt::format("seed {}: {}\n", options_.seed, line));
                }
            }
        }
        fmt::print("{} lives\n", lives);
        std::string all;
        for (const auto& [kind, fault] : faults) all += fault;
        if (!all.empty()) throw std::runtime_error("\n" + all);
    }
    void KeepClock() {
        if (game_.IsRunning()) options_.clock = game_.Clock();
    }
    void StartGame() { game_.Start(options_); }

    // Notes it for the next start.
    bool IsSetting(const std::string& command, const std::string& value) {
        if (command == "seed") return options_.seed = std::stoull(value), true;
        if (command == "language") return options_.locale = value, true;
        return command == "size" && std::sscanf(value.c_str(), "%d %d", &options_.width, &options_.height) == 2;
    }

    std::filesystem::path script_;
    GameOptions options_;
    GameProcess game_;
    std::vector<std::string> allowed_;
};

int PlayScript(const char* file) {
    std::ifstream script(file);
    if (!script) throw std::runtime_error(fmt::format("{}: expected a script, found none", file));
    Robot robot(file);
    std::string line;
    for (int number = 1; std::getline(script, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        try {
            robot.Do(line);
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}:{}: {}: {}\n", file, number, line, error.what());
            return 1;
        }
    }
    robot.EndGame();
    robot.ComparePages();
    return 0;
}

int PlayGame(char** words) {
    PlayAsTold(std::atoi(words[0]), {.dataFolder = words[1],
                                     .scene = words[2],
                                     .locale = words[3],
                                     .seed = std::strtoull(words[4], nullptr, 10),
                                     .width = std::atoi(words[5]),
                                     .height = std::atoi(words[6]),
                                     .pages = words[8],
                                     .clock = std::atoll(words[7])});
    return 0;
}
}

// The sanitizers of the check build call these. A debugger stops at a fault only if it aborts.
extern "C" const char* __asan_default_options();
extern "C" const char* __ubsan_default_options();
const char* __asan_default_options() {
    return "abort_on_error=1";
}
const char* __ubsan_default_options() {
    return "abort_on_error=1";
}

int main(int count, char** words) try {
    if (count == 11 && !std::strcmp(words[1], "--game")) return PlayGame(words + 2);
    if (count == 2 && words[1][0] != '-') return PlayScript(words[1]);
    throw std::runtime_error("robot SCRIPT plays the game as the script says: tests/play/stage.txt is one, and "
                             "tools/robot/Main.cpp lists the commands");
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
