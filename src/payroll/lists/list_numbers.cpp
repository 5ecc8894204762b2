#include "payroll/lists/list_numbers.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/registers/number_registers.h"
#include "personnel/civil_contracts/number_layout.h"
#include "platform/system/format_number.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

// By which a statement finds the lists of a series, as ListRegister::monthOf finds it for one.
constexpr struct {
    QStringView year, month;
} seriesColumns[] = {
    {u"[Kartoteka_z_roku]", u"[Kartoteka_z_miesiaca]"},
    {u"YEAR([Do])", u"MONTH([Do])"},
    {u"YEAR([Data_wyplaty])", u"MONTH([Data_wyplaty])"},
};

QString numberAsText(int number, const QString &layout) {
    constexpr int hiddenNumberLength = 20;
    return number == 0 ? QString(hiddenNumberLength, u'*') : formatFloat(layout, double(number));
}

void checkStartYear(TDataSet &series) {
    if (series[u"W_roku"].AsInteger() == 0)
        throw Exception(u"Nieokreślony rok rozpoczęcia pracy z programem"_s);
}

} // namespace

// The lists among which a number must be unique.
struct ListNumbers::Series {
    const ListRegister &rules;
    ListMonth month;

    std::vector<int> ask(QStringView more, SqlParameters values = {}) const {
        const auto &columns = seriesColumns[rules.Rodzaj];
        QString condition = u"%1=:Year AND [X_IRejestr]=:Register"_s.arg(columns.year);
        values.insert(values.end(), {{u"Year"_s, month.year}, {u"Register"_s, rules.X_I}});
        if (rules.Mies) {
            condition += u" AND %1=:Month"_s.arg(columns.month);
            values.emplace_back(u"Month"_s, month.month);
        }
        return selectNumbers(u"SELECT [X_Nr] FROM LISTA WHERE %1 %2"_s.arg(condition, more), values);
    }

    FreeNumbers free() const { return freeNumbers(ask(u"ORDER BY [X_Nr]"), rules.firstNumberIn(month.year)); }
    bool anotherHas(int number, int ownList) const {
        return !ask(u"AND [X_Nr]=:Number AND [X_I]<>:Own", {{u"Number"_s, number}, {u"Own"_s, ownList}})
                    .empty();
    }
};

ListNumbers::ListNumbers() {
    ListaT[u"X_Nr"].OnChange = [this](TField &) { showNumber(); };
    ListaT[u"X_IRejestr"].OnChange = [this](TField &) { ListaTIRejestrChange(); };
    for (const ModuleTable lists : {ListaT, LkListaT})
        lists->OnCalcFields = std::bind_front(&ListNumbers::ListaTCalcFields, this);

    RejestrT->OnNewRecord =
        newYearlyRegister([](TDataSet &series) { series[u"Rodzaj"].SetAsInteger(ListRegister::card); });
    RejestrT->BeforePost = checkStartYear;
    RejestrT[u"Pierwszy"].OnChange = [this](TField &) {
        if (RejestrT->Editing())
            checkStartYear(*RejestrT);
    };
}

// --- Registers

void ListNumbers::ListaTCalcFields(TDataSet &list) {
    if (!RejestrT->Active())
        return;
    const auto rules = listRegister(list[u"X_IRejestr"].AsInteger());
    if (!rules || !rules->numbersLists())
        return;
    const auto [year, month] = rules->monthOf(list);
    list[u"Rok_wynagrodzenia"].SetAsInteger(year);
    list[u"Mc_wynagrodzenia"].SetAsInteger(month);
}

ListNumbers::Registers ListNumbers::readRegisters() {
    return readAll(selectRows(u"SELECT * FROM Rejestr"_s), ListRegister::ofRow);
}

std::shared_ptr<const ListRegister> ListNumbers::listRegister(int id) {
    return rowWithKey(registers.get(), id);
}

void ListNumbers::FillRejestrOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const {
    D1 = AddEmpty ? QStringList{QString()} : QStringList();
    RejestrT->Requery();
    const TableWalk walk(*RejestrT, {.order = u"X_J"_s});
    for (RejestrT->First(); !RejestrT->Eof(); RejestrT->Next())
        D1 += RejestrT[u"Nazwa"].AsString();
    D2 = D1;
}

// --- The current list

