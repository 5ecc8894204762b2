// Rules name thousands of fields, many on paths that no test walks. This reads the sources and holds each
// name against the table data:
//
//     PracownikT[u"Nazwisko"]           a field of that component or memory table
//     table[u"Od"]                      a field of some component; a query's alias takes FieldByName
//     ZatrT->Locate(u"X_I;Od"_s, ...)   fields of that component; so for lookups, sorts and direct writes
//
// A key of a map is no field: write it map[u"key"_s].

#include "support/print_qstring.h"
#include "support/project_sources.h"
#include "tables/description/component_data.h"

#include <QHash>
#include <QRegularExpression>
#include <QSet>
#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// In capitals, as fields are found in any letter case.
struct KnownNames {
    QSet<QString> fields;
    QSet<QString> columns;  // of its table, selected or not: direct writes reach them all
    bool ownSelect = false; // its fields are whatever the SQL text gives that a rule sets
};

QSet<QString> inCapitals(const std::vector<tables::Field> &fields) {
    QSet<QString> names;
    for (const tables::Field &field : fields)
        names.insert(field.name.toString().toUpper());
    return names;
}

KnownNames namesOf(const tables::Module &module, const tables::Component &component) {
    static const QRegularExpression auxiliary(u"^(tbl)?(Lk|Tmp)"_s);
    const QSet<QString> stamps = {u"X_F6"_s, u"X_F7"_s, u"X_F6DATACZAS"_s, u"X_F7DATACZAS"_s};
    const bool isAuxiliary = auxiliary.match(component.name.toString()).hasMatch();
    const tables::Table *table = tables::findTable(component.table);

    KnownNames known{.fields = inCapitals(tables::fieldsOf(module, component)), .ownSelect = !table};
    if (component.lineNumbers && !isAuxiliary)
        known.fields += u"LP"_s;
    if (!table)
        return known;
    known.columns = inCapitals(tables::columnsOf(*table));
    known.fields += u"X_CRC"_s;
    if (table->database != tables::Database::common)
        known.fields += QSet<QString>{u"X_IPCD"_s, u"FIRMA_PRACODAWCA"_s};
    if (table->stamps)
        (isAuxiliary ? known.columns : known.fields) += stamps;
    return known;
}

class NameCheck {
public:
    NameCheck() {
        for (const tables::Module *module : tables::allModules()) {
            for (const tables::Component *component : tables::componentsOf(*module))
                add(*module, component->name, namesOf(*module, *component));
            for (const tables::MemoryTable &table : module->memoryTables)
                add(*module, table.name, {.fields = inCapitals(tables::writtenOut(table.fields))});
        }
    }

