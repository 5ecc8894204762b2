// VERS remembers for each component and company which version of the program last brought its table up to
// date, so that the work is done once.

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_files.h"
#include "foundation/main_var.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/lookup_queries.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using namespace rado;

namespace {

constexpr QStringView ofComponent = u" WHERE [X_TABLENAME]=:Name AND [X_FIRMIDE]=:Firm";

// The components of users' tables may have longer names, which begin with a number of their own.
QString storedName(const RADOTable &table) { return table.Name.left(40); }

// Other programs on the same databases compare versions by this number too.
qint64 versionNumber(qint64 major, qint64 minor, qint64 compile) {
    return major * 100000 + minor * 1000 + compile;
}

// Each table asks when it is opened, and the answer stands at the far end of a large file.
QString versionOf(const QString &program) {
    static QString known, version;
    if (std::exchange(known, program) != program)
        version = GetFileVersion(program);
    return version;
}

} // namespace

bool RADOTable::CheckVer(bool WriteMode) {
    LastVerDate = 0;
    if (Name.isEmpty() && TableName.isEmpty())
        return false; // a host's query
    if (mainApplicationExeName.isEmpty())
        return true;
    if (CVDone && (_Bin || CVFIde == mainFirmaIde))
        return LastCV;

    const QString &program = mainDLL ? mainDLLName : mainApplicationExeName;
    const QString version = versionOf(program);
    VerMajor = version.section(u'.', 0, 0).toInt();
    VerMinor = version.section(u'.', 1, 1).toInt();
    VerCompile = version.section(u'.', 2, 2).toInt();
    VerDate = wholeSeconds(GetFileDateTime(program));
    if (!mainLQV)
        return true;

    const bool recorded = askLookupQuery(*mainLQV, {storedName(*this), firmOf(_Bin)});
    const auto column = [](QStringView name) { return mainLQV->FieldByName(name).AsInteger(); };
    LastVerDate = recorded ? mainLQV->FieldByName(u"VER_DATE").AsDateTime() : VerDate;
    const qint64 stored = versionNumber(column(u"VER_MAJOR"), column(u"VER_MINOR"), column(u"VER_COMPILE"));
    const qint64 own = versionNumber(VerMajor, VerMinor, VerCompile);
    // Hosts write the library out anew at every start, so its date says nothing.
    const bool due = !recorded || stored < own ||
                     (stored == own && !mainDLL && toServerTicks(LastVerDate) < toServerTicks(VerDate));
    if (!WriteMode)
        return due;

    if (due)
        changeUncounted(
            commonDatabase,
            recorded
                ? u"UPDATE VERS SET [VER_MAJOR]=:VerMajor, [VER_MINOR]=:VerMinor, [VER_COMPILE]=:VerCompile,"
                  u" [VER_DATE]=:VerDate%1"_s.arg(ofComponent)
                : u"INSERT INTO VERS ([X_TABLENAME], [VER_MAJOR], [VER_MINOR], [VER_COMPILE], [VER_DATE], "
                  u"[X_FIRMIDE])"
                  u" VALUES (:Name, :VerMajor, :VerMinor, :VerCompile, :VerDate, :Firm)"_s,
            {{u"Name"_s, storedName(*this)},
             {u"Firm"_s, firmOf(_Bin)},
             {u"VerMajor"_s, VerMajor},
             {u"VerMinor"_s, VerMinor},
             {u"VerCompile"_s, VerCompile},
             {u"VerDate"_s, Variant::dateTime(VerDate)}});
    CVDone = true;
    CVFIde = mainFirmaIde;
    return LastCV = due;
}

void RADOTable::DeleteVer() {
    if (mainApplicationExeName.isEmpty())
        return;
    changeUncounted(commonDatabase, u"DELETE FROM VERS%1"_s.arg(ofComponent),
                    {{u"Name"_s, storedName(*this)}, {u"Firm"_s, firmOf(_Bin)}});
    CVDone = false;
}
