#include "payroll/lists/list_dates.h"

#include "foundation/window_message_numbers.h"
#include "payroll/lists/wage_month.h"
#include "platform/system/window_messages.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

TDateTime firstOfMonth(TDateTime day) { return day - decodeDate(day).day + 1; }
TDateTime lastOfMonth(TDateTime day) { return addMonths(firstOfMonth(day), 1) - 1; }

struct Period {
    TField &from, &to;
    QStringView emptyStart, emptyEnd; // what is said when one is taken away

    // The other end gives way, so that a period may be entered in any order.
    void validateStart() const {
        if (from.AsDateTime() == 0)
            throw Exception(emptyStart.toString());
        if (to.AsDateTime() < from.AsDateTime())
            to.SetAsDateTime(lastOfMonth(from.AsDateTime()));
    }
    void validateEnd() const {
        if (to.AsDateTime() == 0)
            throw Exception(emptyEnd.toString());
        if (to.AsDateTime() < from.AsDateTime())
            from.SetAsDateTime(firstOfMonth(to.AsDateTime()));
    }
};

} // namespace

ListDates::ListDates() {
    const Period periods[] = {
        {ListaT[u"Od"], ListaT[u"Do"], u"Data początkowa wynagrodzenia nie może być pusta",
         u"Data końcowa wynagrodzenia nie może być pusta"},
        {ListaT[u"KpOd"], ListaT[u"KpDo"], u"Data początkowa nieobecności nie może być pusta",
         u"Data końcowa nieobecności nie może być pusta"},
    };
    for (const Period &period : periods) {
        period.from.OnValidate = [this, period](TField &) {
            if (!settingPeriods)
                period.validateStart();
        };
        period.to.OnValidate = [this, period](TField &) {
            if (!settingPeriods)
                period.validateEnd();
        };
    }
    ListaT[u"Do"].OnChange = [this](TField &) {
        if (!settingPeriods && isNumberedByPeriod())
            seriesChanged();
    };
    ListaT[u"Data_wyplaty"].OnValidate = [](TField &date) {
        if (date.AsDateTime() == 0)
            throw Exception(u"Data wypłaty nie może być pusta"_s);
    };
    ListaT[u"Data_wyplaty"].OnChange = [this](TField &) { ListaTDatawypatyChange(); };
    ListaT[u"Kartoteka_z_miesiaca"].OnChange = [this](TField &) { cardMonthChanged(); };
    ListaT[u"Kartoteka_z_roku"].OnChange = [this](TField &) {
        sendWindowMessage(ListaT->_LFormHandle, cardYearChangedMessage);
        cardMonthChanged();
    };
}

void ListDates::setInsurerReport(QStringView kind, TDateTime month) {
    const DateParts parts = decodeDate(month);
    ListaT[u"IdeZUS"].SetAsString(u"%1%2%3"_s.arg(kind).arg(parts.month, 2, 10, QChar(u'0')).arg(parts.year));
}

void ListDates::ListaTDatawypatyChange() {
    constexpr QStringView report = u"01", correction = u"02";
    const TDateTime payment = ListaT[u"Data_wyplaty"].AsDateTime();
    const bool adjusts = ListaT[u"Korekta"].AsBoolean(), corrects = ListaT[u"Korekta2"].AsBoolean();
    ListaT[u"Data_wyplaty_PIT"].SetAsDateTime(payment);
    ListaT[u"Data_przelewu"].SetAsDateTime(payment);
    if (ListaT->State() == TDataSetState::Insert)
        ListaT[u"Data_wplaty"].SetAsDateTime(payment);
    if (!corrects)
        ListaT[u"Data_wyplaty_ZUS"].SetAsDateTime(payment);

    if (adjusts || !corrects)
        setInsurerReport(report, payment);
    else
        setInsurerReport(correction, ListaT[u"Data_wyplaty_ZUS"].AsDateTime());
    if (!adjusts && !corrects)
        setPeriods(wageMonth(payment).last());
    seriesChanged();
}

void ListDates::setPeriods(TDateTime lastDay) {
    const QScopedValueRollback unchecked(settingPeriods, true);
    for (TField *end : {&ListaT[u"Do"], &ListaT[u"KpDo"]})
        end->SetAsDateTime(lastDay);
    for (TField *start : {&ListaT[u"Od"], &ListaT[u"KpOd"]})
        start->SetAsDateTime(firstOfMonth(lastDay));
    const DateParts month = decodeDate(lastDay);
    ListaT[u"Kartoteka_z_roku"].SetAsInteger(month.year);
    ListaT[u"Kartoteka_z_miesiaca"].SetAsInteger(month.month);
}

void ListDates::cardMonthChanged() {
    if (!ListaT->Editing())
        return;
    constexpr int middle = 15;
    const int year = ListaT[u"Kartoteka_z_roku"].AsInteger(),
              month = ListaT[u"Kartoteka_z_miesiaca"].AsInteger();
    if (year >= 1 && year <= 3000 && month >= 1 && month <= 12)
        ListaT[u"X_Data_kartoteki"].SetAsDateTime(encodeDate(year, month, middle));
    seriesChanged();
}
