#pragma once

#include "payroll/kept_rows.h"
#include "payroll/lists/list_register.h"
#include "payroll/pay_list_components.h"

// The numbers of pay lists. Each register has its own series in each year, or month.
class ListNumbers : public virtual PayListComponents {
public:
    ListNumbers();

    // Of the current list's series: the first gap, and the number behind the greatest.
    int FirstNr = 0, LastNr = 0;
    // Counts both, and gives the list being edited its register's layout. A new one also gets LastNr.
    void FirstAndLastNr();

    // Writes the numbers of all lists anew, by layouts that the first programs stored in another form.
    void ActualizeNr();
    void FillRejestrOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const; // both get the same names

    // From memory; none when there is no such register.
    std::shared_ptr<const ListRegister> listRegister(int id);

protected:
    void rememberNumber();     // before an edit of the current list
    void replaceTakenNumber(); // before its post: by the first free one, with an information
    void seriesChanged();      // the current list may belong to another year, month or register now
    bool isNumberedByPeriod();

private:
    void showNumber(); // as text
    struct Series;
    struct NumberBeforeEdit {
        ListMonth series, payment;
        int FreedRejestr = 0, FreedNr = 0;
        friend bool operator==(const NumberBeforeEdit &, const NumberBeforeEdit &) = default;
    };
    NumberBeforeEdit currentNumber();
    void ListaTCalcFields(TDataSet &list);
    void ListaTIRejestrChange();

    using Registers = std::vector<ListRegister>;
    Registers readRegisters();
    KeptRows<Registers> registers{*RejestrT, [this] { return readRegisters(); }};
    NumberBeforeEdit beforeEdit;
};
