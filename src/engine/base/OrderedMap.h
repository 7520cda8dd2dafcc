// A map that is walked in the order of insertion, and in which the first value of a key stays.
#pragma once
#include "engine/base/Recycled.h"
#include <functional>
#include <initializer_list>
#include <list>
#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>

// Keeps the entries in a linked list, which sets the walking order, and finds them through a hash
// set of iterators into that list. List iterators stay valid while other entries come and go, so
// the set needs no update for them. The set reads keys through its iterators: an entry must be in
// the list before the set learns of it, and must leave the set before the list.
template <class Key, class Value> class OrderedMap {
    template <class T> using Memory = Recycled::Allocator<T>;
    using Entries = std::list<std::pair<const Key, Value>, Memory<std::pair<const Key, Value>>>;
    // Texts are found by anything that reads as a text, without a copy.
    static constexpr bool IsText = std::is_same_v<Key, std::string>;
    using Wanted = std::conditional_t<IsText, std::string_view, Key>;

public:
    using iterator = typename Entries::iterator;
    using const_iterator = typename Entries::const_iterator;
    using value_type = typename Entries::value_type;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries) Insert(key, value);
    }
    OrderedMap(const OrderedMap& other) { *this = other; }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(const OrderedMap& other) {
        // Otherwise Clear would empty the source as well.
        if (this == &other) return *this;
        Clear();
        // Copied iterators would still point into the other map's list, so the index is built
        // anew.
        for (const auto& [key, value] : other) Insert(key, value);
        return *this;
    }
    // The source is left with this map's former entries, not empty.
    OrderedMap& operator=(OrderedMap&& other) noexcept {
        Swap(other);
        return *this;
    }

    // False if the key exists already. It keeps its value.
    bool Insert(Key key, Value value) {
        if (Find(key)) return false;
        entries_.emplace_back(std::move(key), std::move(value));
        index_.insert(std::prev(entries_.end()));
        return true;
    }
    // Makes a default value when the key is new.
    Value& operator[](const Wanted& key) {
        if (Value* found = Find(key)) return *found;
        // Builds the key from `key` and the value from no arguments, in place, so the value type
        // needs no copy or move.
        entries_.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::tuple<>());
        index_.insert(std::prev(entries_.end()));
        return entries_.back().second;
    }

    // Null if the key is missing. Stays valid until the entry is removed.
    Value* Find(const Wanted& key) {
        const auto found = index_.find(key);
        return found == index_.end() ? nullptr : &(*found)->second;
    }
    const Value* Find(const Wanted& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const Wanted& key) const { return Find(key); }

    bool Remove(const Wanted& key) {
        const auto found = index_.find(key);
        if (found == index_.end()) return false;
        // Copied out, since erasing from the set destroys the iterator that `found` points to.
        const iterator entry = *found;
        index_.erase(found);
        entries_.erase(entry);
        return true;
    }
    void Clear() {
        index_.clear();
        entries_.clear();
    }

    size_t Size() const { return entries_.size(); }
    bool IsEmpty() const { return entries_.empty(); }
    iterator begin() { return entries_.begin(); }
    iterator end() { return entries_.end(); }
    const_iterator begin() const { return entries_.begin(); }
    const_iterator end() const { return entries_.end(); }

private:
    // Lets the set be searched by a bare key, without an entry made for it. Both overloads must
    // give one key the same hash, so an entry hashes as its key.
    struct Hash {
        using is_transparent = void;
        size_t operator()(const Wanted& key) const { return std::hash<Wanted>()(key); }
        size_t operator()(iterator entry) const { return (*this)(entry->first); }
    };
    struct Equal {
        using is_transparent = void;
        bool operator()(iterator a, iterator b) const { return a->first == b->first; }
        bool operator()(iterator entry, const Wanted& key) const { return entry->first == key; }
        bool operator()(const Wanted& key, iterator entry) const { return entry->first == key; }
    };

    // Swapped lists keep their iterators valid, but under the other owner, so the index has to go
    // along.
    void Swap(OrderedMap& other) noexcept {
        entries_.swap(other.entries_);
        index_.swap(other.index_);
    }

    Entries entries_;
    std::unordered_set<iterator, Hash, Equal, Memory<iterator>> index_;
};
