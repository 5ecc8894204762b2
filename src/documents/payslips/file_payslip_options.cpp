/*
 * Reads the chosen months and the two ways of counting from the print options, and turns the
 * months into day ranges. Reading checks nothing: the months are validated each time cards() or
 * payments() is called, and a wrong choice ends in an exception with a message for the user.
 */
#include "documents/payslips/file_payslip_options.h"

#include "documents/print_options.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

namespace {

// Ties the name of each option to the member that receives it. A member added to the structure
// also needs a row here, or it keeps its default.
constexpr PrintOption<FilePayslipOptions> options[] = {
    {u"mainPasekRokKartOd", &FilePayslipOptions::mainPasekRokKartOd},
    {u"mainPasekMcKartOd", &FilePayslipOptions::mainPasekMcKartOd},
    {u"mainPasekRokKartDo", &FilePayslipOptions::mainPasekRokKartDo},
    {u"mainPasekMcKartDo", &FilePayslipOptions::mainPasekMcKartDo},
    {u"mainPasekRokWyplOd", &FilePayslipOptions::mainPasekRokWyplOd},
    {u"mainPasekMcWyplOd", &FilePayslipOptions::mainPasekMcWyplOd},
    {u"mainPasekRokWyplDo", &FilePayslipOptions::mainPasekRokWyplDo},
    {u"mainPasekMcWyplDo", &FilePayslipOptions::mainPasekMcWyplDo},
    {u"mainPasekWgKartoteki", &FilePayslipOptions::mainPasekWgKartoteki},
    {u"mainPasekWgWyplaty", &FilePayslipOptions::mainPasekWgWyplaty},
};

DayRange checkedMonths(QStringView of, int firstYear, int firstMonth, int lastYear, int lastMonth) {
    const auto exists = [](int year, int month) {
        return year >= 1 && year <= 9999 && month >= 1 && month <= 12;
    };
    // Years and months that weren't chosen stay 0 and fail this test, so they never reach
    // wholeMonths.
    if (!exists(firstYear, firstMonth) || !exists(lastYear, lastMonth))
        throw Exception(u"Pasek z kartoteki: nie podano prawidłowego okresu %1"_s.arg(of));
    // Mind the order: this call takes the month before the year, the opposite of the parameters
    // here, and since all are integers the compiler wouldn't notice a swap.
    const DayRange months = wholeMonths(firstMonth, firstYear, lastMonth, lastYear);
    // For example, March 2024 to January 2024 is refused, though each month is valid by itself.
    if (months.to < months.from)
        throw Exception(u"Pasek z kartoteki: koniec okresu %1 wypada przed jego początkiem"_s.arg(of));
    return months;
}

} // namespace

DayRange FilePayslipOptions::cards() const {
    return checkedMonths(u"kartotek", mainPasekRokKartOd, mainPasekMcKartOd, mainPasekRokKartDo,
                         mainPasekMcKartDo);
}

DayRange FilePayslipOptions::payments() const {
    return checkedMonths(u"wypłat", mainPasekRokWyplOd, mainPasekMcWyplOd, mainPasekRokWyplDo,
                         mainPasekMcWyplDo);
}

FilePayslipOptions filePayslipOptions() { return chosenOptions<FilePayslipOptions>(options); }
