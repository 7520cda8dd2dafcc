// Makes packs from sources, several at a time, and only those whose sources changed.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

class Workshop {
public:
    using Paths = std::vector<std::filesystem::path>;
    using Work = std::function<void(const std::filesystem::path& pack)>; // Throws what went wrong.

    // The makers are the program's own sources that say how packs look: when they change, all is made again.
    Workshop(std::filesystem::path packs, Paths makers);

    // An address with its extension, and what it is made from. What else the work writes begins with the address.
    void Add(std::string address, Paths sources, Work work);
    void AddCopy(std::string address, std::filesystem::path source);
    bool Finish(); // False if something failed. The rest is done all the same.

private:
    struct Job {
        std::string address;
        Paths sources;
        Work work;
    };
    using Record = std::map<std::string, std::string>; // Address → state of its sources when it was made.

    Record ReadRecord() const;
    void WriteRecord(const Record& record) const;
    void RemoveLeftovers() const;

    std::filesystem::path packs_;
    std::string makers_;
    std::vector<Job> jobs_;
};