    // Each as "line: what is wrong".
    QStringList faultsIn(const QString &source) const {
        // The module, the name before the bracket or the arrow, then the field or the method.
        static const QRegularExpression use(
            uR"re((?:\b(?:(\w+)\s*->\s*)?(\w+)|[)\]])\s*(?:\[\s*u"([^"]*)"\s*\]|->\s*(\w+)\((?=\s*u")))re"_s);
        QStringList faults;
        for (const QRegularExpressionMatch &match : use.globalMatch(source)) {
            const QString name = match.captured(2);
            const KnownNames *known = find(match.captured(1), name);
            QString fault;
            if (match.hasCaptured(3))
                fault = faultOfField(known, name, match.captured(3));
            else if (known)
                fault = faultOfCall(*known, name, match.captured(4),
                                    QStringView(source).sliced(match.capturedEnd()));
            if (const qsizetype place = match.capturedStart();
                !fault.isEmpty() && !isInComment(source, place))
                faults += lineOf(source, place) + fault;
        }
        return faults;
    }

private:
    // Two modules may have a component of one name: written without its module, it is either of them.
    void add(const tables::Module &module, QStringView name, const KnownNames &known) {
        byName[u"%1.%2"_s.arg(module.name, name)] = known;
        KnownNames &either = byName[name.toString()];
        either.fields += known.fields;
        either.columns += known.columns;
        either.ownSelect |= known.ownSelect;
        ofAnyComponent += known.fields;
    }

    const KnownNames *find(const QString &module, const QString &name) const {
        auto found = byName.find(module + u'.' + name);
        if (found == byName.end())
            found = byName.find(name);
        return found == byName.end() ? nullptr : &*found;
    }

    QString faultOfField(const KnownNames *known, const QString &name, const QString &field) const {
        if (known && !known->ownSelect)
            return known->fields.contains(field.toUpper()) ? QString()
                                                           : u"%1 has no field %2"_s.arg(name, field);
        return ofAnyComponent.contains(field.toUpper()) ? QString() : u"no component has a field "_s + field;
    }

    QString faultOfCall(const KnownNames &known, const QString &name, const QString &method,
                        QStringView arguments) const {
        static const QRegularExpression takesFields(
            u"^((Check|New|My)?Locate|(Get)?Lookup|SetSort|SetOrder|FastSetValue)$"_s);
        static const QRegularExpression writesColumn(u"^((Set|Inc|Dec)\\w+Field|NullifyField)$"_s);
        const QString first = literalArgument(arguments, 0);
        if (known.ownSelect)
            return {};
        if (method == u"FieldByName" && !first.isEmpty())
            return u"write %1[u\"%2\"]"_s.arg(name, first);
        const bool writes = writesColumn.match(method).hasMatch();
        if (!writes && !takesFields.match(method).hasMatch())
            return {};

        static const QRegularExpression separator(u"\\s*(\\s(ASC|DESC))?\\s*([;,]\\s*|$)|[\\[\\]]"_s,
                                                  QRegularExpression::CaseInsensitiveOption);
        const QString results = method.endsWith(u"Lookup") ? literalArgument(arguments, 2) : QString();
        for (const QString &field : QString(first + u';' + results).split(separator, Qt::SkipEmptyParts))
            if (!writes || !known.columns.contains(field.toUpper()))
                if (const QString fault = faultOfField(&known, name, field); !fault.isEmpty())
                    return fault;
        return {};
    }

    // Empty unless the argument at that place is one literal and nothing else.
    static QString literalArgument(QStringView arguments, int place) {
        static const QRegularExpression literal(uR"re(^\s*u"([^"]*)"(_s)?\s*[,)])re"_s);
        qsizetype at = 0;
        bool inText = false;
        for (int depth = 0; place > 0 && depth >= 0 && at < arguments.size(); ++at) {
            const QChar sign = arguments[at];
            if (sign == u'\\')
                ++at;
            else if (sign == u'"')
                inText = !inText;
            else if (!inText) {
                depth += QStringView(u"([{").contains(sign) - QStringView(u")]}").contains(sign);
                place -= depth == 0 && sign == u',';
            }
        }
        return place > 0 ? QString() : literal.match(arguments.sliced(at).left(500).toString()).captured(1);
    }

    QHash<QString, KnownNames> byName; // "ZatrT" and "PDM.ZatrT"
    QSet<QString> ofAnyComponent;
};

} // namespace

TEST(NamesInRules, everyFieldThatTheSourcesNameExists) {
    const NameCheck check;
    for (const ProjectSource &source : projectSources())
        for (const QString &fault : check.faultsIn(source.text))
            ADD_FAILURE() << source.path.toStdString() << ':' << fault.toStdString();
}

TEST(NamesInRules, theCheckFindsWhatItShould) {
    const struct {
        QStringView source, faults = {};
    } cases[] = {
        {uR"(PracownikT[u"nazwisko"]; PDM->PracownikT[u"X_F7"]; PracownikT[u"Lp"]; (*rows)[u"Haslo"])"},
        {uR"(x; // PracownikT[u"Nazwsko"])"},
        {u"x;\ny = PDM->PracownikT[u\"Haslo\"];", u"2: PracownikT has no field Haslo"},
        {uR"(LkBankT[u"X_F7"])", u"1: LkBankT has no field X_F7"},
        {uR"(TempT[u"Nazwisko"])", u"1: TempT has no field Nazwisko"},
        {uR"(table[u"Nazwsko"])", u"1: no component has a field Nazwsko"},
        {uR"((*field.DataSet())[u"Nazwsko"])", u"1: no component has a field Nazwsko"},
        {uR"(UserT->Locate(u"X_I;Nazwa"_s, v); UserT->SetSort(u"Nazwa DESC;X_I"_s))"},
        {uR"(UserT->Locate(u"X_I;Od"_s, v))", u"1: UserT has no field Od"},
        {uR"(UserT->SetSort(u"Nazwa;Od DESC"_s))", u"1: UserT has no field Od"},
        {uR"(UserT->Lookup(u"X_I"_s, f({a, u"),"}, b), u"Od"_s))", u"1: UserT has no field Od"},
        {uR"(UserT->Lookup(u"X_I"_s, a, u"Pole%1"_s.arg(n)))"},
        {uR"(UserT->SetIntegerField(u"Od"_s, 1))", u"1: UserT has no field Od"},
        {uR"(UserT->FieldByName(u"Nazwa"))", uR"(1: write UserT[u"Nazwa"])"},
        {uR"(UserT->FieldByName(u"Pole%1"_s.arg(n)); rows->FieldByName(u"Alias"))"},
    };
    const NameCheck check;
    for (const auto &[source, faults] : cases)
        EXPECT_EQ(check.faultsIn(source.toString()).join(u'\n'), faults.toString())
            << source.toString().toStdString();
}
