/*
 * Decides from the program settings whether an entry of a given date may still be changed. One
 * section of the settings is picked for the firm and the group of users, and the keys of a
 * register are read from that section alone. DostepnaData applies either the closing date or the
 * monthly lock, and abortWhenClosed turns a refusal by the closing date into an AbortException.
 * The rows of EWIDEXCEPT can lift the monthly lock for a user, but have no say over the closing
 * date.
 */
#include "hr/registers/closing_dates.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "main/firms/current_firm.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int lockException = 1; // the only kind of row in EWIDEXCEPT

// The result is false either way, so that a caller can return it as its own answer. Without a
// personnel module the message just lacks the employee's name.
bool refuseChange(bool silent, const QString &day, QStringView how) {
    if (!silent)
        ErrorMsg(u"Nie można dokonać zmian, ewidencja na dzień %1 została %2 (%3)"_s.arg(
            day, how, PDM ? PDM->PracownikT[u"Nazwisko_Imie"].AsString() : QString()));
    return false;
}

} // namespace

ClosingDates::ClosingDates() {
    EwidExceptT->BeforeOpen = [this](TDataSet &) { EwidExceptT->CreateTable(false); };
    EwidExceptT->OnNewRecord = handler(this, &ClosingDates::EwidExceptTNewRecord);
}

void ClosingDates::EwidExceptTNewRecord() {
    EwidExceptT[u"Rodzaj"].SetAsInteger(lockException);
    EwidExceptT[u"FromDate"].SetAsDateTime(MainVar::mainCurDate);
    EwidExceptT[u"ToDate"].SetAsDateTime(MainVar::mainCurDate);
    EwidExceptT[u"DateOpen"].SetAsDateTime(MainVar::mainCurDate);
}

QString ClosingDates::GetFirmPrefix() {
    try {
        // Firm 12 gives F12, so that its settings stand in F12Ewidencje.
        if (firmValue(MainVar::mainFirmaIde, u"LocalCloseEw").toBool())
            return u'F' + QString::number(MainVar::mainFirmaIde);
    } catch (const DatabaseError &) {
        // The common closing dates serve.
    }
    return {};
}

// A section that exists wins, also where it says nothing of the register: so a group is exempted.
QString ClosingDates::sectionInForce() {
    const QString common = u"Ewidencje"_s, firm = GetFirmPrefix(), &group = MainVar::mainUserRightsName;
    // The most special comes first: for firm 12 and a group G these are F12EwidencjeG, EwidencjeG
    // and F12Ewidencje. Where the prefix or the group is empty some names coincide; repeated ones
    // and the common one are dropped, as the common section is the fallback anyway.
    QStringList special = {firm + common + group, common + group, firm + common};
    special.removeDuplicates();
    special.removeAll(common);
    for (const QString &section : std::as_const(special))
        if (DM->ProgramIniSectionExists(section))
            return section;
    return common;
}

bool ClosingDates::DostepnaData(const QString &Nazwa, bool Silent, TDateTime Data, bool Blokada) {
    if (!Blokada) {
        const TDateTime lastClosed = closedUpTo(Nazwa);
        // The last closed day is itself closed: with 31 March, 1 April is the first day that
        // passes. The time of day is cut off, or 31 March at 10:00 would count as later.
        return lastClosed == 0 || dateOf(Data) > lastClosed ||
               refuseChange(Silent, dateToStr(lastClosed), u"zamknięta");
    }
    const QString section = sectionInForce();
    if (!DM->ReadProgramIniBool(section, u"checkblokada"_s + Nazwa, false))
        return true;
    // A missing or unreadable number becomes 0, which locks a month from its first day.
    const int lockDay = DM->ReadProgramIniString(section, u"rxseblokada"_s + Nazwa, {}).toInt();
    return SprawdzDzien(lockDay, dateOf(Data)) ||
           refuseChange(Silent, QString::number(lockDay), u"zablokowana");
}

TDateTime ClosingDates::closedUpTo(const QString &Nazwa) {
    const QString section = sectionInForce();
    // The switch decides: a date that stands in the settings while it is off closes nothing.
    return DM->ReadProgramIniBool(section, u"check"_s + Nazwa, false)
               ? dateOf(DM->ReadProgramIniDate(section, u"data"_s + Nazwa, 0))
               : 0;
}

void ClosingDates::abortWhenClosed(const QString &Nazwa, TDateTime Data) {
    if (!DostepnaData(Nazwa, false, Data, false))
        throw AbortException();
}

void ClosingDates::abortWhenClosed(const QString &Nazwa, const RADOTable &table, QStringView column) {
    // An open register is settled here, without asking the server for the old date.
    if (closedUpTo(Nazwa) == 0)
        return;
    // The row already holds the new date, so the old one is read from the server. With March
    // closed, a move from 20 March to 5 April is stopped here, and the opposite move by the check
    // at the end.
    if (table.State() == TDataSetState::Edit)
        if (const auto before = findValue(
                databaseOf(table),
                u"SELECT %1 FROM %2 WITH (NOLOCK) WHERE %3=:Key"_s.arg(
                    bracketed(column.toString()), table.TableName, bracketed(table.PrimaryKeyField)),
                {{u"Key"_s, table.FieldByName(table.PrimaryKeyField).Value()}});
            before && !before->isNull())
            abortWhenClosed(Nazwa, before->toDateTime());
    abortWhenClosed(Nazwa, table.FieldByName(column).AsDateTime());
}

// The exceptions are not read through EwidExceptT, which a host may be editing.
bool ClosingDates::SprawdzDzien(int lockDay, TDateTime day) {
    const TDateTime currentDay = dateOf(MainVar::mainCurDate);
    const DateParts parts = decodeDate(day);
    // With a lock day of 10, dates in May are free through 10 May, since 1 May + 10 is 11 May.
    // From 11 May on an exception is needed.
    if (encodeDate(parts.year, parts.month, 1) + lockDay > currentDay)
        return true;
    if (!EwidExceptT->TableExists())
        return false;
    const auto exceptions = selectRows(commonDatabase,
                                       u"SELECT [FromDate],[ToDate],[DateOpen] FROM EWIDEXCEPT WITH (NOLOCK) "
                                       u"WHERE [X_IUser]=:User AND [Rodzaj]=:Kind ORDER BY [X_I]"_s,
                                       {{u"User"_s, MainVar::mainUserIde}, {u"Kind"_s, lockException}});
    const auto dayIn = [&](QStringView column) {
        return dateOf(exceptions->FieldByName(column).AsDateTime());
    };
    // The first exception whose span includes today decides, both ends counted, even if it refuses
    // and a later one would allow the day. DateOpen is the earliest day that it opens.
    for (; !exceptions->Eof(); exceptions->Next())
        if (dayIn(u"FromDate") <= currentDay && currentDay <= dayIn(u"ToDate"))
            return dayIn(u"DateOpen") <= day;
    return false;
}