void ListNumbers::FirstAndLastNr() {
    const auto rules = listRegister(ListaT[u"X_IRejestr"].AsInteger());
    if (!ListaT->Editing() || !rules || !rules->numbersLists())
        return;
    const Series series{*rules, rules->monthOf(*ListaT)};
    if (series.month.year == 0)
        return;
    const FreeNumbers free = series.free();
    FirstNr = free.FirstNr;
    LastNr = free.LastNr;
    ListaT[u"X_Uklad"].SetAsString(rules->layoutFor(*ListaT));
    if (ListaT->State() == TDataSetState::Insert)
        ListaT[u"X_Nr"].SetAsInteger(LastNr);
}

void ListNumbers::showNumber() {
    if (ListaT->Editing())
        ListaT[u"Numer"].SetAsString(
            numberAsText(ListaT[u"X_Nr"].AsInteger(), ListaT[u"X_Uklad"].AsString()));
}

void ListNumbers::seriesChanged() {
    FirstAndLastNr();
    showNumber();
}

bool ListNumbers::isNumberedByPeriod() {
    const auto rules = listRegister(ListaT[u"X_IRejestr"].AsInteger());
    return rules && rules->Rodzaj == ListRegister::wagePeriod;
}

void ListNumbers::ListaTIRejestrChange() {
    registers.lookAtCounter(); // another user may just have added it
    seriesChanged();
    const auto rules = listRegister(ListaT[u"X_IRejestr"].AsInteger());
    if (rules && ListaT->Editing())
        ListaT[u"X_JRejestr"].SetAsInteger(rules->X_J);
}

ListNumbers::NumberBeforeEdit ListNumbers::currentNumber() {
    const auto rules = listRegister(ListaT[u"X_IRejestr"].AsInteger());
    const DateParts payment = decodeDate(ListaT[u"Data_wyplaty"].AsDateTime());
    return {.series = rules ? rules->monthOf(*ListaT) : ListMonth(),
            .payment = {payment.year, payment.month},
            .FreedRejestr = ListaT[u"X_IRejestr"].AsInteger(),
            .FreedNr = ListaT[u"X_Nr"].AsInteger()};
}

void ListNumbers::rememberNumber() {
    registers.lookAtCounter();
    beforeEdit = currentNumber();
}

void ListNumbers::replaceTakenNumber() {
    const NumberBeforeEdit number = currentNumber();
    const auto rules = listRegister(number.FreedRejestr);
    const bool untouched = ListaT->State() == TDataSetState::Edit && number == beforeEdit;
    if (untouched || !rules || !rules->numbersLists())
        return;
    if (!Series{*rules, number.series}.anotherHas(number.FreedNr, ListaT[u"X_I"].AsInteger()))
        return;
    constexpr int shownLength = 30;
    const QString taken = ListaT[u"Numer"].AsString().left(shownLength);
    FirstAndLastNr();
    InfoMsg(u"Numer listy %1 jest już wykorzystany. Zostanie nadany pierwszy wolny (%2)"_s.arg(
        taken, QString::number(FirstNr)));
    ListaT[u"X_Nr"].SetAsInteger(FirstNr);
}

// --- Old layouts

// The first programs stored year and month with the letter O for zero, which a mask would have taken for a
// place of the number. Years go first, as months are parts of them.
void ListNumbers::ActualizeNr() {
    constexpr QStringView written[] = {u"1980", u"1990", u"2001", u"2002", u"2003", u"2004", u"2005", u"2006",
                                       u"2007", u"2008", u"2009", u"2010", u"2011", u"01",   u"02",   u"03",
                                       u"04",   u"05",   u"06",   u"07",   u"08",   u"09",   u"10"};
    inTransaction(companyDatabase, [&] {
        for (const TDataSet &row : selectRows(u"SELECT [X_I],[X_Uklad],[X_Nr] FROM Lista"_s)) {
            QString layout = row[u"X_Uklad"].AsString();
            for (const QStringView part : written) {
                const QString old = u'/' + part.toString().replace(u'0', u'O');
                if (const qsizetype at = layout.indexOf(old, 0, Qt::CaseInsensitive); at >= 0)
                    layout.replace(at, old.size(), u"/'%1'"_s.arg(part));
            }
            changeRows(u"UPDATE Lista SET [X_Uklad]=:Layout, [Numer]=:Number WHERE [X_I]=:List"_s,
                       {{u"Layout"_s, layout},
                        {u"Number"_s, numberAsText(row[u"X_Nr"].AsInteger(), layout)},
                        {u"List"_s, row[u"X_I"].AsInteger()}});
        }
    });
    showChanges(*ListaT);
}
