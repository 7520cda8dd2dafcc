// A hold keeps the board from coming to rest. It is a value owned by the sequence or flight that needs it, so that it
// goes back however that one ends: finished, stopped, or with its host gone.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Hold {
public:
    Hold() = default; // An empty hold holds nothing.
    Hold(Hold&& other) noexcept = default;
    Hold& operator=(Hold&& other) noexcept {
        std::swap(list_, other.list_);
        std::swap(number_, other.number_);
        return *this;
    }
    ~Hold() { Release(); }

    void Release() {
        if (const auto list = list_.lock()) std::erase_if(*list, [&](const Entry& e) { return e.number == number_; });
        list_.reset();
    }

private:
    friend class HoldList;
    struct Entry {
        int number;
        std::string owner;
    };
    using List = std::vector<Entry>;
    Hold(const std::shared_ptr<List>& list, int number) : list_(list), number_(number) {}

    std::weak_ptr<List> list_;
    int number_ = 0;
};

class HoldList {
public:
    // The owner's name helps to find out why a board doesn't rest.
    [[nodiscard]] Hold Take(std::string_view owner) {
        open_->push_back({++last_, std::string(owner)});
        return {open_, last_};
    }
    bool IsEmpty() const { return open_->empty(); }
    int Count() const { return int(open_->size()); }
    void Clear() { open_->clear(); } // Holds that still exist then release nothing.
    std::string Owners() const {
        std::string owners;
        for (const Hold::Entry& entry : *open_) owners += (owners.empty() ? "" : ", ") + entry.owner;
        return owners;
    }

private:
    std::shared_ptr<Hold::List> open_ = std::make_shared<Hold::List>();
    int last_ = 0;
};
