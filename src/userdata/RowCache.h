// Rows that were read once and then live in memory. Every change goes to the file at once.
#pragma once
#include "userdata/UserData.h"
#include <map>

namespace UserData {
// All caches can be told to forget: after an undone transaction, for a new player, or when another file is opened.
class RowCache {
public:
    static void LoadAll(); // At a start: later there may be no room for tables and rows that are missing.
    static void ForgetAll();
    static void ReadAllAnew();
    static void ReadAllAnewSoon(); // In the next frame: who has made a change that wasn't stored may still hold rows.
    RowCache(const RowCache&) = delete;

protected:
    RowCache();
    ~RowCache() = default;
    virtual void Forget() = 0;
    virtual void LoadAtStart() {}
    virtual void ReadAnew() {} // Caches whose content follows from other rows fill here, when all have forgotten.

private:
    static void CallAll(std::string_view what, void (RowCache::*call)());
};

// A table that holds one row. The record stays the same object for good.
template <class R> class SingleRow final : RowCache {
public:
    R& Get() {
        if (!isLoaded_) Load();
        return record_;
    }

private:
    void Load() {
        Database().CreateTable<R>();
        const auto rows = QueryTable<R>(); // Throws rather than taking an unreadable table for an empty one.
        record_ = rows.empty() ? R{} : rows.front();
        isLoaded_ = true;
        if (rows.empty()) InsertRecord(record_);
    }
    void Forget() override { isLoaded_ = false; }
    void LoadAtStart() override { Get(); }

    R record_;
    bool isLoaded_ = false;
};

// The rows of a table by their key: RowMap<&ReddotDB::Key>.
template <class R, class K> R RecordOf(K R::*);
template <class R, class K> K KeyOf(K R::*);
template <auto Key> class RowMap final : RowCache {
public:
    using R = decltype(RecordOf(Key));
    using K = decltype(KeyOf(Key));

    const std::map<K, R>& All() {
        if (!isLoaded_) Load();
        return rows_;
    }
    const R* Find(K key) {
        const auto found = All().find(key);
        return found == All().end() ? nullptr : &found->second;
    }
    bool Add(const R& row) { // False if the key is taken.
        if (Find(row.*Key)) return false;
        rows_.emplace(row.*Key, row);
        InsertRecord(row);
        return true;
    }
    void Save(const R& row) {
        All();
        rows_.insert_or_assign(row.*Key, row);
        SaveRecord(row);
    }
    void Remove(K key) {
        if (!Find(key)) return;
        const auto row = rows_.extract(key);
        DeleteRecord(row.mapped());
    }
    void Load() {
        Database().CreateTable<R>();
        auto rows = QueryTable<R>();
        rows_.clear();
        for (R& row : rows) rows_.emplace(row.*Key, std::move(row));
        isLoaded_ = true;
    }

private:
    void Forget() override {
        rows_.clear();
        isLoaded_ = false;
    }
    void LoadAtStart() override { All(); }

    std::map<K, R> rows_;
    bool isLoaded_ = false;
};
}
