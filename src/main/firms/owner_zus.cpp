#include "main/firms/owner_zus.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "main/firms/owner_zus_upkeep.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

TDateTime firstOfMonth(TDateTime day) { return dateOf(day) - decodeDate(day).day + 1; }

[[noreturn]] void refuseDate(QStringView reason, TDateTime instead) {
    Lib::RaiseException(u"%1. Wpisz np. %2"_s.arg(reason, dateToStr(instead)));
}

} // namespace

OwnerZus::OwnerZus() {
    OwnerZusT->BeforeOpen = [this](TDataSet &) { prepareOwnerZusTable(*OwnerZusT, *OwnerT); };
    OwnerZusT->BeforeEdit = handler(this, &OwnerZus::OwnerZusTBeforeEdit);
    OwnerZusT->BeforeInsert = handler(this, &OwnerZus::OwnerZusTBeforeInsert);
    OwnerZusT->OnNewRecord = handler(this, &OwnerZus::OwnerZusTNewRecord);
    OwnerZusT->AfterPost = handler(this, &OwnerZus::OwnerZusTAfterPost);
    OwnerZusT[u"DataOd"].OnValidate = handler(this, &OwnerZus::OwnerZusTDataOdValidate);
    OwnerZusT[u"DataDo"].OnValidate = handler(this, &OwnerZus::OwnerZusTDataDoValidate);
}

// Nobody sees the walk, and the table comes back to its order and its row.
void OwnerZus::inOrderOfDates(const std::function<void()> &walk) {
    const auto off = rado::eventsOff(*OwnerZusT);
    OwnerZusT->SetEnableCalcFields(true); // users' calculated fields must be right on the row it returns to
    OwnerZusT->DisableLFormBM();
    const Finally window([this] { OwnerZusT->EnableLFormBM(); });
    OwnerZusT->SetSort(u"X_IOwner,DataOd,X_I"_s);
    const Finally order([this] { OwnerZusT->RestoreSort(); });
    walk();
}

// Behind a filter a period would be stretched over those that are out of sight.
void OwnerZus::overAllPeriods(const std::function<void()> &walk) {
    OwnerZusT->DisableLFormBMRmF({}, {});
    const Finally filter([this] { OwnerZusT->EnableLFormBMRmF(); });
    inOrderOfDates(walk);
}

// --- Questions

Money OwnerZus::DajSumeMiesiecznychSkladekZrow(int Rok, int Mc, int X_I, int X_IOwner) {
    const TDateTime year = encodeDate(Rok, 1, 1);
    return selectValue(commonDatabase,
                       u"select sum([SkladkaZdrowNaleznaRyczalt]) as Suma from OWNERZUS WITH (NOLOCK) where "
                       u"[DataOd]>=:From and [DataOd]<:End and [X_IOwner]=:Owner and [X_I]<>:Period"_s,
                       {{u"From"_s, Variant::dateTime(year)},
                        {u"End"_s, Variant::dateTime(addMonths(year, Mc))},
                        {u"Owner"_s, X_IOwner},
                        {u"Period"_s, X_I}})
        .toMoney();
}

bool OwnerZus::ZnajdzUbezpieczenieWlasciciela(TDateTime OdDaty, TDateTime DoDaty) {
    OwnerZusT->Reopen();
    bool found = false;
    QByteArray position;
    inOrderOfDates([&] {
        OwnerZusT->Last();
        position = OwnerZusT->GetBookmark();
        while (!OwnerZusT->Bof() && !CommonPeriods(periodStart(), periodEnd(), OdDaty, DoDaty))
            OwnerZusT->Prior();
        found = !OwnerZusT->Bof();
        if (found)
            position = OwnerZusT->GetBookmark();
    });
    OwnerZusT->returnTo(position);
    return found;
}

// --- Beginning a change

void OwnerZus::takeAsPredecessor(bool exists) {
    OwnerZUSDataOd = exists ? periodStart() : 0;
    OwnerZUSDataDo = exists ? periodEnd() : 0;
}

void OwnerZus::OwnerZusTBeforeEdit() {
    if (OwnerZusT[u"Zamknieta"].AsBoolean())
        Lib::RaiseException(u"Okres jest zamknięty"_s);
    overAllPeriods([this] { takeAsPredecessor(OwnerZusT->MoveBy(-1) != 0); });
}

void OwnerZus::OwnerZusTBeforeInsert() {
    overAllPeriods([this] {
        OwnerZusT->Last();
        takeAsPredecessor(OwnerZusT->HasRecords());
    });
}

// The new row has a start of its own only when it is a copy of another.
TDateTime OwnerZus::proposedStart() const {
    if (OwnerZUSDataDo != 0)
        return OwnerZUSDataDo + 1;
    const TDateTime month = firstOfMonth(std::max(MainVar::mainCurDate, periodStart() + 1));
    return firstOfMonth(periodStart()) == month ? addMonths(month, 1) : month;
}

void OwnerZus::OwnerZusTNewRecord() {
    OwnerZusT[u"Zamknieta"].SetAsBoolean(false);
    OwnerZusT[u"X_IOwner"].SetAsInteger(OwnerT[u"X_I"].AsInteger());
    // Never a day that the check below would refuse.
    OwnerZusT[u"DataOd"].SetAsDateTime(std::max({proposedStart(), OwnerZUSDataOd + 2, firstDayOfOwnerZus()}));
    OwnerZusT[u"DataDo"].Clear();
}

// --- The dates

void OwnerZus::OwnerZusTDataOdValidate() {
    if (OwnerZusT->DisableEvents())
        return;
    if (periodStart() < firstDayOfOwnerZus())
        Lib::RaiseException(u"Data początkowa nie może być mniejsza od 01.01.2022"_s);
    if (OwnerZUSDataOd > 0 && periodStart() <= OwnerZUSDataOd + 1)
        refuseDate(u"Data początkowa mniejsza od początkowej z ostatniego wpisu", OwnerZUSDataOd + 2);
    if (OwnerZUSDataDo > 0 && periodStart() <= OwnerZUSDataDo)
        refuseDate(u"Data początkowa mniejsza od końcowej z ostatniego wpisu", OwnerZUSDataDo + 1);
}

void OwnerZus::OwnerZusTDataDoValidate() {
    if (!OwnerZusT->DisableEvents() && periodEnd() > 0 && periodEnd() < periodStart())
        refuseDate(u"Data końcowa mniejsza od początkowej", periodStart() + 1);
}

// The period that was posted is stored already, so a neighbour that can't follow is no failure of the post.
void OwnerZus::endPeriodOn(TDateTime day) {
    try {
        OwnerZusT->Edit();
        OwnerZusT[u"DataDo"].SetAsDateTime(day);
        OwnerZusT->Post();
    } catch (const Exception &) {
        OwnerZusT->Cancel();
    }
}

void OwnerZus::OwnerZusTAfterPost() {
    overAllPeriods([this] {
        OwnerZusT->Last();
        for (TDateTime next = periodStart(); OwnerZusT->MoveBy(-1) != 0; next = periodStart())
            if (periodEnd() != next - 1)
                endPeriodOn(next - 1);
    });
}
