#include "payroll/positions/position_values.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "main/kept_for_company.h"
#include "payroll/pay_list_module.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

#include <algorithm>
#include <deque>
#include <map>

using namespace Qt::StringLiterals;

namespace {

// How a row of each table becomes a value. Every column but the position's and the slot's.
struct FieldRows {
    using Value = pozlistWartoscSys;
    static ModuleTable table() { return LDM->PozLSysT; }
    static constexpr QStringView columns[] = {u"X_I_SYS", u"WW", u"KOREKTA"}; // as the procedure takes them
    static constexpr QStringView procedure = u"PzLstSetSys";

    static Value read(const TDataSet &row) {
        return {.I = row[u"X_I_SYS"].AsInteger(),
                .ww = row[u"WW"].AsCurrency(),
                .korekta = quint8(row[u"KOREKTA"].AsInteger())};
    }
    static std::vector<Variant> written(const Value &value) { return {value.I, value.ww, value.korekta}; }
    static bool needsRow(const Value &value) { return value.ww != Money() || value.korekta != 0; }
};

struct ComponentRows {
    using Value = pozlistWartoscSkl;
    static ModuleTable table() { return LDM->PozLSklT; }
    static constexpr QStringView columns[] = {u"X_I_SKL", u"WW", u"WZ", u"KOREKTA", u"NOM", u"WSP"};
    static constexpr QStringView procedure = u"PzLstSetSkl";

    static Value read(const TDataSet &row) {
        return {.I = row[u"X_I_SKL"].AsInteger(),
                .nom = row[u"NOM"].AsCurrency(),
                .ww = row[u"WW"].AsCurrency(),
                .wz = row[u"WZ"].AsCurrency(),
                .korekta = quint8(row[u"KOREKTA"].AsInteger()),
                .wsp = row[u"WSP"].AsFloat()};
    }
    static std::vector<Variant> written(const Value &value) {
        return {value.I, value.ww, value.wz, value.korekta, value.nom, value.wsp};
    }
    // A coefficient alone has no row, unless the server's procedure decides.
    static bool needsRow(const Value &value) {
        return value.ww != Money() || value.wz != Money() || value.nom != Money() || value.korekta != 0;
    }
};

// Parameters whose names only tell their place, so that statements of one length are the same text.
struct NumberedValues {
    SqlParameters parameters;

    void add(const Variant &value) { parameters.emplace_back(name(size()), value); }
    size_t size() const { return parameters.size(); }

    static QString place(size_t number) { return u':' + name(number); }
    static QString places(size_t first, size_t count) {
        QStringList all;
        for (size_t number = first; number < first + count; ++number)
            all += place(number);
        return all.join(u',');
    }

private:
    static const QString &name(size_t number) {
        static std::deque<QString> names;
        while (names.size() <= number)
            names.push_back(u"V"_s + QString::number(names.size()));
        return names[number];
    }
};

// The rows of the position that was asked for last.
template <typename Rows>
class ValueTable {
public:
    using Value = typename Rows::Value;
    using Slots = std::vector<SlotValue<Value>>;

    template <typename Accept>
    Value find(int position, Accept accept) {
        const Slots &stored = slotsOf(position);
        const auto found = std::ranges::find_if(stored, accept);
        return found == stored.end() ? Value() : found->value;
    }

    const Slots &slotsOf(int position) {
        static const Slots none;
        if (position <= 0)
            return none;
        if (!holds(position))
            read(position);
        return held->slots;
    }

    void store(int position, const Slots &changed) {
        if (position <= 0 || changed.empty())
            return;
        if (!MainVar::UseStoredProc)
            return replaceRows(position, changed);
        storeByProcedure(position, changed);
        Rows::table()->SetRef(false); // a server doesn't tell what its procedures write
    }

    void forget() { *held = {}; }

private:
    struct Held {
        int position = 0;
        Slots slots; // in their order
        ado::WriteLog::Mark mark = 0;
        quint64 soleWriter = 0;
    };

    // This program may have written the rows in another way, or taken back what it wrote.
    bool holds(int position) {
        if (held->position != position)
            return false;
        const auto written = writes().rowsSince(Rows::table()->TableName, held->mark);
        return written && written->empty();
    }

    // Only what was read since nobody else can write is sure to be all.
    bool mayHaveRow(int position, int slot) {
        return !holds(position) || held->soleWriter == 0 || held->soleWriter != soleWriter() ||
               std::ranges::find(held->slots, slot, &Slots::value_type::slot) != held->slots.end();
    }

    static ado::WriteLog &writes() { return sqlConnection(companyDatabase)->Writes(); }
    static quint64 soleWriter() { return sqlConnection(companyDatabase)->Session().soleWriter(); }

