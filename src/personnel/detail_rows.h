#pragma once

#include "platform/dataset/dataset.h"

class RADOTable;

// The stored rows that a detail has under one master, for rules that only read them. Unlike a walk it moves
// nothing and posts nothing, so it may be used while the table is being edited. The rows are those that the
// component holds, whatever its filter and order; the server is asked only when it may not hold them all.
//
//     for (const auto &child : DetailRows(*DzieciT, u"X_I"_s))
//         total += child[u"Kwota_obn_zas_rodz"].toMoney();
//
// Only the table's own columns can be read, and none that is stored coded.
class DetailRows {
public:
    class Row {
    public:
        Variant operator[](WrittenName name) const { return valueOf((*fields)[name]); }
        Variant valueByName(QStringView name) const { return valueOf(fields->FieldByName(name)); }

    private:
        friend class DetailRows;
        Row(const TDataSet &fields, const ado::Recordset &rows)
            : fields(&fields), rows(&rows), place(rows.bookmark()) {}
        Variant valueOf(const TField &field) const { return rows->valueIn(place, field.FieldNo() - 1); }

        const TDataSet *fields;
        const ado::Recordset *rows;
        ado::Recordset::Bookmark place;
    };

    // The order is written "A, B". Without a key: of the row on which the master stands.
    DetailRows(RADOTable &table, const QString &order);
    DetailRows(RADOTable &table, const QString &order, int masterKey);
    // Always asks the server: also what other users have just written.
    static DetailRows fromServer(const RADOTable &table, const QString &order, int masterKey);

    auto begin() const { return ordered.begin(); }
    auto end() const { return ordered.end(); }
    bool empty() const { return ordered.empty(); }
    size_t size() const { return ordered.size(); }
    const Row &back() const { return ordered.back(); }

    template <typename Condition>
    const Row *first(Condition meets) const {
        const auto found = std::ranges::find_if(ordered, meets);
        return found == ordered.end() ? nullptr : &*found;
    }
    template <typename Condition>
    const Row *last(Condition meets) const {
        const auto found = std::find_if(ordered.rbegin(), ordered.rend(), meets);
        return found == ordered.rend() ? nullptr : &*found;
    }

private:
    DetailRows() = default;
    void ask(const RADOTable &table, const QString &order, int masterKey);
    void take(const TDataSet &source, const QString &order);

    std::unique_ptr<TDataSet> query;
    std::unique_ptr<ado::Recordset> rows;
    std::vector<Row> ordered;
};

// The order in which contracts of every kind follow each other.
inline const QString byConclusion = QStringLiteral("Data_zawarcia_umowy, X_I");
