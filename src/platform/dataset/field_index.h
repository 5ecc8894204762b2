#pragma once

#include <QStringView>

#include <vector>

class TField;

// The same for names that differ in letter case only: letters beyond ASCII all count alike.
constexpr quint32 hashOfName(QStringView name) {
    quint32 hash = 2166136261u;
    for (qsizetype i = 0; i < name.size(); ++i)
        hash = (hash ^ (name.utf16()[i] < 128 ? name.utf16()[i] | 32u : 128u)) * 16777619u;
    return hash ^ (hash >> 15);
}

// The name of a field as it stands in the source; the compiler has hashed it.
struct WrittenName {
    template <size_t N>
    consteval WrittenName(const char16_t (&literal)[N]) : text(literal, N - 1), hash(hashOfName(text)) {}

    QStringView text;
    quint32 hash;
};

// Finds a field of a dataset without walking over all names. Of two fields with one name it gives the first.
class FieldIndex {
public:
    TField *find(const std::vector<TField *> &fields, QStringView name, quint32 hash);
    void forget() { places.clear(); } // a field came or went

private:
    struct Place {
        TField *field = nullptr;
        quint32 hash = 0;
    };
    void build(const std::vector<TField *> &fields);

    std::vector<Place> places; // open addressing; a power of two, at most half full
};
