// SQL texts name thousands of columns, many on paths that no test walks. This reads them in the sources and
// holds each "[Column]" against the table data: one of the tables that a statement names, or of any table
// where the text is a part of a statement or a rule puts names into it.

#include "support/print_qstring.h"
#include "support/project_sources.h"
#include "tables/description/component_data.h"

#include <QHash>
#include <QRegularExpression>
#include <QSet>
#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// Names in brackets that are no column of ours: add one with its reason.
const struct {
    QStringView path, names, why;
} exceptions[] = {
    {u"src/hr/organisation/employers.cpp", u"TABLE_NAME COLUMN_NAME", u"the server's own catalogue"},
    {u"src/legacy/data/assessment_keys.cpp", u"TmpX_I", u"stands only while keys are made"},
    {u"src/main/contractor_components.cpp", u"X_INabywca Data_wyst_wezwania DoZaplaty Data_zapl_noty_ods",
     u"invoices, which another program keeps"},
    {u"src/main/firms/firm_defaults.cpp", u"KST SG NNNN", u"parts of an invoice's number"},
    {u"src/payroll/system_fields/dated_parameters.cpp", u"Aktywny",
     u"asked only where an old database has it"},
    {u"src/tables/lookup_by_key.cpp", u"Row", u"the statement makes it up"},
};

class ColumnCheck {
public:
    ColumnCheck() {
        for (const tables::Table *table : tables::allTables()) {
            QSet<QString> &columns = columnsOf[table->name.toString().toUpper()];
            for (const tables::Field &column : tables::columnsOf(*table))
                columns.insert(column.name.toString().toUpper());
            columns += {u"X_I"_s,          u"X_J"_s,          u"X_P"_s,    u"X_F6"_s, u"X_F7"_s,
                        u"X_F6DATACZAS"_s, u"X_F7DATACZAS"_s, u"X_IPCD"_s, u"X_CRC"_s};
            columns.insert(table->name.toString().toUpper()); // which may stand in brackets, too
            ofAnyTable += columns;
        }
    }

    // Each as "line: what is wrong".
    QStringList faultsIn(const QString &source) const {
        // Literals that the compiler joins to one text.
        static const QRegularExpression text(uR"re((?:\bu"(?:[^"\\\n]|\\.)*"\s*)+)re"_s),
            seam(uR"re("\s*u")re"_s), column(uR"re((?<!\[)\[([A-Za-z_]\w*)\])re"_s);
        QStringList faults;
        for (const QRegularExpressionMatch &found : text.globalMatch(source)) {
            const QString sql = found.captured().remove(seam);
            if (!sql.contains(u'[') || isInComment(source, found.capturedStart()))
                continue;
            const QSet<QString> known = columnsFor(sql);
            for (const QRegularExpressionMatch &named : column.globalMatch(sql))
                if (!known.contains(named.captured(1).toUpper()))
                    faults += lineOf(source, found.capturedStart()) + u"no column "_s + named.captured(1);
        }
        return faults;
    }

private:
    QSet<QString> columnsFor(const QString &sql) const {
        // In small letters it is a column of a component's SELECT, whose table it may name, too.
        static const QRegularExpression statement(u"^u\"(SELECT|UPDATE|DELETE|INSERT) "_s), word(u"\\w+"_s),
            alias(u"\\bAS \\[(\\w+)\\]"_s, QRegularExpression::CaseInsensitiveOption);
        QSet<QString> known;
        if (statement.match(sql).hasMatch() && !sql.contains(u'%'))
            for (const QRegularExpressionMatch &table : word.globalMatch(sql))
                known += columnsOf.value(table.captured().toUpper());
        if (known.isEmpty())
            known = ofAnyTable;
        for (const QRegularExpressionMatch &named : alias.globalMatch(sql))
            known.insert(named.captured(1).toUpper());
        return known;
    }

    QHash<QString, QSet<QString>> columnsOf;
    QSet<QString> ofAnyTable;
};

} // namespace

TEST(NamesInSql, everyColumnThatTheSourcesNameExists) {
    const ColumnCheck check;
    QSet<QString> excepted;
    for (const auto &[path, names, why] : exceptions)
        for (const QStringView name : names.split(u' '))
            excepted.insert(u"%1 %2"_s.arg(path, name));
    QSet<QString> unused = excepted;
    for (const ProjectSource &source : projectSources()) {
        if (source.path.startsWith(u"src/platform/")) // knows no table of the system
            continue;
        for (const QString &fault : check.faultsIn(source.text)) {
            const QString named = source.path + u' ' + fault.section(u' ', -1);
            unused.remove(named);
            EXPECT_TRUE(excepted.contains(named)) << source.path.toStdString() << ':' << fault.toStdString();
        }
    }
    for (const QString &named : unused)
        ADD_FAILURE() << named.toStdString() << " needs no exception any more";
}

TEST(NamesInSql, theCheckFindsWhatItShould) {
    const struct {
        QStringView source, faults = {};
    } cases[] = {
        {uR"(u"SELECT [Nazwa], COUNT(*) AS [Ile] FROM USERS U WHERE U.[x_i]=:Key"_s)"},
        {uR"(u"SELECT [Nzwa] FROM USERS"_s)", u"1: no column Nzwa"},
        {u"x;\nu\"SELECT [Nazwa], \"\n  u\"[OKRES_OD] FROM USERS\"_s", u"2: no column OKRES_OD"},
        {uR"(u"SELECT [OKRES_OD] FROM %1"_s)"},
        {uR"(u" AND [OKRES_OD]>=:From"_s)"},
        {uR"(u" AND [OKRES_OOD]>=:From"_s)", u"1: no column OKRES_OOD"},
        {uR"(// u"SELECT [Nzwa] FROM USERS")"},
    };
    const ColumnCheck check;
    for (const auto &[source, faults] : cases)
        EXPECT_EQ(check.faultsIn(source.toString()).join(u'\n'), faults.toString())
            << source.toString().toStdString();
}
