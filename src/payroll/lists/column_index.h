#pragma once

#include <QByteArray>
#include <QString>

#include <array>
#include <span>
#include <vector>

class TDataSet;

// The kinds of columns that a pay list has, as DefListPolaT numbers them.
enum rpOps { rpSkladnik, rpSystemowe };

struct ListColumn {
    rpOps kind = rpSkladnik;
    int slot = 0; // from 1, under which positions store its values
    friend bool operator==(const ListColumn &, const ListColumn &) = default;
};

// X_Indeks of a definition, a list or a position holds its columns in the order in which people see them, a
// byte each, and zeros behind the last. System fields count on behind the component slots.
std::vector<ListColumn> columnsOfIndex(const QByteArray &index); // fails on a code that no slot has
QByteArray indexOfColumns(std::span<const ListColumn> columns);

// X_ISkl07 or X_ISys007, where definitions and lists keep the id of what a slot holds.
QString slotField(ListColumn column);

// What a row of DEFLIST or Lista carries.
struct ListLayout {
    static constexpr int mostSlots = 100; // of either kind

    std::array<std::array<int, mostSlots + 1>, 2> ids{}; // by kind and slot; 0: the slot is free
    QByteArray X_Indeks;

    int &idIn(ListColumn column) { return ids.at(column.kind).at(size_t(column.slot)); }
    int idIn(ListColumn column) const { return ids.at(column.kind).at(size_t(column.slot)); }
    std::vector<ListColumn> columns() const { return columnsOfIndex(X_Indeks); }

    static ListLayout of(const TDataSet &row);
    friend bool operator==(const ListLayout &, const ListLayout &) = default;
};

// Every slot that is in use in this installation.
std::vector<ListColumn> allSlots();