    void read(int position) {
        static const QString select =
            u"SELECT [X_IP],[%1] FROM %2 WHERE [X_I_POZL]=:Position ORDER BY [X_IP]"_s.arg(
                names().join(u"],["), Rows::table()->TableName);
        *held = {.soleWriter = soleWriter()};
        const auto rows = selectRows(select, {{u"Position"_s, position}});
        for (const TDataSet &row : rows)
            held->slots.push_back({row[u"X_IP"].AsInteger(), Rows::read(row)});
        held->position = position;
        held->mark = writes().mark();
    }

    static QStringList names() {
        QStringList names;
        for (const QStringView name : Rows::columns)
            names += name.toString();
        return names;
    }

    void replaceRows(int position, const Slots &changed);
    static void storeByProcedure(int position, const Slots &changed);

    KeptForCompany<Held> held;
};

// Two statements for any number of slots.
template <typename Rows>
void ValueTable<Rows>::replaceRows(int position, const Slots &changed) {
    static const QString remove = u"DELETE FROM %1 WHERE [X_I_POZL]=%2 AND [X_IP] IN (%3)"_s,
                         insert = u"INSERT INTO %1 ([X_I_POZL],[X_IP],[%2]) VALUES (%3)"_s;
    static std::map<size_t, QString> removals, insertions; // by the number of slots
    const QString table = Rows::table()->TableName;
    NumberedValues slots, values;
    for (const auto &[slot, value] : changed) {
        if (mayHaveRow(position, slot))
            slots.add(slot);
        if (!Rows::needsRow(value))
            continue;
        values.add(position);
        values.add(slot);
        for (const Variant &column : Rows::written(value))
            values.add(column);
    }
    if (const size_t count = slots.size(); count > 0) {
        QString &sql = removals[count];
        if (sql.isEmpty())
            sql = remove.arg(table, NumberedValues::place(count), NumberedValues::places(0, count));
        slots.add(position);
        changeRows(sql, slots.parameters);
    }
    if (values.size() == 0)
        return;
    QString &sql = insertions[values.size()];
    if (sql.isEmpty()) {
        constexpr size_t width = 2 + std::size(Rows::columns);
        QStringList rows;
        for (size_t first = 0; first < values.size(); first += width)
            rows += NumberedValues::places(first, width);
        sql = insert.arg(table, names().join(u"],["), rows.join(u"),("));
    }
    changeRows(sql, values.parameters);
}

template <typename Rows>
void ValueTable<Rows>::storeByProcedure(int position, const Slots &changed) {
    for (const auto &[slot, value] : changed) {
        SqlParameters parameters = {{u"Position"_s, position}, {u"Slot"_s, slot}};
        QStringList places = {u":Position"_s, u":Slot"_s};
        for (const Variant &column : Rows::written(value)) {
            places += u":V"_s + QString::number(parameters.size());
            parameters.emplace_back(places.back().mid(1), column);
        }
        changeRows(u"EXEC %1 %2"_s.arg(Rows::procedure, places.join(u", ")), parameters);
    }
}

ValueTable<FieldRows> fieldValues;
ValueTable<ComponentRows> componentValues;

auto inSlot(int slot) {
    return [slot](const auto &known) { return known.slot == slot; };
}
auto ofId(int id) {
    return [id](const auto &known) { return known.value.I == id; };
}

} // namespace

void pzlstGetSys(int IPoz, int Ip, pozlistWartoscSys &WartoscSys) {
    WartoscSys = fieldValues.find(IPoz, inSlot(Ip));
}
void pzlstGetSysI(int IPoz, int ISys, pozlistWartoscSys &WartoscSys) {
    WartoscSys = fieldValues.find(IPoz, ofId(ISys));
}
void pzlstGetSkl(int IPoz, int Ip, pozlistWartoscSkl &WartoscSkl) {
    WartoscSkl = componentValues.find(IPoz, inSlot(Ip));
}
void pzlstGetSklI(int IPoz, int ISkl, pozlistWartoscSkl &WartoscSkl) {
    WartoscSkl = componentValues.find(IPoz, ofId(ISkl));
}

void pzlstSetSys(int IPoz, int Ip, const pozlistWartoscSys &WartoscSys) {
    storePositionValues(IPoz, {}, {{Ip, WartoscSys}});
}
void pzlstSetSkl(int IPoz, int Ip, const pozlistWartoscSkl &WartoscSkl) {
    storePositionValues(IPoz, {{Ip, WartoscSkl}}, {});
}

void storePositionValues(int IPoz, const std::vector<SlotValue<pozlistWartoscSkl>> &components,
                         const std::vector<SlotValue<pozlistWartoscSys>> &fields) {
    componentValues.store(IPoz, components);
    fieldValues.store(IPoz, fields);
}

std::vector<int> storedFieldSlots(int IPoz) {
    std::vector<int> slots;
    for (const auto &stored : fieldValues.slotsOf(IPoz))
        slots.push_back(stored.slot);
    return slots;
}

void forgetPositionValues() {
    fieldValues.forget();
    componentValues.forget();
}
